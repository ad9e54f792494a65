/*
 * Shows the pot's contents, sells it, and then presents the new pot in the same popup. Each redraw
 * goes through Show, which fetches the product, sets the static values, then the dynamic ones, and
 * ends with the booster area. That order matters: UpdateStaticValues sets skipEffect, which the
 * coin effect started by UpdateDynamicValues reads. The events found in UpdateDynamicValues also
 * supply the countdown and the IDs sent with the order. Two actions give the booster area and the
 * texts of the purchase result to other scenes.
 */
#include "analytics/BiEventUtils.h"
#include "app/messages/IAMRouter.h"
#include "core/text/TextsFrom.h"
#include "shop/Shop.h"
#include "shop/ShopWords.h"
#include "shop/pot/Pot.h"
#include "shop/pot/PotBoosterEvents.h"
#include "views/timers/EventTags.h"
#include "wire/enums/Event.h"
#include "wire/enums/Lobby.h"

namespace Korvane::Shopping {

namespace {

int64_t GetPotInflation() { return NumberUtils::GetShopInflationNumerator(ShopType::PIGGY_BANK); }
// Inflation counts only above the common denominator; a numerator equal to it changes nothing.
bool IsPotInflated() { return GetPotInflation() > GetGlobalDenominator(); }
std::string DescribePotInflation() {
    return GetGlobalText("TEXT_POT_OF_GOLD_INFLATION_MULTIPLIER", {GetMultiplierFromNumerator(GetPotInflation())});
}

// False when the pot has no booster.
bool ShowPotBoosterNews(const Element& popup, Blackboard* product) {
    const Element area = popup.Find("Button Green Pot Of Gold Take/Fortune Coins Area");
    const PotBoosterNews news = PotBoosterNews::Of(product);
    const std::string text = news.Describe();
    area.SetActive(news.booster != nullptr);
    area.Find("Event Tag").SetActive(!text.empty());
    if (!text.empty()) ShowEventTag(area.Find("Event Tag"), news.GetEnd(), {text});
    return news.booster != nullptr;
}

}

// Shows what is in the pot and sells it, and then shows the new one.
class PopupPotOfGoldController : public PopupView {
    OBJECT(PopupPotOfGoldController)

    float changeInterval = 1;
    StringTableType tableType = StringTableType::Global;

    void UpdateStaticValues(Data productBB, bool isNew) {
        const StringTableUtils::TextsFrom texts(tableType);
        // Besides dropping the waits in ChangeEffect, this remembers that the new pot is on show,
        // so that a later Refresh doesn't go back to the selling view.
        skipEffect = isNew;
        SetActive("Button Green Pot Of Gold Take", !isNew);
        SetActive("Text Vip Point", !isNew);
        SetActive("Button Ok", isNew);
        SetGlobalText("Title Area/Text", isNew ? "POPUP_POT_OF_GOLD_TITLE_2" : "POPUP_POT_OF_GOLD_TITLE_1");
        // A new pot is given level 1 directly and doesn't look at the saved coins.
        const PotFill fill = isNew ? PotFill{.level = 1} : PotFill::Of(productBB);
        fill.Show(Find("Pot"));
        Find("Gauge").SetFloat(fill.proportion);
        // The cast drops the fraction, so 0.999 shows as 99 and not as 100.
        SetGlobalText("Gauge/Text", "POPUP_POT_OF_GOLD_SAVED_PERCENT", static_cast<int>(fill.proportion * 100));
        Find("Icon Tier Multiplier").SetValue("isRefresh", true);
    }

    void UpdateDynamicValues(Data productBB, Data itemInfo) {
        const StringTableUtils::TextsFrom texts(tableType);
        // Both events are looked up again on each update, before the button, the countdown and the
        // coin effect use them.
        multiplierEvent = FindEvent({EventInfoType::PIGGY_BANK_MULTIPLY});
        saleEvent = FindEvent({EventInfoType::PIGGY_BANK_SALE});
        const Element button = Find("Button Green Pot Of Gold Take");
        button.Find("Text").SetGlobalText(
            saleEvent ? "POPUP_POT_OF_GOLD_BUTTON_SALE_BUY" : "POPUP_POT_OF_GOLD_BUTTON_BUY",
            ReadValue<double>(productBB, "price"), ReadValue<double>(productBB, "originalPrice"));
        ShowSaleTag(button, saleEvent ? productBB.Get() : nullptr);
        SetGlobalText("Text Vip Point", "POPUP_POT_OF_GOLD_RP_TEXT", ReadValue<int64_t>(itemInfo, "rp"));
        ShowTimeLeft();
        // Started last because its steps read multiplierEvent and skipEffect, which must already
        // belong to this update.
        changing = ChangeEffect();
    }

protected:
    void SetUp() override {
        // Decided once at opening, so later redraws keep or omit the inflation step alike.
        showInflationEffect = IsPotInflated();
        const Element banner = Find("Event Header Banner");
        // The banner is turned on from the callback. It is captured by value because the callback
        // may run after SetUp has returned.
        banner.SetWebImage(ReadValue<std::string>(GetShopBB(ShopType::PIGGY_BANK), "imageUrl"),
                           [banner] { banner.SetActive(true); });
        OnClick("Button Green Pot Of Gold Take", &PopupPotOfGoldController::Buy);
        OnClick("Button Ok", &PopupPotOfGoldController::Close);
        FollowChanges(&PopupPotOfGoldController::Refresh);
        Show(false);
        BiEventUtils::SendWithLevelMultiplier("client_pot_of_gold", {{"type", "open"}, {"earn_coin", GetPotCoins()}},
                                              "pog");
    }
    void OnClose() override { IAMRouter::Instance()->TriggerIAM(IAMRouter::Trigger::CLOSE_POT_OF_GOLD); }

private:
    void Refresh() { Show(skipEffect); }
    void Show(bool isNew) {
        // Kept in the field so that Buy orders the same product that was last shown.
        product = GetPotOnOffer();
        UpdateStaticValues(product, isNew);
        UpdateDynamicValues(product, GetItemFromProduct(product, ItemType::PIGGY_BANK));
        ShowPotBoosterNews(Root(), product);
    }

    // Of the event that ends first.
    void ShowTimeLeft() {
        // Zero stands for no event. Ends of 500 and 300 give 300, and a sale alone that ends at
        // 700 gives 700. When it stays zero the tag is hidden.
        int64_t end = 0;
        for (const EventRef& event : {multiplierEvent, saleEvent})
            if (event && (end == 0 || event->endTimestamp < end)) end = event->endTimestamp;
        Write("targetTimestamp", end);
        SetActive("Event Tag", end > 0);
        if (end > 0) ShowEventTag(Find("Event Tag"), end, {GetGlobalText("POPUP_POT_OF_GOLD_EVENT")});
    }

    // From the plain coins to those with the inflation, and on to those with the event.
    Routine ChangeEffect() {
        // With 1,200 pot coins, an inflation of 1.2 and an event that doubles, the text goes
        // 1,000, then 1,200, then 2,400. With skipEffect set there are no waits, and the last
        // amount appears at once.
        UpdateBase();
        if (showInflationEffect) {
            if (!skipEffect) co_await Step();
            UpdateInflation();
        }
        if (multiplierEvent) {
            if (!skipEffect) co_await Step();
            UpdateEvent();
        }
    }
    Routine Step() {
        // The wait comes first so that the previous amount can be read; the bump then goes with
        // the new text that the caller sets.
        co_await Seconds(changeInterval);
        Find("Text").Get<Animator>()->SetTrigger("Bump");
    }

    // The pot coins are treated as already containing the inflation, so it is divided out to get
    // the starting amount.
    static int64_t GetBaseCoins() {
        return IsPotInflated() ? NumberUtils::GetDevideNumeratorValue(GetPotCoins(), GetPotInflation()) : GetPotCoins();
    }
    void UpdateBase() {
        const StringTableUtils::TextsFrom texts(tableType);
        SetGlobalText("Text", "POPUP_POT_OF_GOLD_CONTENTS_COIN_TEXT_DEFAULT", GetBaseCoins());
        SetActive("Badge Area", false);
    }
    void UpdateInflation() {
        // Each step makes its own TextsFrom because it can run after a wait, when the one in
        // UpdateDynamicValues no longer exists.
        const StringTableUtils::TextsFrom texts(tableType);
        ShowRaised(GetPotCoins(), GetBaseCoins(), DescribePotInflation());
    }
    void UpdateEvent() {
        const StringTableUtils::TextsFrom texts(tableType);
        const int64_t numerator = PassiveEventManager::GetEventInfoMultiplierNumerator(multiplierEvent);
        // The event multiplies the amount that already has the inflation, and that amount is
        // passed as the earlier one.
        ShowRaised(GetMultiplierNumeratorValue(GetPotCoins(), numerator), GetPotCoins(),
                   DescribeBoost(ShopType::PIGGY_BANK, numerator, "TEXT_POT_OF_GOLD_ADDTIONAL_PERCENT",
                                 "TEXT_POT_OF_GOLD_MULTIPLIER"));
    }
    void ShowRaised(int64_t coins, int64_t before, const std::string& badge) {
        SetGlobalText("Text", "POPUP_POT_OF_GOLD_CONTENTS_COIN_TEXT_EVENT", coins, before);
        SetActive("Badge Area", true);
        SetText("Badge Area/Text", badge);
    }

    Routine Buy() {
        // The event IDs come from the last update, so the order names the events whose terms the
        // player was shown.
        const ShopUtils::Order order{.product = product,
                                     .caller = sceneObject,
                                     .terms = {.piggyBankEventId = IdOf(multiplierEvent)},
                                     .offersBooster = true,
                                     .potSaleEventId = IdOf(saleEvent)};
        // Without a successful purchase the popup stays as it is and nothing is announced.
        if (!co_await ShopUtils::Buy(order)) co_return;
        // NavigationPotOfGold listens for this and redraws the pot in the bar.
        EventSender::SendGlobalMetaEvent({ON_POT_OF_GOLD_BOUGHT});
        Show(true);
    }

    Data product;
    EventRef multiplierEvent, saleEvent;
    bool skipEffect = false, showInflationEffect = false;
    SoleRoutine changing;
};
DESCRIBE(PopupPotOfGoldController, PopupView, FIELDS(changeInterval, tableType),
         OPERATIONS(UpdateStaticValues, UpdateDynamicValues))

namespace {

ACTION(UpdatePotOfGoldPopupPOGBEvents, "", Data productBB, Out<bool> saveAsIsLoadPOGBoosterAssets,
       StringTableType tableType) {
    const StringTableUtils::TextsFrom texts(tableType);
    saveAsIsLoadPOGBoosterAssets = ShowPotBoosterNews(Element::Of(self.sceneObject), productBB);
};

ACTION(UpdatePotOfGoldResultPopupStaticValues, "", std::string titleKey, Out<Data> saveAsItemUseResult,
       Out<Data> saveAsUserSyncInfo, StringTableType tableType) {
    const StringTableUtils::TextsFrom texts(tableType);
    const Element popup = Element::Of(self.sceneObject);
    const Data result = saveAsItemUseResult = ShopUtils::GetItemUseResult();
    saveAsUserSyncInfo = ReadValue<Data>(PurchaseResponse(), "userSyncInfo");
    // A result without a numerator gets the common denominator, which counts as no event.
    const int64_t numerator = ReadValue(result, "multiplierNumerator", GetGlobalDenominator());
    const bool isEvent = numerator > GetGlobalDenominator();

    popup.Find("Title Area/Text").SetGlobalText(titleKey);
    popup.Find("Text").SetGlobalText("POPUP_PURCHASE_COIN_TEXT", ReadValue<int64_t>(result, "earnCredit"));
    // The badge appears for an event or for inflation, and the event's text wins when both apply.
    // With neither, the text is still set but the badge is hidden.
    popup.Find("Badge Area").SetActive(isEvent || IsPotInflated());
    popup.Find("Badge Area/Text")
        .SetText(isEvent ? DescribeBoost(ShopType::PIGGY_BANK, numerator,
                                         "TEXT_COMMON_PURCHASE_ADDITIONAL_PERCENT_BADGE", "TEXT_POT_OF_GOLD_MULTIPLIER")
                         : DescribePotInflation());
};

}

}
