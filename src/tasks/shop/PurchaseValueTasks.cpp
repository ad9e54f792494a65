/*
 * Turns one product into the numbers that a graph shows for it. The tasks that take a product
 * begin with OpenPackage, which writes the prices and gives the item, or throws before the later
 * outputs are touched. Amounts are then scaled for the player's tier and level, and an event's
 * multiplier comes on top of that. Multipliers are reckoned as integer numerators and turned into
 * doubles for display. The last two tasks read the state of the daily boost and the player's
 * progress through the tiers instead.
 */
#include <limits>
#include "state/PassiveEventManager.h"
#include "state/rules/NumberUtils.h"
#include "state/rules/TierUtils.h"
#include "state/shop/DailyBoost.h"
#include "tasks/MetaTask.h"
#include "tasks/shop/Package.h"
#include "wire/enums/Lobby.h"
#include "wire/enums/Shop.h"
#include "wire/messages/Common.h"

// The numbers that a shop's cell or a purchase's popup shows of one product.
namespace Korvane::MetaTasks::TaskActions {

using NumberUtils::GetMultiplierFromNumerator;
using NumberUtils::GetMultiplierNumeratorValue;

ACTION(GetPurchaseCoinBBFromProduct, "Get Purchase Coin Item BB", At<Board> valueA, Out<Board> coinItemBB,
       Out<float> itemPrice, Out<float> origItemPrice, Out<int> purchaseMultiplierPercent,
       Out<int64_t> purchaseMultipliedBaseCredit, Out<double> tierMultiplier, Out<int64_t> totalBaseCredit,
       Out<double> eventMultiplier, Out<int64_t> totalCredit, Out<int64_t> rewardPoint, Out<int> saveAsEventID) {
    const Board item = coinItemBB = OpenPackage(*valueA, ItemType::CREDIT, itemPrice, origItemPrice);
    const int64_t coins = totalBaseCredit =
        DescribeCoins(item, "coin", purchaseMultiplierPercent, purchaseMultipliedBaseCredit);
    // For display only. DescribeCoins has already worked the tier into `coins`, so multiplying by
    // this again would count it twice.
    tierMultiplier = TierUtils::GetTierMultiplier(TierUtils::GetMeTier());
    rewardPoint = item->GetValue<int64_t>("rp");
    // Looks up the event of the TIER_UP shop, whichever shop the product is from. It may be null,
    // and then saveAsEventID is -1.
    const EventRef event = PassiveEventManager::GetPassiveEvent(ShopType::TIER_UP);
    const int64_t numerator = PassiveEventManager::GetEventInfoMultiplierNumerator(event);
    saveAsEventID = event ? event->id : -1;
    eventMultiplier = GetMultiplierFromNumerator(numerator);
    // Uses the same numerator as eventMultiplier, so the multiplier shown and the total agree.
    totalCredit = GetMultiplierNumeratorValue(coins, numerator);
};

ACTION(GetPurchaseCoinPotofGoldBBFromProduct, "Get Purchase Coin Pot of gold Item BB", At<Board> valueA,
       Out<Board> coinItemBB, Out<float> itemPrice, Out<float> origItemPrice, Out<double> eventMultiplier,
       Out<double> tierMultiplier, Out<int64_t> totalBaseCredit, Out<int64_t> totalCredit, Out<int64_t> rewardPoint) {
    const Board item = coinItemBB = OpenPackage(*valueA, ItemType::CREDIT_POT_OF_GOLD, itemPrice, origItemPrice);
    // Here the event's multiplier is a field of the product itself; PassiveEventManager isn't
    // asked, and no event id is given out.
    const auto numerator = ReadValue<int64_t>(*valueA, "eventMultiplierNumerator");
    eventMultiplier = GetMultiplierFromNumerator(numerator);
    tierMultiplier = TierUtils::GetTierMultiplier(TierUtils::GetMeTier());
    // Scaled by tier and level with the level type "pog". The total below is this amount with the
    // event applied once.
    const int64_t coins = totalBaseCredit = ScaleForPlayer(item->GetValue<int64_t>("baseCredit"), "pog");
    totalCredit = GetMultiplierNumeratorValue(coins, numerator);
    rewardPoint = item->GetValue<int64_t>("rp");
};

// An event multiplies all segments of the wheel, or raises those below it.
ACTION(GetPurchaseCoinBoosterBB, "Get Purchase Booster Item BB", At<Board> valueA, ItemType boosterItemType,
       EventInfoType evnetInfoType, EventInfoType allEventInfoType, EventInfoType minEventInfoType, int64_t prevEarn,
       Out<Board> boosterItemBB, Out<float> itemPrice, Out<float> origItemPrice,
       Out<List<int64_t>> wheelMultiplierNumeratorList, Out<List<int64_t>> eventWheelMultiplierNumeratorList,
       Out<List<double>> wheelViewMultiplierList, Out<List<double>> eventWheelViewMultiplierList,
       Out<double> initMultiplier, Out<int64_t> initGoods, Out<int64_t> rewardPoint) {
    const Board item = boosterItemBB = OpenPackage(*valueA, boosterItemType, itemPrice, origItemPrice);
    // The graph chooses the mode by which type it passes: one equal to allEventInfoType asks for
    // the event on all segments, any other value for the minimum event.
    const bool asksForAll = evnetInfoType == allEventInfoType;
    const EventRef event = PassiveEventManager::GetActiveEventInfo(asksForAll ? allEventInfoType : minEventInfoType);
    // If the event for all segments is asked for but isn't active, this is false, and the segments
    // take the branch with std::max.
    const bool multipliesAll = asksForAll && event;
    const int64_t byEvent = PassiveEventManager::GetEventInfoMultiplierNumerator(event);

    auto plain = List<int64_t>::Empty(), raised = List<int64_t>::Empty();
    auto plainViews = List<double>::Empty(), raisedViews = List<double>::Empty();
    // Each segment is reckoned twice, as a numerator and as a multiplier for display, by the same
    // rule. With segments of 2 and 5 and an event of 3, an event for all gives 6 and 15, and a
    // minimum event gives 3 and 5.
    for (Blackboard* const segment : item->GetValue<BlackboardList>("setting")) {
        const auto numerator = ReadValue<int64_t>(segment, "multiplierNumerator");
        const double view = GetMultiplierFromNumerator(numerator), eventView = GetMultiplierFromNumerator(byEvent);
        plain.push_back(numerator);
        plainViews.push_back(view);
        raised.push_back(multipliesAll ? GetMultiplierNumeratorValue(numerator, byEvent)
                                       : std::max(numerator, byEvent));
        raisedViews.push_back(multipliesAll ? eventView * view : std::max(view, eventView));
    }
    // Written only after the loop, so the four lists change together and have the same length and
    // order.
    wheelMultiplierNumeratorList = plain;
    wheelViewMultiplierList = plainViews;
    eventWheelMultiplierNumeratorList = raised;
    eventWheelViewMultiplierList = raisedViews;
    // The first segment, with the event applied, is where the wheel's display starts: if it is 3,
    // a prevEarn of 10,000 gives initGoods of 30,000. Without segments both outputs keep their
    // earlier values.
    if (!raised.empty()) {
        initMultiplier = raisedViews[0];
        initGoods = GetMultiplierNumeratorValue(prevEarn, raised[0]);
    }
    rewardPoint = item->GetValue<int64_t>("rp");
};

ACTION(GetPurchaseCoinWheelBB, "Get Purchase Coin Wheel Item BB", At<Board> valueA, Out<Board> coinWheelItemBB,
       Out<float> itemPrice, Out<float> origItemPrice, Out<List<int64_t>> wheelCoinList, Out<int64_t> minCoins,
       Out<int64_t> maxCoins, Out<int64_t> rewardPoint) {
    const Board item = coinWheelItemBB = OpenPackage(*valueA, ItemType::CREDIT_WHEEL, itemPrice, origItemPrice);
    auto coins = List<int64_t>::Empty();
    for (Blackboard* const segment : item->GetValue<BlackboardList>("setting"))
        coins.push_back(ScaleForPlayer(ReadValue<int64_t>(segment, "credit"), "coin"));
    wheelCoinList = coins;
    // std::min_element gives the end of an empty list, which must not be dereferenced. A wheel
    // without segments therefore tells the largest int64_t as its minimum and 0 as its maximum, a
    // minimum above the maximum.
    minCoins = coins.empty() ? std::numeric_limits<int64_t>::max() : *std::min_element(coins.begin(), coins.end());
    maxCoins = coins.empty() ? 0 : *std::max_element(coins.begin(), coins.end());
    rewardPoint = item->GetValue<int64_t>("rp");
};

// The coins and gems are those of one day.
ACTION(GetPurchaseDailyBoostBBFromProduct, "Get DailyBoost Item BB", At<Board> valueA, Out<Board> infoBB,
       Out<float> savePrice, Out<float> origPrice, Out<int64_t> saveTotalCoins, Out<int64_t> saveTotalGem,
       Out<int64_t> saveRP, Out<int> saveTotalDayCount) {
    const Board item = infoBB = OpenPackage(*valueA, ItemType::DAILY_BOOST, savePrice, origPrice);
    // Coins are scaled by tier and level, but gems by tier alone. For the whole boost a graph has
    // to multiply both by saveTotalDayCount itself.
    saveTotalCoins = ScaleForPlayer(item->GetValue<int64_t>("baseCreditPerDay"), "dailyBoost");
    saveTotalGem = TierUtils::GetTierFractionCoin(item->GetValue<int64_t>("baseGemPerDay"), TierUtils::GetMeTier());
    saveRP = item->GetValue<int64_t>("rp");
    saveTotalDayCount = item->GetValue<int>("totalDayCount");
};

ACTION(GetPurchaseDailySpinBB, "Set Daily Spin Item BB", At<Board> valueA, ItemType purchaseItemType, Out<Board> infoBB,
       Out<int> spinCount, Out<int64_t> earnRP, Out<float> itemPrice, Out<float> origItemPrice) {
    // Nothing is scaled for the player here: points and spins go out as the item states them.
    const Board item = infoBB = OpenPackage(*valueA, purchaseItemType, itemPrice, origItemPrice);
    earnRP = item->GetValue<int64_t>("rp");
    spinCount = item->GetValue<int>("spinCount");
};

ACTION(SetActivatedDailyBoostBB, "Set Activated DailyBoost BB", Text valueA, Out<int> leftCollectCount,
       Out<bool> isCollectable, Out<int64_t> coins, Out<Board> dailyBoostInfo) {
    // Has to come first, since the board read below is part of the state that this brings up to
    // date.
    UpdateDailyBoostState();
    const Board boost = BlackboardUtils::FindVariable<Board>(self.board, valueA).Or(nullptr);
    leftCollectCount = ReadValue<int>(boost, "leftCollectDayCount");
    isCollectable = ReadValue<bool>(boost, "isCollectable");
    // A terminated boost is hidden from the graph as null, though the count, the flag and the
    // coins are still read from it.
    dailyBoostInfo = ReadValue<bool>(boost, "isTerminated") ? nullptr : boost;
    // Without a boost, coins keeps its earlier value, so the graph should look at dailyBoostInfo
    // first.
    if (boost) coins = ScaleForPlayer(boost->GetValue<int64_t>("credit"), "dailyBoost");
};

ACTION(SetPurchaseTierProgress, "Set Purchase Tier Progress", Board userSyncInfoBB, Board useItemBB,
       Out<int64_t> prevAccRP, Out<int> prevTier, Out<int64_t> currentAccRP, Out<int> currentTier, Out<int> nextTier,
       Out<int64_t> nextNeedRP, Out<bool> isMaxTier, Out<Text> gainText, Out<Text> progressText,
       Out<float> progressDelta) {
    // Without either board no output is written at all.
    if (!userSyncInfoBB || !useItemBB) return;
    // The values before the purchase come from the player's state, those after it from
    // userSyncInfoBB. This must therefore run before the answer is applied to the state, or both
    // would be the same and no progress would show.
    prevAccRP = StateValue<int64_t>{"/me/accRp"}();
    prevTier = TierUtils::GetMeTier();
    const auto earned = useItemBB->GetValue<int64_t>("earnRp");
    gainText = earned > 0 ? GetGlobalText("POPUP_TIER_PROGRESS_GAINED_TEXT_RP", {earned}) : "";
    const int64_t points = currentAccRP = userSyncInfoBB->GetValue<int64_t>("accRp");
    // Reckoned from the new points, because the tier in the state is still the old one.
    const int tier = currentTier = TierUtils::GetTier(points);
    const bool isMax = isMaxTier = TierUtils::IsMaxTier(tier);
    nextTier = isMax ? tier : tier + 1;
    // At the highest tier nothing more is needed: nextTier stays the current one, this is 0, the
    // text is empty and the bar is full.
    const int64_t needed = nextNeedRP = isMax ? 0 : TierUtils::GetTotalRP(tier + 1);
    progressText = isMax ? "" : GetGlobalText("POPUP_TIER_PROGRESS_BAR_TEXT", {points, needed});
    // The bar counts from zero points, not from the start of the current tier: 300 points of 1000
    // needed give 0.3. The check for zero keeps the highest tier from dividing by it, and the
    // doubles keep the fraction that whole numbers would drop.
    progressDelta = needed <= 0 ? 1 : static_cast<float>(static_cast<double>(points) / static_cast<double>(needed));
};

}
