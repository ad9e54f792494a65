// What the views of the clubs' league show of the server's answers. Each succeeds, also where its record is missing.

#include "club/leagues/LeagueViews.h"
#include "state/rules/ClubUtils.h"
#include "state/rules/TimeUtils.h"
#include "state/social/LeagueTexts.h"
#include "tasks/ViewTask.h"
#include "views/icons/MetaIconUtils.h"
#include "wire/messages/Club.h"

namespace Korvane::MetaTasks {

namespace {

using Objects = List<ObjectRef>;

// Shows the object at the index and hides the others. An index outside the list, such as -1, hides
// them all, and a bool works as index 0 or 1.
void ShowOnly(const Objects& objects, int index) {
    for (int i = 0; i < std::ssize(objects); ++i) objects[i]->SetActive(i == index);
}

// Where the player's club stands, and what that would bring.
ACTION(GetClubLeagueInfoBB, "Get Club League Info BB", At<Board> leagueInfoResponse, Out<Text> saveMyClubRankText,
       Out<Text> saveRewardCoinText, Out<Text> saveResultTierText, ObjectRef promoteObject, ObjectRef demoteObject,
       ObjectRef remainObject) {
    // The number of the zone is used as index below, so this order of promote, remain and demote
    // has to match the zone's enumerators.
    const Objects outcomes{promoteObject, remainObject, demoteObject};
    // A missing response becomes an empty board, so the outputs are still written, with what
    // LeagueStanding makes of it.
    const LeagueStanding standing = LeagueStanding::Of(leagueInfoResponse.Or({}));
    saveMyClubRankText = standing.rank;
    saveRewardCoinText = standing.reward;
    saveResultTierText = standing.nextTier;
    // Without a zone the index is -1, and none of the three outcomes is shown.
    ShowOnly(outcomes, standing.zone ? static_cast<int>(*standing.zone) : -1);
};

ACTION(GetClubLeagueCellInfoBB, "Get Club League Cell Info BB", At<Board> valueA, int cellIndex, int indexPromote,
       int indexDemote, int maxOpenedTier, Objects bgList, Objects memberIconList, Objects rankStateList,
       Out<int64_t> clubID, Out<Text> rankText, Out<Text> clubNameText, Out<Text> clubMessageText,
       Out<Text> clubMemberCountText, Out<Text> clubLeaguePointText, Out<bool> isPrivateClub, Out<bool> isRequiredLevel,
       Out<int> requiredLevel, [[maybe_unused]] Out<int> maxMemberCount) {
    const Board club = valueA.Or({});
    // Without a club, the outputs and objects of the cell keep what they had.
    if (!club) return;
    // The flag comes from the agent's own blackboard, not from the club's record, and hides both
    // areas when the cell is part of the league popup.
    for (const char* const name : {"Requirement", "Club Member Area"})
        RootOf(self).Find(name).SetActive(!ReadValue<bool>(self.board, "isFromLeaguePopup"));

    const LeagueRow row = LeagueRow::Of(club, cellIndex);
    clubID = ReadValue<int64_t>(club, "id");
    rankText = row.rank;
    clubNameText = row.name;
    clubMessageText = row.message;
    clubMemberCountText = row.members;
    clubLeaguePointText = row.points;
    isPrivateClub = row.isPrivate;
    requiredLevel = row.requiredLevel;
    // A required level of 1 or less counts as no requirement: 1 gives false, 20 gives true.
    isRequiredLevel = row.requiredLevel > 1;

    // The tier is the club's own, while the limits for going up and down come from the graph.
    // Together with the cell's place they decide the zone.
    const LeagueUnit unit{ReadValue<int>(club, "leagueTier"), indexPromote, indexDemote, maxOpenedTier};
    // Both this list and the icons below hold the look for other clubs at index 0 and the one for
    // the player's club at index 1.
    ShowOnly(bgList, row.isMine);
    ShowOnly(memberIconList, row.isMine);
    // The marks must follow the numbers of the zone. In the reward cells the marks are picked by
    // comparing tiers instead, so the two lists need not have the same order.
    ShowOnly(rankStateList, static_cast<int>(unit.GetZone(cellIndex)));
};

// Its marks are those for going up, going down and staying.
ACTION(GetClubLeagueRewardCellInfoBB, "Get Club League Reward Cell Info BB", int64_t rewardCoin, int cellIndex,
       int myClubRank, int indexPromote, int indexDemote, int leagueTier, int maxOpenedTier, Objects bgList,
       Objects rankStateList, Out<Text> saveAsRankText, Out<Text> saveAsClubTierText, Out<Text> saveAsRewardText) {
    // The tier that this place leads to decides both mark and text. From tier 3, a next tier of 4
    // picks mark 0 and names tier 4, while a next tier of 3 picks mark 2 and leaves the text
    // empty.
    const int next = LeagueUnit{leagueTier, indexPromote, indexDemote, maxOpenedTier}.GetNextTier(cellIndex);
    // The rank is compared with the cell's index, so it has to count from 0 as well. The player's
    // place gets background 2, and the others alternate: cell 4 gets 0, cell 5 gets 1.
    ShowOnly(bgList, myClubRank == cellIndex ? 2 : cellIndex % 2);
    ShowOnly(rankStateList, next > leagueTier ? 0 : next < leagueTier ? 1 : 2);
    saveAsClubTierText = next == leagueTier ? "" : GetGlobalText("TEXT_CLUB_TIER_NAME", {next});
    // Cells count from 0 but places are shown from 1, so cell 0 reads as place 1.
    saveAsRankText = GetGlobalText("POPUP_LEAGUE_REWARD_CELL_RANK_TEXT", {cellIndex + 1});
    saveAsRewardText = GetGlobalText("POPUP_LEAGUE_REWARD_CELL_REWARD_TEXT", {rewardCoin});
};

ACTION(GetClubAllTierCellInfoBB, "Get Club All Tier Cell Info BB", At<Board> tierInfoValue,
       At<Board> myClubTierInfoValue, int cellIndex, Objects bgList) {
    const Board tier = tierInfoValue.Or({});
    if (!tier) return;
    // If the player's tier is unknown, -1 takes its place, so that no tier numbered 0 or higher is
    // marked as the player's.
    const bool isMine =
        ReadValue<int>(tier, "leagueTier") == ReadValue<int>(myClubTierInfoValue.Or({}), "leagueTier", -1);
    ShowOnly(bgList, isMine ? 2 : cellIndex % 2);
};

ACTION(GetClubLeagueRemainningTime, "Get Club League Remaining Time", int64_t targetTime,
       Out<int64_t> saveLeftTimestamp, Out<Text> saveLeftText) {
    // A negative target counts as 0. The difference is not cut off at 0: a target of 1000 at time
    // 1300 leaves -300, and both outputs are made from that number.
    const int64_t left = std::max<int64_t>(targetTime, 0) - TimeUtils::GetTimeStamp();
    saveLeftTimestamp = left;
    saveLeftText = GetLeagueTimeText(left);
};

// How the last week has ended for the player's club.
ACTION(GetClubLeagueResultInfoBB, "Get Club League Result Info BB", At<Board> leagueResultValue, Out<Text> clubTierText,
       Out<Text> message, Out<bool> isReward) {
    const Board result = leagueResultValue.Or({});
    if (!result) return;
    const LeagueResult end = LeagueResult::Of(result);
    // The three arrows test the same change against different values, so at most one is visible,
    // and an arrow left over from an earlier result is hidden.
    RootOf(self).Find("Icon Arrow Up").SetActive(end.change == TierChangeType::PROMOTE);
    RootOf(self).Find("Icon Arrow Remain").SetActive(end.change == TierChangeType::REMAIN);
    RootOf(self).Find("Icon Arrow Down").SetActive(end.change == TierChangeType::DEMOTE);
    isReward = end.pays;
    clubTierText = end.tier;
    message = end.message;
};

// The rewards of a unit, in four groups of places.
ACTION(UpdateClubRewardsPopup, "Update Club League Reward Info", At<Board> leagueInfoResponse) {
    // Without a record the popup stays as it is.
    if (const Board league = leagueInfoResponse.Or({})) ShowLeagueRewards(RootOf(self), league);
};

ACTION(UpdateClubAllTierInfo, "Update Club All Tier Info", Board clubLeagueTierResponseBB, Board clubTierInfoBB,
       Objects tierGroupList, Objects tierList) {
    ShowAllTiers(clubLeagueTierResponseBB, clubTierInfoBB, tierGroupList, tierList);
};

ACTION(GetClubTierGroup, "Get Club Tier Group of {1} as {0}", Out<int> saveAs, At<int> valueA) {
    // Without a tier saveAs keeps its former group.
    if (valueA) saveAs = ClubUtils::GetClubTierGroup(*valueA);
};

// Graphs still have it, but texts name a tier by their formats.
ACTION(GetClubTierName, "Get Club Tier Name", [[maybe_unused]] Text tierValue, [[maybe_unused]] bool isUpper,
       [[maybe_unused]] bool useTierColor, [[maybe_unused]] Out<Text> saveAs){};

ACTION(MakeClubTierIcon, "Make Club Tier Icon", At<int> clubTierValue, ObjectRef parent, Text parentName,
       Out<ObjectRef> saveAs) {
    // This comes before the tier is tested, so it also happens when no new icon follows.
    Discard(saveAs);
    if (clubTierValue) saveAs = MetaIconUtils::MakeClubTierIconObject(*clubTierValue, {parent, parentName});
};

ACTION(MakeClubTierIconSmall, "Make Club Tier Icon Small", At<int> clubTierValue, ObjectRef parent, Text parentName,
       Out<ObjectRef> saveAs) {
    // The order is the same as in MakeClubTierIcon, and only the function that makes the icon
    // differs.
    Discard(saveAs);
    if (clubTierValue) saveAs = MetaIconUtils::MakeClubTierIconSmallObject(*clubTierValue, {parent, parentName});
};

}

}
