#pragma once

#include "state/Lists.h"
#include "wire/messages/Forward.h"

// What the rows of the club's lists say, by the records of the server's answers.
namespace Korvane {

// A club among those to choose from.
struct ClubRowInfo {
    static ClubRowInfo Of(Blackboard* club);

    std::string members, friends;
    int maxMemberCount = 0;
    bool isPrivate = false;
    int requiredLevel = 1;
};

// The player's row, the leader's and the others' have texts of their own, which differ in colour.
struct ClubMemberInfo {
    // `place` counts the leader too, who has no number.
    static ClubMemberInfo Of(Blackboard* member, int place, ClientModels::ClubAuthority myAuthority, bool sharesItems);

    std::string rank, name, authority, donation, contribution, leaguePoint, gifts, lastOnline;
    bool isOnline = false, isFriend = false, isMe = false;
    bool hasMenu = false;  // the player can decide over him
};

// Who has worked on a mission.
struct ClubHelperInfo {
    static ClubHelperInfo Of(Blackboard* contribution, int place);

    std::string rank, name, score;
};

// A mission of the club's challenge.
struct ClubMissionInfo {
    static ClubMissionInfo Of(Blackboard* challenge, Blackboard* mission);

    std::string title, reward, progressText;
    float progress = 0;
    int gameId = -1;
    bool isComplete = false, canPlay = false;
};

}
