#pragma once

#include "state/Lists.h"
#include "state/StateValue.h"
#include "wire/messages/Forward.h"

// What the clubs and the players compete for.

namespace Korvane {

// The club arena and the boss raid: spins earn energy for them, and their wheel costs it. Their state is that of the
// running meta-game, so all of this is empty while the other one is on.
class Competition {
public:
    static const Competition ARENA, RAID;

    const ClientModels::EventInfoType event;

    Blackboard* GetInfo() const;
    int GetEventId() const;
    // A number of any kind.
    int64_t Get(std::string_view path) const { return ReadNumber(GetInfo(), path); }

    int64_t GetEnergy() const { return Get("energy"); }
    void AddEnergy(int64_t more) const;
    // How many spins it pays for, and how much of the next one.
    int64_t GetSpinCount() const;
    float GetGauge() const;

    // The player spins at a multiple of the plain price, as far as his energy unlocks it: numerators, from one time on.
    List<int64_t> GetBets() const;
    int64_t GetBet() const;
    void SetBet(int64_t numerator) const;
    int64_t GetDefaultBet() const;
    int64_t GetPrice() const;
    bool CanPay() const { return GetPrice() > 0 && GetEnergy() >= GetPrice(); }
    // From then on the energy for a spin can be had for nothing.
    int64_t GetNextFreeEnergy() const { return Get("lastVideoAdsClaimTimestamp") + Get(cooltime); }

    // The size of what a bet at a machine brings, from 1 to 5, with its way to the next one; 0 for nothing.
    float GetBetLevel(int64_t bet) const;

    // How a club or a member stands.
    struct Place {
        int rank = 0;  // 0 without one
        std::string name, symbol;
        int64_t score = 0;
        const char* unit = "";  // as a sign
        int64_t clubId = 0;
        std::string userId;
        bool isMine = false;
    };
    BlackboardList GetClubs() const { return BlackboardQueryUtils::ReadValue<BlackboardList>(GetInfo(), clubs); }
    BlackboardList GetMembers() const { return BlackboardQueryUtils::ReadValue<BlackboardList>(GetInfo(), members); }
    Place DescribeClub(Blackboard* club) const;
    Place DescribeMember(Blackboard* member, int index) const;
    // What the player does for his club counts at once: for himself, and for the place of the club.
    void AddToMember(int64_t more) const;
    void AddToClub(int64_t more) const;

    // The prizes by the last place that gets them.
    using Prizes = std::vector<std::pair<int, int64_t>>;
    Prizes GetPrizesByRank() const { return GetPrizes(rankPrizes); }
    Prizes GetPrizesByPercentile() const { return GetPrizes(percentilePrizes); }
    // Which of them is the club's; -1 for none, as for a club without a place.
    static int FindPrize(const Prizes& prizes, int64_t place);

    // Puts an answer in its place. The result of the last spin goes with a new one.
    template <class Response>
    void Take(const Response& answer) const {
        Take(Response::TABLE, &answer);
    }
    void ForgetResult() const;

    // Where each keeps it.
    const char *result, *bet, *cooltime;
    const char *bundleSize, *bundleEnergy;
    const char *clubs, *clubRank, *clubScore;
    const char *members, *memberName, *memberScore;
    const char *clubUnit, *memberUnit;  // what the scores count
    const char *rankPrizes, *percentilePrizes;

private:
    static int64_t ReadNumber(Blackboard* bb, std::string_view path);
    static void AddTo(Blackboard* bb, std::string_view key, int64_t more);
    Prizes GetPrizes(const char* key) const;
    void Take(const ClientModels::MessageTable& table, const void* answer) const;
};

}

namespace Korvane::DidaRuvevozUtils {

Blackboard* DidaRuvevozInfo();  // null unless a boss raid is on
inline void AddEnergys(int64_t addEnergy) { Competition::RAID.AddEnergy(addEnergy); }
int GetThemeId();
// Counts energy as earned when there is more of it than the player has been shown, though the update told of none.
void RecheckEarnItemCount();
void BackUpInfo();  // it has been shown

// As with the arena, what the answers bring counts at once. After a boss has fallen, the state is that of the next one.
void Enter(const ClientModels::DidaRuvevozEnterResponseV1& answer);
void TakeSpin(const ClientModels::DidaRuvevozSpinResponseV1& answer);

}

namespace Korvane::ClubArenaUtils {

Blackboard* ClubArenaInfo();  // null unless the arena is open
inline void AddEnergys(int64_t addEnergy) { Competition::ARENA.AddEnergy(addEnergy); }

// What the answers bring counts at once; the arena only shows it.
void Enter(const ClientModels::ClubArenaEnterResponse& answer);
void TakeSpin(const ClientModels::ClubArenaSpinResponse& answer);
void TakeAttack(const ClientModels::ClubArenaAttackResponse& answer);
// For the attack of that time, which is out of the revenge list then.
void TakeRevenge(const ClientModels::ClubArenaRevengeResponse& answer, int64_t takenTime);
// How often the player has asked his club for help today, as far as this device knows.
int GetHelpCount();
void CountHelp();

}
