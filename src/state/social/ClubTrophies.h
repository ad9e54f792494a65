#pragma once

#include "state/Lists.h"
#include "wire/messages/Forward.h"

// A club's trophies as the server sends them: page by page, into records that grow.
namespace Korvane {

// The trophy room. The last season's trophy has the rewards that can be claimed.
struct TrophyRoom {
    static constexpr const char* RECORD
    = "clubTrophyEnterResponse", *WEEKS = "osaClubTrophyList";

    static void Fill(Blackboard* room, const ClientModels::ClubTrophyEnterResponse& answer);
    static void Append(Blackboard* room, const ClientModels::ClubTrophyCommonResponse& answer);
    static void Claim(Blackboard* room, ClientModels::ClubTrophyCategory category,
                      const ClientModels::ClubTrophyRewardClaimResponse& answer);
};

// All trophies of a club, in rows of two of every kind.
struct TrophyHistory {
    static constexpr const char* RECORD
    = "clubTrophyHistoryAllResponse", *ROWS = "osaClubTrophyHistoryList";

    void AddPage(Blackboard* history, const std::string& rowsKey,
                 const ClientModels::ClubTrophyHistoryAllResponse& answer);

    // The oldest of each kind that is here, from where the next page goes back; 0 before the first.
    int leagueWeek = 0, challengeWeek = 0;
    int64_t eventTimestamp = 0;
    bool nextExists = false;
};

}
