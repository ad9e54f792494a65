#pragma once

#include "core/text/StringTable.h"
#include "state/Lists.h"
#include "wire/messages/Forward.h"

// What the entries of a club's news feed say, and what their buttons promise.
namespace Korvane {

struct ClubNews {
    // By the entry's type.
    static ClubNews Of(Blackboard* entry);

    static ClubNews OfWin(Blackboard* entry);
    static ClubNews OfOffer(Blackboard* entry);
    static ClubNews OfMission(Blackboard* entry);
    static ClubNews OfChallenge(Blackboard* entry);
    static ClubNews OfLeagueReward(Blackboard* entry);
    static ClubNews OfLeagueTier(Blackboard* entry);
    static ClubNews OfBossRaid(Blackboard* entry);
    static ClubNews OfArenaResult(Blackboard* entry);
    static ClubNews OfArenaHelp(Blackboard* entry, StringTableType table = StringTableType::Global);
    static ClubNews OfLog(Blackboard* entry);

    std::string message, likeButton;
};

// How long ago it was.
std::string GetAgeOfNews(Blackboard* entry);
// The game of an entry's mission; -1 for none.
int GetGameOfMission(Blackboard* mission);

// In the arena a member can ask for help as long as it runs, until somebody has come.
bool CanHelpInArena(Blackboard* entry);
// Makes his opponent the player's. False when that arena is over.
bool ChooseOpponentOf(Blackboard* entry);

}
