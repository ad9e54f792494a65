#pragma once

#include <optional>

#include "state/Lists.h"
#include "state/social/League.h"
#include "wire/messages/Forward.h"

// What the views of the clubs' league say, by the records of the server's answers. Places count from 0.
namespace Korvane {

// Where the player's club stands, and what that would bring.
struct LeagueStanding {
    static LeagueStanding Of(Blackboard* leagueResponse);

    std::string rank = "-", reward = "0", nextTier;
    std::optional<LeagueZone> zone;
};

// A club among its rivals.
struct LeagueRow {
    static LeagueRow Of(Blackboard* club, int place);

    std::string rank, name, message, members, points;
    bool isMine = false, isPrivate = false;
    int requiredLevel = 1;
};

// How the last week has ended for the player's club.
struct LeagueResult {
    static LeagueResult Of(Blackboard* result);

    ClientModels::TierChangeType change{};
    std::string tier, message;
    bool pays = false;
};

// A group of places that earn the same, and lead to the same tier.
struct LeagueRewardGroup {
    // The four of a unit.
    static std::vector<LeagueRewardGroup> Of(Blackboard* leagueResponse);

    int firstRank = 1, lastRank = 1;
    int tier = 0;
    int64_t coins = 0;
};

// Clubs get more by their members' levels.
int64_t AsClubReward(int64_t coins);
std::string GetTierSprite(int tier);
std::string GetLeagueTimeText(int64_t left);

}
