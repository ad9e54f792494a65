// The rows of the club's lists: clubs, members, missions and who has worked on them.

#include "state/social/ClubRows.h"
#include "tasks/club/ClubTask.h"
#include "views/icons/MetaIconUtils.h"
#include "wire/enums/Club.h"

namespace Korvane::MetaTasks {

namespace {

// The row is built before the check for a club, so friends, privacy and required level are written
// even for an empty board. The id, member limit and member text then keep their earlier values.
ACTION(GetClubCellInfoBB, "Get Club Cell Info BB", At<Board> valueA, Out<int64_t> clubID, Out<int> maxMemberCount,
       Out<Text> membersText, Out<Text> friendsCountText, Out<bool> isPrivateClub, Out<bool> isRequiredLevel,
       Out<int> requiredLevel) {
    const Board club = valueA.Or({});
    const ClubRowInfo row = ClubRowInfo::Of(club);
    friendsCountText = row.friends;
    isPrivateClub = row.isPrivate;
    requiredLevel = row.requiredLevel;
    // Level 1 counts as no requirement: a required level of 1 gives false, 2 gives true.
    isRequiredLevel = row.requiredLevel > 1;
    if (!club) return;
    clubID = ReadValue<int64_t>(club, "id");
    maxMemberCount = row.maxMemberCount;
    membersText = row.members;
};

ACTION(MakeClubIcon, "Make Club Icon", At<Text> symbolNameValue, ObjectRef parent, Text parentName,
       Out<ObjectRef> saveAs) {
    // This comes before the symbol check, so the icon of an earlier run is dropped even when the
    // new symbol is empty and no other takes its place.
    Discard(saveAs);
    if (const Text symbol = symbolNameValue.Or(""); !symbol.empty())
        saveAs = ObjectRef(MetaIconUtils::MakeClubSymbolIconObject(symbol, {parent, parentName}));
};

// Turns one member's record into the texts and flags of a cell. Without a record it returns before
// writing, so the outputs and the background stay as they were.
ACTION(GetClubMemberInfoBB, "Get Club Member Cell Info BB", At<Board> valueA, int cellIndex, int rankOffset,
       Backgrounds bgList, ClubAuthority myAuthority, bool enableShare, Out<Text> clubRankText, Out<Text> userNameText,
       Out<Text> authorityText, Out<Text> donationPointText, Out<Text> contributionPointText, Out<Text> leaguePointText,
       Out<Text> giftCountText, Out<Text> offlineText, Out<Text> profileURL, Out<int> tier, Out<bool> isOnline,
       Out<bool> isOffline, Out<bool> isMyFriend, Out<bool> isMe, Out<bool> isActiveMenuButton) {
    const Board member = valueA.Or({});
    if (!member) return;
    // The offset takes off the rows that don't count towards the rank: cell 5 with an offset of 2
    // is ranked from index 3. The background below still goes by the plain cell index.
    const ClubMemberInfo row = ClubMemberInfo::Of(member, cellIndex - rankOffset, myAuthority, enableShare);
    profileURL = ReadValue<Text>(member, "profileUrl");
    tier = ReadValue<int>(member, "tier");
    isMe = row.isMe;
    isOnline = row.isOnline;
    isOffline = !row.isOnline;
    isMyFriend = row.isFriend;
    offlineText = row.lastOnline;
    isActiveMenuButton = row.hasMenu;
    // The player's own row has its own background; the others alternate, cell 4 taking background
    // 0 and cell 5 background 1.
    ShowBackground(bgList, row.isMe ? OWN_BACKGROUND : cellIndex % 2);
    clubRankText = row.rank;
    userNameText = row.name;
    authorityText = row.authority;
    donationPointText = row.donation;
    contributionPointText = row.contribution;
    leaguePointText = row.leaguePoint;
    giftCountText = row.gifts;
};

// Only a leader gets either button, and never both for the same member, since the two conditions
// differ in isPlainMember alone.
ACTION(GetClubMemberCellMenuInfoBB, "Get Club Member Cell Leader Menu Info BB", At<Board> valueA,
       ClubAuthority myAuthority) {
    const Board member = valueA.Or({});
    if (!member) return;
    const Element menu = RootOf(self).Optional("Club Info Speech Bubble");
    const bool leads = myAuthority == ClubAuthority::LEADER;
    // A record without an authority reads as UNKNOWN, which is not MEMBER, so it falls on the
    // demote side.
    const bool isPlainMember = ReadValue(member, "authority", ClubAuthority::UNKNOWN) == ClubAuthority::MEMBER;
    menu.Optional("Button Promote Area").SetActive(leads && isPlainMember);
    menu.Optional("Button Demote Area").SetActive(leads && !isPlainMember);
};

// Unlike the member cell, this one is told by a parameter whether the row is the player's own, and
// it ranks by the cell index with no offset.
ACTION(GetClubLeaderCellInfoBB, "Get Club Leader Cell Info BB", At<Board> valueA, int cellIndex, Backgrounds bgList,
       bool isMe, Out<Text> rankText, Out<Text> userNameText, Out<Text> scoreText, Out<Text> profileURL,
       Out<int> tier) {
    const Board contribution = valueA.Or({});
    if (!contribution) return;
    profileURL = ReadValue<Text>(contribution, "profileUrl");
    tier = ReadValue<int>(contribution, "tier");
    ShowBackground(bgList, isMe ? OWN_BACKGROUND : cellIndex % 2);
    const ClubHelperInfo row = ClubHelperInfo::Of(contribution, cellIndex);
    rankText = row.rank;
    userNameText = row.name;
    scoreText = row.score;
};

ACTION(GetClubChallengeMissionInfoBB, "Get Club Mission Info BB", Board challengeInfo, Board missionInfo,
       Text missionIconPath, Out<Text> titleText, Out<Text> iconText, Out<Text> rewardText, Out<Text> progressText,
       Out<ObjectRef> missionIconObject, Out<bool> useSlotThumbnail, Out<bool> isComplete, Out<bool> usePlayButton,
       Out<float> progress, Out<int> gameID) {
    // Only the mission is required. The challenge is handed on to ClubMissionInfo::Of unchecked.
    if (!missionInfo) return;
    const ClubMissionInfo mission = ClubMissionInfo::Of(challengeInfo, missionInfo);
    titleText = mission.title;
    gameID = mission.gameId;
    iconText = "";
    rewardText = mission.reward;
    progress = mission.progress;
    progressText = mission.progressText;
    usePlayButton = mission.canPlay;
    isComplete = mission.isComplete;

    // The earlier icon is dropped before the output is overwritten; afterwards the reference to it
    // would be lost.
    Discard(missionIconObject);
    const ObjectRef icon = missionIconObject = ObjectRef(MetaIconUtils::MakeClubChallengeMissionIconObject(
        missionInfo, mission.gameId, {self.sceneObject, missionIconPath}));
    // The slot thumbnail stands in when no mission icon could be made.
    useSlotThumbnail = !icon;
};

}

}
