#pragma once

#include "local/Feature.h"
#include "wire/messages/Event.h"

// Missions of all kinds count what the player does. Who keeps some hears of each deed by a rule beside his paths, and
// asks how far it brings them:
//
//     void CountForDeal(Call& call, const Deed& deed) {
//         for (MissionDealMission& mission : Deal(call).missionList)
//             if (Advance(call, deed, mission)) mission.status = MissionDealMissionStatus::COMPLETED;
//     }
//
//     const DeedRule DEAL_MISSIONS{CountForDeal};
namespace Korvane::Local {

struct Deed {
    // A turn is told when the player has seen it all; call.turn has its whole bet and win.
    enum Kind {
        TURN,
        TIME_BONUS,
        PURCHASE,  // the amount is in cents
        GEMS_SPENT,
        AD,
        FRIEND,
        CLUB,
        EMAIL,
        FACEBOOK,
        LEVEL,
        LOGIN_DAY,
        TOWER_SPIN,  // of the gem jackpot
        VIP_BONUS,
        DAILY_SPIN,
        LUCKY_SPIN,
        LUCKY_FIVE_CARD,
        CHEST,
        SCRATCH_CARD,
        FINDERS,
    };
    Kind kind;
    int64_t amount = 1;
};

struct DeedRule {
    DeedRule(void (*onDeed)(Call&, const Deed&));
};

// Lets all rules know. Turns are told by themselves.
void Tell(Call& call, const Deed& deed);

// What a mission asks, whichever message describes it.
struct MissionTerms {
    std::string_view type;  // by its name, which is the same for missions of all kinds
    int gameId = 0;         // 0 for any
    std::string_view winType;
    int64_t betLimit = 0;  // the least bet that counts
    int64_t least = 0;     // the least win or price that counts

    template <class Mission>
    static MissionTerms Of(const Mission& mission) {
        MissionTerms terms{.type = NameOf(mission.missionType)};
        if constexpr (requires { mission.progressExtraData; }) {
            if (mission.info) terms.winType = NameOf(mission.info->winType);
            terms.Read(mission.progressExtraData);
        } else {
            terms.Read(mission.info);
        }
        return terms;
    }

private:
    void Read(const AnyMessage& info);
};

// A mission of the catalogue. What it counts in coins goes along with the bets that the player makes.
Json RaiseTargets(const Call& call, Json mission);

// How far a deed brings a mission. 0 for types that nothing here counts.
int64_t GetStep(const Call& call, const Deed& deed, const MissionTerms& mission);

// Goes so far, and tells whether that has just completed the mission.
template <class Mission>
bool Advance(const Call& call, const Deed& deed, Mission& mission) {
    if (mission.progress >= mission.completeCount) return false;
    mission.progress += GetStep(call, deed, MissionTerms::Of(mission));
    return mission.progress >= mission.completeCount;
}

}
