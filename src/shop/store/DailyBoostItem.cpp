/*
 * Runs the shop's cell for the daily boost. The UpdateShopDailyBoost action refreshes the state
 * and then fills the cell either as an offer or as a running boost, with a countdown if today's
 * share is already taken. The same button serves for buying and collecting, and what changes is
 * the event that it sends to the graph. The view supplies what the graph calls on such events, and
 * sends "OnUpdate" when the state changes, as the countdown does when it runs out.
 */
#include "core/text/TextsFrom.h"
#include "shop/Shop.h"
#include "shop/store/PopupShopItemControllerBase.h"
#include "state/rules/LevelUtils.h"
#include "state/rules/TimeUtils.h"
#include "state/shop/DailyBoost.h"
#include "views/effects/CoinShower.h"
#include "views/timers/RemainingTimerController.h"
#include "wire/enums/Lobby.h"

// The daily boost in the shop: on sale, ready to be collected, or waiting for the next day. Its graph says which.
namespace Korvane::Shopping {

class DailyBoostItem : public View {
    OBJECT(DailyBoostItem)

    Routine Buy() {
        // The product is the one that OfferDailyBoost has put on this cell, so the offer must have
        // been shown before.
        const ShopUtils::Order order{
            Read<Data>("product"), sceneObject, {.metaGameEventId = Read<int>("_metaGameEventID", 0)}};
        // The shop hears of the purchase only if it went through; after a failure or a
        // cancellation it stays as it is.
        if (co_await ShopUtils::Buy(order))
            EventSender::SendEvent(Read<Ref<SceneObject>>("parentShop"), {PopupShopItemControllerBase::ON_PURCHASED});
    }
    // Until its graph has the server's answer.
    void Lock() { Find("Collect").SetBool(false); }
    void ShowCollected() { CoinShower::Start(*Find("Collect").GetObject()); }

protected:
    void SetUp() override { FollowChanges(&DailyBoostItem::Update); }

private:
    // Whole days of local time, so the number goes up at local midnight and not 24 hours after
    // some event.
    static int64_t GetToday() { return TimeUtils::GetCurrentLocalTime() / TimeUtils::ONE_DAY_MS; }

    void Update() {
        Root().Send({"OnUpdate"});
        // Stores the new day and compares the old one with it. If 100 was stored and it is now day
        // 101, this is true once; the next update compares 101 with 101, so the message isn't
        // repeated.
        const bool isNewDay = std::exchange(today, GetToday()) != GetToday();
        if (isNewDay && BlackboardQueryUtils::HasMissedDailyBoost())
            ShowMessage(GetGlobalText("SHOP_DAILYBOOST_MISSED"));
    }

    // Starts with the current day, so the first update after the cell is made doesn't pass for a
    // change of day.
    int64_t today = GetToday();
};
DESCRIBE(DailyBoostItem, View, OPERATIONS(Buy, Lock, ShowCollected))

namespace {

// Each text comes in three forms: for coins and gems, for gems, and for coins.
std::string DescribeDailyBoost(const std::string& stem, int64_t baseCoins, int64_t baseGems, int days) {
    // Gems grow with the tier alone, coins with the tier first and then with the level. The base
    // amounts choose the text: with no gems, the stem "SHOP_DAILYBOOST_ITEM" becomes
    // "SHOP_DAILYBOOST_ITEM_TEXT". If both are 0, the text for coins is used.
    const int64_t gems = TierUtils::GetCurrentTierMultiplierValue(baseGems);
    const int64_t coins =
        LevelUtils::GetLevelMultiplierNumeratorValue(TierUtils::GetCurrentTierMultiplierValue(baseCoins), "dailyBoost");
    if (baseGems == 0) return GetGlobalText(stem + "_TEXT", {coins, days});
    if (baseCoins == 0) return GetGlobalText(stem + "_GEM_TEXT", {gems, days});
    return GetGlobalText(stem + "_COIN_GEM_TEXT", {coins, gems, days});
}

void OfferDailyBoost(Element root, Blackboard* product) {
    Blackboard* const item = GetItemFromProduct(product, ItemType::DAILY_BOOST);
    const int days = ReadValue<int>(item, "totalDayCount");
    // Buy reads the product from here.
    root.SetValue("product", Data(product));
    root.Find("Text Date").SetNumber(days);
    root.Find("Text Collect")
        .SetText(DescribeDailyBoost("SHOP_DAILYBOOST_ITEM", ReadValue<int64_t>(item, "baseCreditPerDay"),
                                    ReadValue<int64_t>(item, "baseGemPerDay"), days));
    root.Find("Collect/Text").SetGlobalText("SHOP_DAILYBOOST_BUY_BUTTON", ReadValue<double>(product, "price"));
    SendOnClick(root, "Collect", "OnBuyDailyBoost");
}

void ShowDailyBoost(Element root, Blackboard* boost, RemainingTimerController& timer) {
    // Decides about the text, the button and the countdown together: either the button can be
    // pressed or the time until the next share is shown.
    const bool isDue = ReadValue<bool>(boost, "isCollectable");
    const int days = ReadValue<int>(boost, "leftCollectDayCount");
    root.Find("Text Date").SetNumber(days);
    root.Find("Text Collect")
        .SetText(DescribeDailyBoost(isDue ? "SHOP_DAILYBOOST_COLLECTABLE" : "SHOP_DAILYBOOST_NOT_COLLECTABLE",
                                    ReadValue<int64_t>(boost, "credit"), ReadValue<int64_t>(boost, "gem"), days));
    root.Find("Collect").SetActive(isDue);
    root.Find("Collect/Text").SetGlobalText("SHOP_DAILYBOOST_COLLECTABLE_BUTTON");
    SendOnClick(root, "Collect", "OnCollectDailyBoost");
    // A boost that is due needs no countdown; the action has already stopped the timer and hidden
    // its text.
    if (isDue) return;

    const Element text = root.Find("Remaining Timer Text");
    text.SetActive(true);
    timer.Init({.textElement = static_cast<ContextElement*>(text),
                .timeFormatKey = "TIME_FORMAT_HHMMSS",
                .outputFormatKey = "SHOP_DAILYBOOST_NOT_COLLECTABLE_BUTTON",
                .expireText = "Ended",
                .callback = [root] { root.Send({"OnUpdate"}); }});
    timer.StartTimer(ReadValue<int64_t>(boost, "nextCollectTime"));
}

ACTION(UpdateShopDailyBoost, "", Out<BlackboardList> saveAsProductList, StringTableType tableType) {
    const StringTableUtils::TextsFrom texts(tableType);
    const Element root = Element::Of(self.sceneObject);
    RemainingTimerController& timer = *self.sceneObject->GetOrAdd<RemainingTimerController>();
    // The cell is filled again and again, and the timer component is reused. Everything that an
    // earlier state may have left is reset first: a running countdown, its text, a hidden button
    // and the lock. The two functions below rely on that.
    timer.StopTimer();
    root.Find("Remaining Timer Text").SetActive(false);
    root.Find("Collect").SetActive(true);
    root.Find("Collect").SetBool(true);

    // Must come before the boost is read below, or the cell would show the state from before the
    // refresh.
    UpdateDailyBoostState();
    const BlackboardList products = saveAsProductList =
        GetProductList(ItemAt(GetShopProductGroups(ShopType::DAILY_BOOST), 0));
    const Data boost = StateValue<Data>{"/dailyBoost"}();
    // With no entry the default of true applies, so a player who has never had a boost gets the
    // offer.
    if (ReadValue(boost, "isTerminated", true)) OfferDailyBoost(root, ItemAt(products, 0));
    else ShowDailyBoost(root, boost, timer);
};

}

}
