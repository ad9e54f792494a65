/*
 * Fills the wheel and the shop of the VIP deals and lets a light pick out the free one.
 * InitVipDealSelect has to run before VipDealSelectFreeDirecting: it numbers the cells by which
 * the light orders its way, and gives the list and the index of the free deal that the light
 * needs. GetVipDealProductInfoBB works out the prices, multipliers and coins of a single deal, and
 * UpdateVipShopItem writes such numbers into one cell of the shop.
 */
#include "engine/motion/animator/Animator.h"
#include "shop/vip/VipDealSelect.h"
#include "state/rules/NumberUtils.h"
#include "state/rules/TierUtils.h"
#include "state/rules/TimeUtils.h"
#include "state/shop/VipDeal.h"
#include "tasks/MetaTask.h"
#include "tasks/ViewTask.h"
#include "tasks/shop/Package.h"
#include "wire/enums/Shop.h"

// Packages of coins that a wheel multiplies, one of which may be free.
namespace Korvane::MetaTasks {

namespace {

constexpr int VIP_DEAL_CELL_COUNT = 6;
// At 30 degrees each, twelve segments make a full turn; this is independent of the number of
// cells.
constexpr float VIP_WHEEL_SEGMENT = 30;  // degrees

}

ACTION(GetVipDealProductInfoBB, "Get Vip Deal Product Info BB", Board vipDealInfoBB, Text levelMultiplierType,
       Out<Board> saveAsProductBB, Out<float> itemPrice, Out<float> origItemPrice, Out<double> eventMultiplier,
       Out<double> multiplier, Out<bool> isFree, Out<bool> isSoldOut, Out<Text> vipDealUUID, Out<bool> isMaxBadge,
       Out<int> purchaseMultiplierPercent, Out<int64_t> purchaseMultipliedBaseCredit, Out<double> tierMultiplier,
       Out<int64_t> totalBaseCredit, Out<int64_t> totalCredit, Out<int64_t> rewardPoint, Out<int> coinLevel) {
    using namespace NumberUtils;
    const Board product = saveAsProductBB = vipDealInfoBB->GetValue<Board>("product");
    const Board item = OpenPackage(product, ItemType::CREDIT, itemPrice, origItemPrice);
    const auto byEvent = product->GetValue<int64_t>("eventMultiplierNumerator");
    const auto byWheel = vipDealInfoBB->GetValue<int64_t>("multiplierNumerator");
    eventMultiplier = GetMultiplierFromNumerator(byEvent);
    // The badge looks at the wheel's multiplier alone: a wheel of 5 with an event of 2 gets none,
    // although the coins grow tenfold.
    isMaxBadge = (multiplier = GetMultiplierFromNumerator(byWheel)) >= 10;
    isFree = vipDealInfoBB->GetValue<bool>("isFree");
    isSoldOut = vipDealInfoBB->GetValue<bool>("isSoldOut");
    vipDealUUID = vipDealInfoBB->GetValue<Text>("dealUuid");
    tierMultiplier = TierUtils::GetTierMultiplier(TierUtils::GetMeTier());
    const int64_t base = totalBaseCredit =
        DescribeCoins(item, levelMultiplierType.empty() ? "vipDeal" : levelMultiplierType, purchaseMultiplierPercent,
                      purchaseMultipliedBaseCredit);
    // The event applies to the base and the wheel to the result of that: with multipliers of 2 and
    // 5, a base of 1,000 becomes 2,000 and then 10,000. The numerators are used here, not the
    // converted multipliers above.
    const int64_t total = totalCredit =
        GetMultiplierNumeratorValue(GetMultiplierNumeratorValue(base, byEvent), byWheel);
    rewardPoint = item->GetValue<int64_t>("rp");
    // The grade follows the total after both multipliers, so the same package can show a higher
    // one with a better wheel result.
    coinLevel = VipDealV2::Utils::GetCoinGrade(total);
};

ACTION(InitVipDealSelect, "Init Vip Deal UI ( Wheels, DealInfo, Cell )", Out<List<ObjectRef>> saveAsItemCellList,
       Out<BlackboardList> saveAsSelectItemList, Out<int> saveAsFreeProductIndex) {
    using namespace VipDealV2::Utils;
    List<ObjectRef> cells;
    for (int i = 0; i < VIP_DEAL_CELL_COUNT; ++i) {
        const Element cell = RootOf(self).Find(fmt::format("VIP Deal Item Area/Item {:02}", i + 1));
        // The names in the scene count from 01 and the index from 0: Item 01 gets 0 and Item 06
        // gets 5. The running light later sorts the cells by this value.
        cell.SetValue("index", i);
        cells.push_back(cell.GetObject());
    }
    saveAsItemCellList = cells;
    const auto wheel = GetWheelMultiplierNumeratorList(VipDealKind::FIRST_FORM);
    for (size_t i = 0; i < wheel.size(); ++i)
        RootOf(self)
            .Find(fmt::format("Wheel/Base/{:02}/Text", i + 1))
            .SetGlobalText("VIP_DEAL_WHEEL_MULTIPLIER_TEXT", NumberUtils::GetMultiplierFromNumerator(wheel[i]));
    const BlackboardList deals = saveAsSelectItemList = GetDealList(VipDealKind::FIRST_FORM);
    // Stays at -1 when no deal is free, which leaves the running light without a target.
    saveAsFreeProductIndex = -1;
    for (int i = 0; i < std::ssize(deals); ++i) {
        // The multiplier is what links a deal to the wheel, so the two lists have to carry the
        // same numerators.
        const int segment = wheel.IndexOf(deals[i]->GetValue<int64_t>("multiplierNumerator"));
        BlackboardUtils::SetOrCreateValue(deals[i], "wheelIndex", segment);
        // Segment 3, for example, stands at 90 degrees.
        BlackboardUtils::SetOrCreateValue(deals[i], "wheelAngle", static_cast<float>(segment) * VIP_WHEEL_SEGMENT);
        // The loop does not stop here, so with several free deals the last one counts.
        if (deals[i]->GetValue<bool>("isFree")) saveAsFreeProductIndex = i;
    }
};

// The best deal stands in the middle. A cell without a deal hides.
ACTION(InitVipDealShop, "Init Vip Deal Shop UI", Text contextID, Out<int64_t> saveAsEndTimestamp,
       Out<int64_t> saveAsWarningTimestamp) {
    using namespace VipDealV2::Utils;
    const BlackboardList deals = GetDealsByWorth(VipDealKind::FIRST_FORM);
    // The names stand in order of rank: the first deal goes to 02, the second to 01 and the third
    // to 03. Reordering them would move the best deal out of the middle.
    for (int i = 0;
         const char* const name : {"02/VIP Deal Shop Item", "01/VIP Deal Shop Item", "03/VIP Deal Shop Item"}) {
        const Element cell = RootOf(self).Find(name);
        const Board deal = ItemAt(deals, i++);
        cell.SetActive(deal);
        // Also written when there is no deal, so that a hidden cell does not hold on to an earlier
        // one.
        cell.SetValue("dealInfo", deal);
        cell.SetValue("_biContextID", contextID);
        cell.SetValue("_vipDealInfoID", GetInfoID(VipDealKind::FIRST_FORM));
    }
    // The warning begins one hour before the end; both are in milliseconds.
    saveAsWarningTimestamp =
        (saveAsEndTimestamp = StateValue<int64_t>{"/vipDealInfo/endTimestamp"}()) - TimeUtils::ONE_HOUR_MS;
};

ACTION(UpdateVipShopItem, "Update Vip Shop Item", int64_t baseCoin, int64_t totalCoin, int64_t rp, float multiplier,
       float price, bool isFree) {
    // The agent is one item of the shop, and the texts are looked up below its own root, so the
    // same names serve each item.
    const Element cell = RootOf(self);
    ShowVipDealPrice(cell, "Offer Text 03", isFree, price, rp);
    cell.Find("Offer Text 01").SetGlobalText("VIP_DEAL_SHOP_ITEM_BASE_COIN", baseCoin);
    cell.Find("Offer Text 02").SetGlobalText("VIP_DEAL_SHOP_ITEM_TOTAL_COIN", totalCoin);
    cell.Find("Multiplier/Text").SetGlobalText("VIP_DEAL_SHOP_ITEM_MULTIPLIER", multiplier);
};

// A light runs over the cells, ever more slowly, and rests on the free one. Fails where there is no such cell.
ACTION(VipDealSelectFreeDirecting, "Directing select items.", List<ObjectRef> selectItemList, int targetIndex,
       float totalTimeSec, float fixDelaySec, float startDelaySec, float endDelaySec)
    ->Engine::Task<bool> {
    const ObjectRef target = ItemAt(selectItemList, targetIndex);
    // A target that was found also proves that the list is not empty, which the modulo in the loop
    // relies on.
    if (!target) co_return false;
    // Sorting a copy leaves the graph's list in the order to which targetIndex refers.
    List<ObjectRef> cells = selectItemList.Copy();
    std::ranges::stable_sort(cells, {},
                             [](const ObjectRef& cell) { return ReadValue<int>(Blackboard::Of(*cell), "index"); });
    const double start = World::Current().clock.time;
    for (size_t step = 0;; ++step) {
        const ObjectRef lit = cells[step % cells.size()];
        // Each step sets every cell, which puts out the one that was lit before.
        for (const ObjectRef& cell : cells) Ref(cell->Get<Animator>())->SetBool("FreeSelectOn", cell == lit);
        const auto elapsed = static_cast<float>(World::Current().clock.time - start);
        // Time alone does not end the run: once totalTimeSec has passed, the light still moves on
        // until it stands on the target, so the whole may last longer.
        if (elapsed > totalTimeSec && lit == target) co_return true;
        // The lower bound of the divisor avoids a division by zero when fixDelaySec equals
        // totalTimeSec.
        const float slowed = elapsed < fixDelaySec ? 0 : Clamp01(elapsed / std::max(totalTimeSec - fixDelaySec, 1e-6f));
        // The wait grows from startDelaySec to endDelaySec: with 0.1 and 0.5, a slowed of 0.75
        // gives 0.4 seconds.
        co_await Seconds(startDelaySec + (endDelaySec - startDelaySec) * slowed);
    }
};

}
