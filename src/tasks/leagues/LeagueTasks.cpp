// What the views of the clubs' league show of the server's answers. Each succeeds, also where its record is missing.

#include "core/text/PlayerText.h"
#include "engine/motion/animator/Animator.h"
#include "state/PlayerRecord.h"
#include "state/rules/ClubUtils.h"
#include "state/rules/NumberUtils.h"
#include "state/rules/TimeUtils.h"
#include "state/social/League.h"
#include "tasks/ViewTask.h"
#include "views/icons/MetaIconUtils.h"
#include "wire/messages/Club.h"

namespace Korvane::MetaTasks {

namespace {

using Objects = List<ObjectRef>;

void ShowOnly(const Objects& objects, int index) {
    for (int i = 0; i < std::ssize(objects); ++i) objects[i]->SetActive(i == index);
}

int64_t AsClubReward(int64_t coins) {
    return NumberUtils::GetMultiplierNumeratorValue(coins, ClubUtils::GetClubRewardMultiplierNumerator());
}

int64_t GetRewardOfPlace(Blackboard* league, int place) {
    return AsClubReward(ItemAt(ReadValue<List<int64_t>>(league, "rewardCreditList"), place));
}

Text GetTierSprite(int tier) { return GetGlobalText("TEXT_CLUB_TIER_SPRITE", {tier}); }

// Where the player's club stands, and what that would bring.
ACTION(GetClubLeagueInfoBB, "Get Club League Info BB", At<Board> leagueInfoResponse, Out<Text> saveMyClubRankText,
       Out<Text> saveRewardCoinText, Out<Text> saveResultTierText, ObjectRef promoteObject, ObjectRef demoteObject,
       ObjectRef remainObject) {
    const Objects outcomes{promoteObject, remainObject, demoteObject};
    saveMyClubRankText = "-";
    saveRewardCoinText = "0";
    saveResultTierText = "";
    ShowOnly(outcomes, -1);

    const Board league = leagueInfoResponse.Or({});
    const auto clubs = ReadValue<BlackboardList>(league, "clubList");
    Blackboard* const mine = FindElement(clubs, "id", GetMyClubId());
    if (!mine || ReadValue<List<int64_t>>(league, "rewardCreditList").empty()) return;
    const int place = clubs.IndexOf(mine);
    const LeagueUnit unit = LeagueUnit::Of(league);
    saveMyClubRankText = GetGlobalText("CLUB_LEAGUE_CURRENT_RANK_TEXT", {place + 1});
    saveRewardCoinText = GetGlobalText("CLUB_LEAGUE_REWARD_COIN_TEXT", {GetRewardOfPlace(league, place)});
    saveResultTierText = GetTierSprite(unit.GetNextTier(place));
    ShowOnly(outcomes, static_cast<int>(unit.GetZone(place)));
};

ACTION(GetClubLeagueCellInfoBB, "Get Club League Cell Info BB", At<Board> valueA, int cellIndex, int indexPromote,
       int indexDemote, int maxOpenedTier, Objects bgList, Objects memberIconList, Objects rankStateList,
       Out<int64_t> clubID, Out<Text> rankText, Out<Text> clubNameText, Out<Text> clubMessageText,
       Out<Text> clubMemberCountText, Out<Text> clubLeaguePointText, Out<bool> isPrivateClub, Out<bool> isRequiredLevel,
       Out<int> requiredLevel) {
    const Board club = valueA.Or({});
    if (!club) return;
    for (const char* const name : {"Requirement", "Club Member Area"})
        RootOf(self).Find(name).SetActive(!ReadValue<bool>(self.board, "isFromLeaguePopup"));

    const bool isMine = (clubID = ReadValue<int64_t>(club, "id")) == GetMyClubId();
    const auto marked = [isMine](std::string_view key, std::initializer_list<Value> arguments) {
        const Text text = GetGlobalText(key, arguments);
        return isMine ? GetGlobalText("CLUB_LEAGUE_CELL_MY_CLUB_FORMAT", {text}) : text;
    };
    const int mostMembers = ClubUtils::GetClubMaxMemberCount(ReadValue<int>(club, "level"));
    rankText = GetGlobalText("CLUB_LEAGUE_CELL_RANK_TEXT", {cellIndex + 1});
    clubNameText = marked("CLUB_CELL_NAME", {AsLetters(ReadValue<Text>(club, "name"))});
    clubMessageText = marked("CLUB_CELL_DESCRIPTION", {AsLetters(ReadValue<Text>(club, "motd"))});
    clubMemberCountText = marked("CLUB_CELL_MEMBER_COUNT", {ReadValue<int>(club, "members"), mostMembers});
    clubLeaguePointText = marked("CLUB_LEAGUE_CELL_POINT_TEXT", {ReadValue<int64_t>(club, "leaguePoint")});
    isPrivateClub = ReadValue<ClubJoinType>(club, "joinType") == ClubJoinType::PRIVATE;
    isRequiredLevel = (requiredLevel = ReadValue<int>(club, "minPlayerLevel")) > 1;

    const LeagueUnit unit{ReadValue<int>(club, "leagueTier"), indexPromote, indexDemote, maxOpenedTier};
    ShowOnly(bgList, isMine);
    ShowOnly(memberIconList, isMine);
    ShowOnly(rankStateList, static_cast<int>(unit.GetZone(cellIndex)));
};

// Its marks are those for going up, going down and staying.
ACTION(GetClubLeagueRewardCellInfoBB, "Get Club League Reward Cell Info BB", int64_t rewardCoin, int cellIndex,
       int myClubRank, int indexPromote, int indexDemote, int leagueTier, int maxOpenedTier, Objects bgList,
       Objects rankStateList, Out<Text> saveAsRankText, Out<Text> saveAsClubTierText, Out<Text> saveAsRewardText) {
    const int next = LeagueUnit{leagueTier, indexPromote, indexDemote, maxOpenedTier}.GetNextTier(cellIndex);
    ShowOnly(bgList, myClubRank == cellIndex ? 2 : cellIndex % 2);
    ShowOnly(rankStateList, next > leagueTier ? 0 : next < leagueTier ? 1 : 2);
    saveAsClubTierText = next == leagueTier ? "" : GetGlobalText("TEXT_CLUB_TIER_NAME", {next});
    saveAsRankText = GetGlobalText("POPUP_LEAGUE_REWARD_CELL_RANK_TEXT", {cellIndex + 1});
    saveAsRewardText = GetGlobalText("POPUP_LEAGUE_REWARD_CELL_REWARD_TEXT", {rewardCoin});
};

ACTION(GetClubAllTierCellInfoBB, "Get Club All Tier Cell Info BB", At<Board> tierInfoValue,
       At<Board> myClubTierInfoValue, int cellIndex, Objects bgList) {
    const Board tier = tierInfoValue.Or({});
    if (!tier) return;
    const bool isMine =
        ReadValue<int>(tier, "leagueTier") == ReadValue<int>(myClubTierInfoValue.Or({}), "leagueTier", -1);
    ShowOnly(bgList, isMine ? 2 : cellIndex % 2);
};

ACTION(GetClubLeagueRemainningTime, "Get Club League Remaining Time", int64_t targetTime,
       Out<int64_t> saveLeftTimestamp, Out<Text> saveLeftText) {
    const int64_t left = std::max<int64_t>(targetTime, 0) - TimeUtils::GetTimeStamp();
    const auto [days, hours, minutes, seconds] = TimeUtils::TimestampMSToDHMS(left);
    saveLeftTimestamp = left;
    if (left < 1) saveLeftText = GetGlobalText("CLUB_LEAGUE_BREAK_TIME_TEXT");
    else if (days < 1) saveLeftText = GetGlobalText("CLUB_LEAGUE_LEFT_TIME_HOUR_TEXT", {hours, minutes, seconds});
    else saveLeftText = GetGlobalText("CLUB_LEAGUE_LEFT_TIME_DAY_TEXT", {days, hours, minutes});
};

// How the last week has ended for the player's club.
ACTION(GetClubLeagueResultInfoBB, "Get Club League Result Info BB", At<Board> leagueResultValue, Out<Text> clubTierText,
       Out<Text> message, Out<bool> isReward) {
    const Board result = leagueResultValue.Or({});
    if (!result) return;
    const auto change = ReadValue<TierChangeType>(result, "tierChange");
    RootOf(self).Find("Icon Arrow Up").SetActive(change == TierChangeType::PROMOTE);
    RootOf(self).Find("Icon Arrow Remain").SetActive(change == TierChangeType::REMAIN);
    RootOf(self).Find("Icon Arrow Down").SetActive(change == TierChangeType::DEMOTE);

    const auto coins = ReadValue<int64_t>(result, "rewardCredit");
    const bool pays = coins > 0 && TimeUtils::GetTimeStamp() < ReadValue<int64_t>(result, "rewardExpireTimestamp");
    const int tier = ReadValue<int>(result, "leagueTier");
    const Text key =
        fmt::format("POPUP_LEAGUE_RESULT_{}{}_TEXT", change == TierChangeType::REMAIN ? "REMAIN" : "CHANGED",
                    pays ? "" : "_WITH_OUT_REWARD");
    isReward = pays;
    clubTierText = GetGlobalText("POPUP_LEAGUE_CLUB_TIER_TEXT", {tier});
    message = GetGlobalText(key, {ReadValue<int>(result, "rank") + 1, tier, AsClubReward(coins)});
};

// The rewards of a unit, in four groups of places.
ACTION(UpdateClubRewardsPopup, "Update Club League Reward Info", At<Board> leagueInfoResponse) {
    const Board league = leagueInfoResponse.Or({});
    if (!league) return;
    const LeagueUnit unit = LeagueUnit::Of(league);
    const int up = unit.tier + unit.CanPromote(), down = unit.tier - unit.CanDemote();
    const int lastRewarded = static_cast<int>(ReadValue<List<int64_t>>(league, "rewardCreditList").size()) - 1;
    const struct {
        int lastRank, tier, rewardedAs;
    } groups[] = {{unit.indexPromote + 1, up, 0},
                  {ReadValue<int>(league, "indexRewardChange"), unit.tier, unit.indexPromote + 1},
                  {unit.indexDemote, unit.tier, unit.indexDemote - 1},
                  {ReadValue<int>(league, "unitMaxNum"), down, lastRewarded}};

    const Element root = RootOf(self);
    for (int number = 0, firstRank = 1; const auto& [lastRank, tier, rewardedAs] : groups) {
        const Element row = root.Find(fmt::format("Reward Group {:02}", ++number));
        row.Find("Text Rank Cell 01").SetNumber(std::exchange(firstRank, lastRank + 1));
        row.Find("Text Rank Cell 02").SetNumber(lastRank);
        row.Find("Text Club Tier").SetText(GetTierSprite(tier));
        row.Find("Text Reward").SetGlobalText("SIMPLE_COIN", GetRewardOfPlace(league, rewardedAs));
        row.Find("Rank Cell Promote").SetActive(tier > unit.tier);
        row.Find("Rank Cell Remain").SetActive(tier == unit.tier);
        row.Find("Rank Cell Demote").SetActive(tier < unit.tier);
    }
    root.Find("Title Area/Text Club Tier Title").SetText(GetTierSprite(unit.tier));
    root.Find("Text Description").SetGlobalText("POPUP_LEAGUE_REWARD_DESC_TEXT", unit.indexPromote + 1);
};

ACTION(UpdateClubAllTierInfo, "Update Club All Tier Info", Board clubLeagueTierResponseBB, Board clubTierInfoBB,
       Objects tierGroupList, Objects tierList) {
    const int mine = ReadValue<int>(clubTierInfoBB, "leagueTier");
    const int opened = ReadValue<int>(clubLeagueTierResponseBB, "maxOpenedLeagueTier");
    for (int group = 0; group < std::ssize(tierGroupList); ++group) {
        auto* const animator = tierGroupList[group]->Get<Animator>();
        if (!animator) continue;
        animator->SetBool("IsLock", ClubUtils::GetClubTierGroup(opened) < group);
        animator->SetBool("IsHighlight", ClubUtils::GetClubTierGroup(mine) == group);
    }
    const auto statuses = ReadValue<BlackboardList>(clubLeagueTierResponseBB, "tierList");
    for (int tier = 0; tier < std::ssize(tierList); ++tier) {
        tierList[tier]->SetActive(opened >= tier);
        auto* const animator = tierList[tier]->Get<Animator>();
        if (!animator || opened < tier || tier >= std::ssize(statuses)) continue;
        animator->SetBool("IsHighlight", tier == mine);
        const int64_t prize = AsClubReward(ReadValue<int64_t>(statuses[tier], "firstPlaceReward"));
        Element::Of(tierList[tier]).Find("Text Prize").SetGlobalText("POPUP_ALL_TIERS_PRIZE_TEXT", prize);
    }
};

ACTION(GetClubTierGroup, "Get Club Tier Group of {1} as {0}", Out<int> saveAs, At<int> valueA) {
    if (valueA) saveAs = ClubUtils::GetClubTierGroup(*valueA);
};

// Graphs still have it, but texts name a tier by their formats.
ACTION(GetClubTierName, "Get Club Tier Name", [[maybe_unused]] Text tierValue, [[maybe_unused]] bool isUpper,
       [[maybe_unused]] bool useTierColor, [[maybe_unused]] Out<Text> saveAs){};

ACTION(MakeClubTierIcon, "Make Club Tier Icon", At<int> clubTierValue, ObjectRef parent, Text parentName,
       Out<ObjectRef> saveAs) {
    Discard(saveAs);
    if (clubTierValue) saveAs = MetaIconUtils::MakeClubTierIconObject(*clubTierValue, {parent, parentName});
};

ACTION(MakeClubTierIconSmall, "Make Club Tier Icon Small", At<int> clubTierValue, ObjectRef parent, Text parentName,
       Out<ObjectRef> saveAs) {
    Discard(saveAs);
    if (clubTierValue) saveAs = MetaIconUtils::MakeClubTierIconSmallObject(*clubTierValue, {parent, parentName});
};

}

}
