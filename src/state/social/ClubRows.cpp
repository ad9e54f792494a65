/*
 * Builds what the rows of the club screens show: clubs in a list, members, helpers of a challenge
 * and its missions. Each Of function reads one blackboard record and returns finished texts and
 * flags without changing the record. Defaults given to ReadValue decide what a missing value
 * means, for instance an ordinary member or a stage of -1.
 */
#include "state/social/ClubRows.h"

#include "core/text/StringTableUtils.h"
#include "state/challenges/ChallengeTexts.h"
#include "state/challenges/MissionTitles.h"
#include "state/rules/ClubUtils.h"
#include "state/rules/NumberUtils.h"
#include "state/rules/TimeUtils.h"
#include "state/social/Club.h"
#include "state/social/Friends.h"
#include "wire/enums/Club.h"

namespace Korvane {

using namespace BlackboardQueryUtils;
using namespace ClientModels;
using StringTableUtils::GetGlobalText;

namespace {

std::string GetLastOnlineText(int64_t timestamp) {
    constexpr int MOST_DAYS = 9;
    // A missing timestamp, or one that lies ahead of the clock, counts as no time away and gives 0
    // minutes.
    const int64_t away = timestamp < 1 ? 0 : std::max<int64_t>(TimeUtils::GetLastLoginTimeOffset(timestamp), 0);
    const int64_t days = away / TimeUtils::ONE_DAY_MS, hours = away / TimeUtils::ONE_HOUR_MS;
    // The largest unit that isn't 0 wins, rounded down: 26 hours read as 1 day and 90 minutes as 1
    // hour. Nine days are still told exactly, while ten use the "over" text with 9.
    if (days > MOST_DAYS) return GetGlobalText("CLUB_MEMBER_LAST_ONLINE_DAY_OVER_TEXT", {MOST_DAYS});
    if (days > 0) return GetGlobalText("CLUB_MEMBER_LAST_ONLINE_DAY_TEXT", {days});
    if (hours > 0) return GetGlobalText("CLUB_MEMBER_LAST_ONLINE_HOUR_TEXT", {hours});
    return GetGlobalText("CLUB_MEMBER_LAST_ONLINE_MIN_TEXT", {away / TimeUtils::ONE_MIN_MS});
}

const char* GetRoleKey(ClubAuthority authority) {
    switch (authority) {
    case ClubAuthority::LEADER: return "CLUB_MEMBER_LEADER_TEXT";
    case ClubAuthority::COLEADER: return "CLUB_MEMBER_COLEADER_TEXT";
    default: return "CLUB_MEMBER_MEMBER_TEXT";
    }
}

std::string GetMissionReward(Blackboard* mission) {
    // Without a reward the text stays empty, even if the mission brings league points.
    if (!ReadValue<Ref<Blackboard>>(mission, "reward")) return "";
    const std::string reward =
        GetChallengeMissionRewardMultiplierText(mission, ClubUtils::GetClubRewardMultiplierNumerator());
    const auto points = ReadValue<int64_t>(mission, "leaguePoint");
    return points < 1 ? reward : reward + " + " + GetGlobalText("SIMPLE_LP", {points});
}

bool CountsCoins(Blackboard* mission) {
    const auto type = ReadValue(mission, "missionType", ClubChallengeMissionType::UNKNOWN);
    // The bonus mission is named by itself because the test of the progress type alone isn't
    // relied on to cover it. It decides between the coin text and the default one for progress.
    return ChallengeUtils::ChallengeMissionTypeToProgressType(type) == ChallengeUtils::MissionProgressType::COIN ||
           type == ClubChallengeMissionType::ACHIEVE_TOTAL_WIN_CREDIT_BY_BONUS_TARGETED;
}

}

ClubRowInfo ClubRowInfo::Of(Blackboard* club) {
    const int friends = ReadValue<int>(club, "friends"), members = ReadValue<int>(club, "members");
    ClubRowInfo row{.friends = friends > 0 ? GetGlobalText("CLUB_CELL_FRIENDS_COUNT", {friends}) : "",
                    .isPrivate = ReadValue(club, "joinType", ClubJoinType::UNKNOWN) == ClubJoinType::PRIVATE,
                    .requiredLevel = ReadValue(club, "minPlayerLevel", 1)};
    // The seats depend on the club's level, so without a club the member text stays unset.
    if (!club) return row;
    const int seats = row.maxMemberCount = ClubUtils::GetClubMaxMemberCount(ReadValue<int>(club, "level"));
    // A club with 50 of 50 members gets the text for a full one, as does one above its limit.
    row.members =
        GetGlobalText(members < seats ? "CLUB_CELL_MEMBER_COUNT" : "CLUB_CELL_MEMBER_MAX_COUNT", {members, seats});
    return row;
}

ClubMemberInfo ClubMemberInfo::Of(Blackboard* member, int place, ClubAuthority myAuthority, bool sharesItems) {
    const ClubAuthority authority = ReadValue(member, "authority", ClubAuthority::MEMBER);
    const bool isMe = IsAboutMe(member), isLeader = authority == ClubAuthority::LEADER;
    const auto column = [&](const char* name, const Value& value) {
        // The player's own row goes before the leader's: a leader who looks at himself gets the
        // "ME" texts, such as CLUB_MEMBER_RANK_ME, but still the crown as his rank.
        const char* const whose = isMe ? "ME" : isLeader ? "LEADER" : "MEMBER";
        return GetGlobalText(fmt::format("CLUB_MEMBER_{}_{}", name, whose), {value});
    };
    const auto points = [&](int64_t count) {
        // Ordinary members use a key without an ending here, so this column can't go through the
        // same path as the others.
        return isMe || isLeader ? column("LEAGUE_POINT", count) : GetGlobalText("CLUB_MEMBER_LEAGUE_POINT", {count});
    };
    // Gifts borrow the texts of the league points and show 0 when items aren't shared. The menu is
    // missing from the player's own row; a leader has it for everyone else, a co-leader only for
    // ordinary members, not for the leader or another co-leader.
    return {
        .rank = column("RANK", isLeader ? "👑" : std::to_string(place)),
        .name = column("NAME", isMe ? AsLetters(StateValue<std::string>{"/me/name"}()) : ReadLetters(member, "name")),
        .authority = column("AUTHORITY", GetGlobalText(GetRoleKey(authority))),
        .donation = column("DONATION", ReadValue<int64_t>(member, "donation")),
        .contribution = column("CONTRIBUTION", ReadValue<int64_t>(member, "contribution")),
        .leaguePoint = points(ReadValue<int64_t>(member, "leaguePoint")),
        .gifts = points(sharesItems ? ReadValue<int64_t>(member, "clubGiving") : 0),
        .lastOnline = GetLastOnlineText(ReadValue<int64_t>(member, "lastOnlineTimestamp")),
        .isOnline = ReadValue<bool>(member, "isOnline"),
        .isFriend = IsMyFriend(ReadValue<std::string>(member, "userId")),
        .isMe = isMe,
        .hasMenu = !isMe && (myAuthority == ClubAuthority::LEADER ||
                             (myAuthority == ClubAuthority::COLEADER && authority == ClubAuthority::MEMBER))};
}

ClubHelperInfo ClubHelperInfo::Of(Blackboard* contribution, int place) {
    // Places come in counted from 0 here, whereas ClubMemberInfo shows its place as given.
    return {GetGlobalText("POPUP_CHALLENGE_LEADER_USER_RANK", {place + 1}),
            GetGlobalText("POPUP_CHALLENGE_LEADER_USER_NAME", {ReadLetters(contribution, "name")}),
            GetGlobalText("POPUP_CHALLENGE_LEADER_USER_SCORE", {ReadValue<int64_t>(contribution, "count")})};
}

ClubMissionInfo ClubMissionInfo::Of(Blackboard* challenge, Blackboard* mission) {
    ClubMissionInfo info{.title = ChallengeUtils::ClubChallengeMissionTypeToText(mission),
                         .reward = GetMissionReward(mission)};
    // The game is taken only from a mission whose type is known; canPlay below depends on it being
    // 0 or more.
    if (info.title != ChallengeUtils::UNKNOWN_MISSION) info.gameId = ReadValue(mission, "gameId", -1);
    const auto goal = ReadValue<int64_t>(mission, "completeCount");
    // Progress can run past the goal: 130 of 100 is shown as 100 of 100, and the mission can then
    // no longer be played.
    const int64_t reached = std::min(ReadValue<int64_t>(mission, "progress"), goal);
    const int stage = ReadValue(challenge, "stage", -1);
    info.progress = NumberUtils::GetShare(reached, goal);
    info.progressText = GetGlobalText(
        CountsCoins(mission) ? "POPUP_CHALLENGE_MISSION_PROGRESS_COIN" : "POPUP_CHALLENGE_MISSION_PROGRESS_DEFAULT",
        {reached, goal});
    info.canPlay = info.gameId >= 0 && reached < goal;
    // Both stages read as -1 when missing. Without the test for 0 or more, two missing values
    // would match and the mission would pass for complete.
    info.isComplete =
        ReadValue<bool>(mission, "done") || (stage >= 0 && stage == ReadValue(mission, "completedStage", -1));
    return info;
}

}
