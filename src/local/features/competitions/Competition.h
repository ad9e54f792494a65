#pragma once

#include "local/features/Ends.h"
#include "local/features/Events.h"
#include "local/features/Wallet.h"
#include "local/features/club/Clubs.h"
#include "wire/enums/Reward.h"
#include "wire/messages/Event.h"
#include "wire/messages/Lobby.h"
#include "wire/messages/Play.h"
#include "wire/messages/Reward.h"
#include "wire/messages/Social.h"

// What the club arena and the boss raid share: timed events in which the clubs compete. Bets earn energy, which a wheel
// costs. The player's score is what he has won there; all others gain theirs with the hours.
//
// Its file of the catalogue has the members "energyForSpin", "startEnergy", "oneIn" (how often a bet brings energy),
// "bundles" (for each from which bet on, its size from 1 to 5, and how much energy at most), "freeMinutes" and
// "scorePerHour". What doesn't change stands in the answer to who enters, also there.
namespace Korvane::Local {

// Where a wheel stops: by its weights, or as a test wishes by its "/next".
int DrawField(Call& call, const std::string& wheel, const Json& weights);

// A club in the running, its best member first.
struct Competitor {
    struct Fighter {
        ClubMemberListInfo who;
        int64_t score = 0;
    };

    ClubInfo club;
    std::vector<Fighter> fighters;
    int64_t score = 0;
    int rank = 0;
};

class Competition {
public:
    Competition(Call& call, EventInfoType event, const char* file, const char* answer);
    virtual ~Competition() = default;

    // Ends the round that is over, and begins the next one.
    void Settle();
    bool IsOn() const;
    // Refuses another round than the one that is on, and who is in no club.
    ClubRecord& Need(int id) const;

    struct Bundle {
        int64_t bet;
        int size;
        int64_t energy;
    };
    std::vector<Bundle> GetBundles() const;
    // What a bet brings, now and then. Nothing for who is in no club.
    int64_t EarnFor(int64_t bet) const;
    // Takes the energy for a spin, at a bet that the energy unlocks.
    void Pay(int64_t numerator) const;
    // One spin's energy, as often as its time allows.
    void ClaimFreeEnergy() const;
    int64_t GetFreeEnergyRest() const { return Whole(rules["freeMinutes"]) * MINUTE; }
    int64_t GetPrice() const { return Whole(rules["energyForSpin"]); }

    // By their scores, the best first.
    std::vector<Competitor> RankClubs() const;
    static const Competitor* FindClub(const std::vector<Competitor>& ranking, int64_t clubId);
    static int GetPercentile(const std::vector<Competitor>& ranking, const Competitor& club);
    // The better one of what a club's rank and its percentile bring. Each table names the last that gets a prize.
    int64_t GetPrize(const std::vector<Competitor>& ranking, const Competitor& club, std::string_view byRank,
                     std::string_view byPercentile) const;
    // The lobby tells for a day how the last round has ended for the clubs.
    template <class Ranking>
    void TellEnd(Nested<Ranking>& ranking) const {
        if (call.now < Until(call, Number("toldUntil"), DAY)) ranking = call.player.Kept<Ranking>(file + "/ranking");
    }
    // And the club's page what that has brought the player. Before the first end too, since a device doesn't show the
    // first result that it hears of.
    template <class Result>
    void TellResult(Nested<Result>& result) const {
        result = call.player.Kept<Result>(file + "/result");
    }
    // While one is on.
    virtual void OnBet() const {}
    int Draw(const Json& weights) const { return DrawField(call, file, weights); }
    // What a card of the wheel's bonus holds. All but those two kinds is energy.
    template <auto COINS, auto GEMS>
    void Receive(decltype(COINS) kind, int64_t amount) const {
        if (kind == COINS) Earn(call, amount);
        else if (kind == GEMS) EarnGems(call, amount);
        else energy += amount;
    }

    Call& call;
    const Json &rules, &constants;
    const EventInfoType event;

private:
    const std::string file;

protected:
    int64_t& Number(const char* what) const { return call.player.Number(file + "/" + what); }
    // With the records of the round that they are about.
    virtual void Begin() = 0;
    virtual void End() = 0;
    template <class Ranking>
    void Tell(const Ranking& ranking) const {
        call.player.Kept<Ranking>(file + "/ranking") = ranking;
        Number("toldUntil") = call.now + DAY;
    }
    // Of a club whose fighters have theirs.
    virtual int64_t Measure(const Competitor& club) const;
    // What its place brings the player's club at the end.
    struct Verdict {
        RewardInfo DescribeGems() const { return {.type = RewardType::GEM, .value = RewardInfoValueGem{.gem = gems}}; }

        std::vector<Competitor> ranking;
        const Competitor& mine;
        int percentile;
        int64_t gems;
    };
    // By the names of the two tables of prizes.
    Verdict Judge(std::string_view byRank, std::string_view byPercentile) const;
    // In the chat of the player's club, which may be about himself.
    void SayInClub(ChatType type, AnyMessage news, bool isAboutHim = false) const;
    // How far up the player has just brought his club, or himself in it; 0 where that is nothing to tell.
    struct Rise {
        int clubRank = 0, memberRank = 0;
    };
    Rise TakeRise() const;
    int64_t GetHours() const;  // of this round, the one under way too
    Competitor Describe(const ClubRecord& club) const;

public:
    // Each round begins with a gift of energy, which is spent first. What the player has besides lasts from one round
    // to the next.
    int64_t &energy = Number("energy"), &gift = Number("gift"), &score = Number("score"), &eventId = Number("event"),
            &start = Number("start"), &end = Number("end"), &lastFree = Past(call, Number("lastFree"));
};

// What each competition has beside its paths. A Game is a Competition that names its messages: Earned, and by their
// fields RANKING and RESULT.
template <class Game>
void SettleRound(Call& call) {
    Game(call).Settle();
}
template <class Game>
void EarnEnergy(Call& call, SlotSpinResponseV3& spin) {
    Game game(call);
    if (call.turn.bet <= 0 || !game.IsOn()) return;
    game.OnBet();
    if (const int64_t earned = game.EarnFor(call.turn.bet))
        spin.metaGameInfo = MetaGameInfoV1{
            .type = game.event, .info = typename Game::Earned{.energy = game.energy, .energyEarning = earned}};
}
template <class Game>
void TellEnd(Call& call, LobbyResponseV8& lobby) {
    Game(call).TellEnd(lobby.*Game::RANKING);
}
template <class Game>
void TellResult(Call& call, ClubInfoResponse& answer) {
    if (answer.myClubInfo) Game(call).TellResult(answer.*Game::RESULT);
}
template <class Game, class Request, class Response, auto COOLTIME>
void ClaimFreeEnergy(Call& call, const Request& request, Response& answer) {
    Game game(call);
    game.Need(request.eventId);
    game.ClaimFreeEnergy();
    answer.*COOLTIME = game.GetFreeEnergyRest();
    answer.lastVideoAdsClaimTimestamp = game.lastFree;
    answer.energy = game.energy;
}
template <class Game, class Promise, class Result>
Result GiveEnergy(Call& call, const Promise& promise) {
    Game(call).energy += promise.energy;
    return {.energy = promise.energy};
}

}
