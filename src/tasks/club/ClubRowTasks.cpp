// The rows of the club's lists: clubs, members, missions and who has worked on them.

#include "state/challenges/ChallengeTexts.h"
#include "state/challenges/MissionTitles.h"
#include "state/social/Friends.h"
#include "tasks/club/ClubTask.h"
#include "views/icons/MetaIconUtils.h"

namespace Korvane::MetaTasks {

namespace {

ACTION(GetClubCellInfoBB, "Get Club Cell Info BB", At<Board> valueA, Out<int64_t> clubID, Out<int> maxMemberCount,
       Out<Text> membersText, Out<Text> friendsCountText, Out<bool> isPrivateClub, Out<bool> isRequiredLevel,
       Out<int> requiredLevel) {
    const Board club = valueA.Or({});
    const int friends = ReadValue<int>(club, "friends"), members = ReadValue<int>(club, "members");
    friendsCountText = friends > 0 ? GetGlobalText("CLUB_CELL_FRIENDS_COUNT", {friends}) : "";
    isPrivateClub = ReadValue(club, "joinType", ClubJoinType::UNKNOWN) == ClubJoinType::PRIVATE;
    isRequiredLevel = (requiredLevel = ReadValue(club, "minPlayerLevel", 1)) > 1;
    if (!club) return;
    clubID = ReadValue<int64_t>(club, "id");
    const int seats = maxMemberCount = ClubUtils::GetClubMaxMemberCount(ReadValue<int>(club, "level"));
    membersText =
        GetGlobalText(members < seats ? "CLUB_CELL_MEMBER_COUNT" : "CLUB_CELL_MEMBER_MAX_COUNT", {members, seats});
};

ACTION(MakeClubIcon, "Make Club Icon", At<Text> symbolNameValue, ObjectRef parent, Text parentName,
       Out<ObjectRef> saveAs) {
    Discard(saveAs);
    if (const Text symbol = symbolNameValue.Or(""); !symbol.empty())
        saveAs = ObjectRef(MetaIconUtils::MakeClubSymbolIconObject(symbol, {parent, parentName}));
};

Text GetLastOnlineText(int64_t timestamp) {
    constexpr int MOST_DAYS = 9;
    const int64_t away = timestamp < 1 ? 0 : std::max<int64_t>(TimeUtils::GetLastLoginTimeOffset(timestamp), 0);
    const int64_t days = away / TimeUtils::ONE_DAY_MS, hours = away / TimeUtils::ONE_HOUR_MS;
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

// The player's row, the leader's and the others' have texts of their own, which differ in colour.
ACTION(GetClubMemberInfoBB, "Get Club Member Cell Info BB", At<Board> valueA, int cellIndex, int rankOffset,
       Backgrounds bgList, ClubAuthority myAuthority, bool enableShare, Out<Text> clubRankText, Out<Text> userNameText,
       Out<Text> authorityText, Out<Text> donationPointText, Out<Text> contributionPointText, Out<Text> leaguePointText,
       Out<Text> giftCountText, Out<Text> offlineText, Out<Text> profileURL, Out<int> tier, Out<bool> isOnline,
       Out<bool> isOffline, Out<bool> isMyFriend, Out<bool> isMe, Out<bool> isActiveMenuButton) {
    const Board member = valueA.Or({});
    if (!member) return;
    const ClubAuthority authority = ReadValue(member, "authority", ClubAuthority::MEMBER);
    const bool isOwn = isMe = IsAboutMe(member), isLeader = authority == ClubAuthority::LEADER;
    profileURL = ReadValue<Text>(member, "profileUrl");
    tier = ReadValue<int>(member, "tier");
    isOffline = !(isOnline = ReadValue<bool>(member, "isOnline"));
    isMyFriend = IsMyFriend(ReadValue<Text>(member, "userId"));
    offlineText = GetLastOnlineText(ReadValue<int64_t>(member, "lastOnlineTimestamp"));
    isActiveMenuButton = !isOwn && (myAuthority == ClubAuthority::LEADER ||
                                    (myAuthority == ClubAuthority::COLEADER && authority == ClubAuthority::MEMBER));
    ShowBackground(bgList, isOwn ? OWN_BACKGROUND : cellIndex % 2);

    const auto column = [&](const char* name, const Value& value) {
        return GetGlobalText(fmt::format("CLUB_MEMBER_{}_{}", name,
                                         isOwn      ? "ME"
                                         : isLeader ? "LEADER"
                                                    : "MEMBER"),
                             {value});
    };
    const auto points = [&](int64_t count) {
        return isOwn || isLeader ? column("LEAGUE_POINT", count) : GetGlobalText("CLUB_MEMBER_LEAGUE_POINT", {count});
    };
    clubRankText = column("RANK", isLeader ? "C" : std::to_string(cellIndex - rankOffset));
    userNameText = column("NAME", ReadLetters(member, "name"));
    authorityText = column("AUTHORITY", GetGlobalText(GetRoleKey(authority)));
    donationPointText = column("DONATION", ReadValue<int64_t>(member, "donation"));
    contributionPointText = column("CONTRIBUTION", ReadValue<int64_t>(member, "contribution"));
    leaguePointText = points(ReadValue<int64_t>(member, "leaguePoint"));
    giftCountText = points(enableShare ? ReadValue<int64_t>(member, "clubGiving") : 0);
};

ACTION(GetClubMemberCellMenuInfoBB, "Get Club Member Cell Leader Menu Info BB", At<Board> valueA,
       ClubAuthority myAuthority) {
    const Board member = valueA.Or({});
    if (!member) return;
    const Element menu = RootOf(self).Optional("Club Info Speech Bubble");
    const bool leads = myAuthority == ClubAuthority::LEADER;
    const bool isPlainMember = ReadValue(member, "authority", ClubAuthority::UNKNOWN) == ClubAuthority::MEMBER;
    menu.Optional("Button Promote Area").SetActive(leads && isPlainMember);
    menu.Optional("Button Demote Area").SetActive(leads && !isPlainMember);
};

ACTION(GetClubLeaderCellInfoBB, "Get Club Leader Cell Info BB", At<Board> valueA, int cellIndex, Backgrounds bgList,
       bool isMe, Out<Text> rankText, Out<Text> userNameText, Out<Text> scoreText, Out<Text> profileURL,
       Out<int> tier) {
    const Board contribution = valueA.Or({});
    if (!contribution) return;
    profileURL = ReadValue<Text>(contribution, "profileUrl");
    tier = ReadValue<int>(contribution, "tier");
    ShowBackground(bgList, isMe ? OWN_BACKGROUND : cellIndex % 2);
    rankText = GetGlobalText("POPUP_CHALLENGE_LEADER_USER_RANK", {cellIndex + 1});
    userNameText = GetGlobalText("POPUP_CHALLENGE_LEADER_USER_NAME", {ReadLetters(contribution, "name")});
    scoreText = GetGlobalText("POPUP_CHALLENGE_LEADER_USER_SCORE", {ReadValue<int64_t>(contribution, "count")});
};

Text GetClubMissionRewardText(Blackboard* mission) {
    if (!ReadValue<Board>(mission, "reward")) return "";
    const Text reward = GetChallengeMissionRewardMultiplierText(mission, ClubUtils::GetClubRewardMultiplierNumerator());
    const auto points = ReadValue<int64_t>(mission, "leaguePoint");
    return points < 1 ? reward : reward + " + " + GetGlobalText("SIMPLE_LP", {points});
}

ACTION(GetClubChallengeMissionInfoBB, "Get Club Mission Info BB", Board challengeInfo, Board missionInfo,
       Text missionIconPath, Out<Text> titleText, Out<Text> iconText, Out<Text> rewardText, Out<Text> progressText,
       Out<ObjectRef> missionIconObject, Out<bool> useSlotThumbnail, Out<bool> isComplete, Out<bool> usePlayButton,
       Out<float> progress, Out<int> gameID) {
    using namespace ChallengeUtils;
    if (!missionInfo) return;
    const bool isKnown = (titleText = ClubChallengeMissionTypeToText(missionInfo)) != UNKNOWN_MISSION;
    const int game = gameID = isKnown ? ReadValue(missionInfo, "gameId", -1) : -1;
    iconText = "";
    rewardText = GetClubMissionRewardText(missionInfo);

    const auto goal = ReadValue<int64_t>(missionInfo, "completeCount");
    const int64_t reached = std::min(ReadValue<int64_t>(missionInfo, "progress"), goal);
    const int stage = ReadValue(challengeInfo, "stage", -1);
    const bool countsCoins =
        ChallengeMissionTypeToProgressType(ReadValue(missionInfo, "missionType", ClubChallengeMissionType::UNKNOWN)) ==
            MissionProgressType::COIN ||
        ReadValue<ClubChallengeMissionType>(missionInfo, "missionType") ==
            ClubChallengeMissionType::ACHIEVE_TOTAL_WIN_CREDIT_BY_BONUS_TARGETED;
    progress = GetShare(reached, goal);
    progressText = GetGlobalText(
        countsCoins ? "POPUP_CHALLENGE_MISSION_PROGRESS_COIN" : "POPUP_CHALLENGE_MISSION_PROGRESS_DEFAULT",
        {reached, goal});
    usePlayButton = game >= 0 && reached < goal;
    isComplete =
        ReadValue<bool>(missionInfo, "done") || (stage >= 0 && stage == ReadValue(missionInfo, "completedStage", -1));

    Discard(missionIconObject);
    const ObjectRef icon = missionIconObject = ObjectRef(
        MetaIconUtils::MakeClubChallengeMissionIconObject(missionInfo, game, {self.sceneObject, missionIconPath}));
    useSlotThumbnail = !icon;
};

}

}
