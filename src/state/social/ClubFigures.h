#pragma once

#include <array>

#include "core/text/StringTable.h"
#include "state/Lists.h"
#include "wire/messages/Forward.h"

// What a club's page says of it.
namespace Korvane {

// One of the reasons for which a club gets more league points.
struct LeagueBoost {
    bool isEnabled = false;
    bool isApplicable = false;  // and brings something now
    std::string text, percent;
};

struct ClubFigures {
    // From the server's answer about a club. Any of them may be missing; without the club, all stays empty.
    struct Records {
        Ref<Blackboard> club, tier, mine, leagueResult, boost;
    };
    static ClubFigures Of(const Records& records);

    int64_t id = 0;
    int maxMemberCount = 0;
    float expRate = 0;  // of the way to the next level
    std::string name, level, notice, donation, contribution, leaguePoint;
    std::string donationBalloon, contributionBalloon, giftsSentBalloon;

    std::string leaguePointBalloon, leaguePointBalloon1, leaguePointBalloon2, purchaseBoostCover;
    std::array<LeagueBoost, 3> boosts;  // by an event, by the tier, by purchases
    double boostRatio = 0;
    bool areBoostsDisabled = false;

    bool isMine = false;
    bool isLeagueResult = false;
    ClientModels::ClubAuthority authority{};
};

std::string GetClubNotice(Blackboard* club);
// How many members there are, how many of them lead, and who can join.
std::string DescribeClubMembers(Blackboard* club, const BlackboardList& members);
// The club's place in its league.
std::string GetClubRankText(Blackboard* clubInfoResponse, StringTableType table = StringTableType::Global);
int64_t CountClubGifts(const BlackboardList& members);

// Who asks to join, for those who may answer.
struct ClubJoinRequests {
    static ClubJoinRequests Of(Blackboard* clubInfoResponse);

    ClientModels::ClubAuthority authority{};  // the player's
    bool canAnswer = false;
    int count = 0;
};

}
