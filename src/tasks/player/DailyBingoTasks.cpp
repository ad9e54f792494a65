/*
 * Fills the daily bingo board: its colours, its cells, the row of reward days and the description
 * of a reward. GetDailyBingoBB supplies the colour codes and the claimed flag that the cell tasks
 * take as inputs. Days count from 0 inside and from 1 in the texts, and the claimed flag moves the
 * border between past and coming days by one.
 */
#include "state/rewards/Rewards.h"
#include "state/rules/LevelUtils.h"
#include "state/rules/NumberUtils.h"
#include "state/rules/TierUtils.h"
#include "tasks/MetaTask.h"
#include "tasks/ViewTask.h"
#include "views/icons/MetaIconUtils.h"
#include "wire/enums/Reward.h"

// A board of which each day's login stamps a cell. Its texts take their colour as their first argument.
namespace Korvane::MetaTasks {

namespace {

// Cells count from 0, so this is the 25th.
constexpr int FINAL_BINGO_CELL = 24;

// Whether the day of that cell is over, or stamped.
bool IsBingoDayPast(int day, int today, bool isClaimed) { return day < today + isClaimed; }

struct BingoPrize {
    const char* icon = nullptr;  // none for the thumbnail of its game
    Text text;
};

// Maps a reward to an icon name and a finished text, or to nothing for a type not listed here. A
// new reward type needs a case, or its cell stays without text and icon.
std::optional<BingoPrize> DescribeBingoPrize(Blackboard& reward, const Text& color, int tier) {
    const auto count = [&](const char* key) { return reward.GetValue<int>(key); };
    const auto amount = [&](const char* key) { return reward.GetValue<int64_t>(key); };
    // Puts the colour in front of the other arguments, so the text's own numbers start at the
    // second place.
    const auto prize = [&](const char* icon, const char* key, auto... arguments) {
        return BingoPrize{icon, GetGlobalText(key, {color, arguments...})};
    };
    switch (reward.GetValue<RewardType>("type")) {
    case RewardType::CREDIT:
    case RewardType::CREDIT_WITH_MULTIPLIER:
        return prize("Icon Coin", "DAILY_BINGO_REWARD_COIN_TEXT", GetRewardCoin(&reward, true));
    case RewardType::RP: return prize("Icon Vip Point", "DAILY_BINGO_REWARD_RP_TEXT", amount("rp"));
    case RewardType::GEM: return prize("Icon Gem", "DAILY_BINGO_REWARD_GEM_TEXT", amount("gem"));
    case RewardType::DAILY_BONUS_WHEEL_SPIN:
        return prize("Icon Wheel", "DAILY_BINGO_REWARD_DAILY_WHEEL_TEXT", count("spinCount"));
    case RewardType::TIER_UPGRADE: return prize("Icon Tier", "DAILY_BINGO_REWARD_TIER_UP_TEXT", count("targetTier"));
    case RewardType::DAILY_BOOST:
        // The daily base is scaled by tier first, and that result is then scaled by level.
        return prize("Icon Daily Boost", "DAILY_BINGO_REWARD_DAILY_BOOST_TEXT",
                     LevelUtils::GetLevelMultiplierDailyBoostCoinNumeratorValue(
                         TierUtils::GetTierFractionCoin(amount("baseCreditPerDay"), tier), &reward, "dailyBoost"),
                     count("totalDayCount"));
    case RewardType::EXP_MULTIPLY:
    case RewardType::EXP_MULTIPLY_EXTENDABLE:
        return prize("Icon Exp Boost", "DAILY_BINGO_REWARD_EXP_BOOST_TEXT",
                     NumberUtils::GetMultiplierFromNumerator(amount("multiplierNumerator")));
    case RewardType::GAME_SPIN:
        return prize(nullptr, "DAILY_BINGO_REWARD_GAME_SPIN_TEXT", count("spinCount"), amount("bet"));
    case RewardType::GAME_DEAL:
        return prize(nullptr, "DAILY_BINGO_REWARD_GAME_DEAL_TEXT", count("count"), amount("betPerHand"),
                     count("handCount"));
    case RewardType::GAME_PLAY:
        // Shares the text for spins, so the bet of one play must be worked out here: 100 per
        // ticket with 4 tickets shows 400.
        return prize(nullptr, "DAILY_BINGO_REWARD_GAME_SPIN_TEXT", count("count"),
                     amount("betPerTicket") * count("ticketCount"));
    default: return {};
    }
}

}

CONDITION(CheckDailyBIngoReward, "Check Daily Bingo Reward") {
    // Rewards still in the list are unclaimed; GetDailyBingoBB reads an emptied list as claimed.
    return !StateValue<BlackboardList>{"/dailyBingoInfo/rewardList"}().empty();
};

ACTION(GetDailyBingoBB, "Get Daily Bingo BB", Out<Text> todayColorCode, Out<Text> textColorCode,
       Out<Text> textHighlightColorCode, Out<Text> overlayColorCode, Out<Text> badgeTextColorCode,
       Out<Text> lineColorCode, Out<Text> descTextColorCode, Out<Text> leftDayColorCode, Out<Text> totalWinColorCode,
       Out<Text> rewardTextColorCode, Out<bool> isClaimed) {
    const auto rewards = BlackboardUtils::FindVariable<BlackboardList>("/dailyBingoInfo/rewardList");
    // A list that does not exist counts as not claimed; only one that exists and is empty means
    // claimed. This is written before the colour check, so it is valid even without colours.
    isClaimed = rewards && rewards->empty();
    const Board colors = StateValue<Board>{"/dailyBingoInfo/board/colorSetting"}();
    // Without a colour setting the colour outputs keep their earlier values.
    if (!colors) return;
    todayColorCode = colors->GetValue<Text>("todayTextColor");
    textColorCode = colors->GetValue<Text>("cellTextColor");
    textHighlightColorCode = colors->GetValue<Text>("cellHighlightTextColor");
    overlayColorCode = colors->GetValue<Text>("cellOverlayColor");
    badgeTextColorCode = colors->GetValue<Text>("stampTextColor");
    lineColorCode = colors->GetValue<Text>("highlightStrokeColor");
    descTextColorCode = colors->GetValue<Text>("descriptionTextColor");
    leftDayColorCode = colors->GetValue<Text>("daysLeftTextColor");
    totalWinColorCode = colors->GetValue<Text>("totalWinTextColor");
    rewardTextColorCode = colors->GetValue<Text>("rewardTextColor");
};

ACTION(GetDailyBingoCellBB, "Get Daily Bingo Cell BB({0})", Board cellInfoBB, int cellIndex, int currentDay,
       int dayOffSet, [[maybe_unused]] int tier, Text todayTextColorCode, Text textColorCode,
       Text textHightlightColorCode, Text badgeTextColorCode, bool isClaimed, Out<Text> saveText,
       Out<Text> saveBadgeText, Out<bool> saveIsBadge, Out<bool> saveIsHightLight, Out<bool> saveIsToday) {
    // After the claim no cell is today's, and the stamp takes over through IsBingoDayPast.
    const bool isToday = saveIsToday = !isClaimed && cellIndex == currentDay;
    const bool isLit = saveIsHightLight = cellInfoBB->GetValue<bool>("highlight"),
               isFree = cellInfoBB->GetValue<bool>("free");
    // Today's colour wins over the highlight, and the highlight over the plain colour.
    const Text& color = isToday ? todayTextColorCode : isLit ? textHightlightColorCode : textColorCode;
    // Free cells are stamped from the start, whatever the day.
    saveIsBadge = isFree || IsBingoDayPast(cellIndex, currentDay, isClaimed);
    // The offset is taken off before the shift to counting from 1: cell 7 with an offset of 2
    // shows day 6.
    saveBadgeText = isFree ? GetGlobalText("DAILY_BINGO_FREE_TEXT", {badgeTextColorCode})
                           : GetGlobalText("DAILY_BINGO_DAY_TEXT", {badgeTextColorCode, cellIndex - dayOffSet + 1});
    // Free is tested first, so a free cell shows a dash even in the final place.
    saveText = isFree ? "-"
               : cellIndex == FINAL_BINGO_CELL
                   ? GetGlobalText("DAILY_BINGO_FINAL_TEXT", {color})
                   : GetGlobalText("DAILY_BINGO_CELL_TEXT", {color, int64_t{cellInfoBB->GetValue<int>("credit")}});
};

// Free cells are no days of a login.
ACTION(GetDailyBingoRewardCellBB, "Get Daily Bingo Reward Cell BB", int cellDay, int currentDay, Text textColorCode,
       List<int> freeDayList, bool isClaimed, Out<Text> saveText, Out<bool> saveIsBadge, Out<bool> saveIsToday) {
    // Counts the free days before this one to number login days only. Day 10 with free days 3 and
    // 12 has one before it and shows 10 - 1 + 1 = 10.
    const auto free = static_cast<int>(std::ranges::count_if(freeDayList, [&](int day) { return day < cellDay; }));
    saveText = GetGlobalText("DAILY_BINGO_REWARD_DAY_TEXT", {textColorCode, cellDay - free + 1});
    saveIsBadge = IsBingoDayPast(cellDay, currentDay, isClaimed);
    // Here the mark moves on after the claim: with today at 5 and claimed, day 6 is marked. The
    // board's cells drop the mark instead.
    saveIsToday = cellDay == currentDay + isClaimed;
};

ACTION(GetDailyBingoRewardInfoBB, "Get Daily Bingo Reward Info BB", Board rewardInfoBB, Text textColorCode, int tier,
       Out<Text> saveAsText, Out<ObjectRef> saveAsIconObject, Out<ObjectRef> saveAsThumbnailObject) {
    // The last reward's visuals go first, so that a reused view does not show two. The icon
    // belongs to the view and is only hidden, while the thumbnail was made for the reward and is
    // discarded.
    if (const ObjectRef before = saveAsIconObject.Get()) before->SetActive(false);
    saveAsIconObject = nullptr;
    Discard(saveAsThumbnailObject);
    const auto prize = DescribeBingoPrize(*rewardInfoBB, textColorCode, tier);
    saveAsText = prize ? prize->text : "";
    if (!prize) return;
    // Its own, so that several rewards can show at once.
    SceneObject* const area = RootOf(self).FindDeep("Icon Area").GetObject();
    // Game rewards have no icon of their own, so a thumbnail is made from the game id in the same
    // area.
    if (!prize->icon) {
        saveAsThumbnailObject = MetaIconUtils::MakeSlotThumbnailIconObject(rewardInfoBB->GetValue<int>("gameId"), area);
        return;
    }
    const ObjectRef icon = saveAsIconObject = Ref(area)->Find(prize->icon);
    // The tier group is put on the icon's own board before the icon is switched on, so it is there
    // when the icon shows.
    if (rewardInfoBB->GetValue<RewardType>("type") == RewardType::TIER_UPGRADE)
        BlackboardUtils::SetOrCreateValue(Blackboard::Of(*icon), "tierGroup",
                                          TierUtils::GetTierGroup(rewardInfoBB->GetValue<int>("targetTier")));
    icon->SetActive(true);
};

}
