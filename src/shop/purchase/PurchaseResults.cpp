/*
 * Shows the player what a purchase has brought, from the item's result in the purchase response. A
 * general popup draws the icon and text and closes on collecting; the coin wheel builds on it and
 * holds the collecting back until the wheel has stopped. The actions below serve popups whose
 * graphs write the texts: they fill in title, badge and amounts, and hand the result and sync data
 * back to the graph. The response must therefore be in the blackboard before such a popup opens.
 */
#include "core/text/TextsFrom.h"
#include "shop/Shop.h"
#include "shop/ShopWords.h"
#include "shop/purchase/Piles.h"
#include "slot/engine/sound/GSManager.h"
#include "state/rules/LevelUtils.h"
#include "views/effects/CoinShower.h"
#include "views/effects/LabelledWheel.h"
#include "wire/enums/Lobby.h"
#include "wire/enums/Reward.h"

// The popups that tell what a purchase has given.
namespace Korvane::Shopping {

// Its graph writes its texts, unless it has a key for them.
class PopupPurchaseResultController : public PopupView {
    OBJECT(PopupPurchaseResultController)

    RewardType type = RewardType::UNKNOWN;  // coins and gems show as a pile
    // Left empty, SetUp doesn't touch the text.
    std::string textKey;
    // Their order is that of the values in the text. "earnCredit", for instance, is read from
    // "itemUseResult/earnCredit".
    std::vector<std::string> textValues;  // the fields of the item's result that go into it

    // An empty gain hides the whole block. The gauge takes `part` as it is, so the caller must
    // have worked out the share.
    void ShowTierProgress(std::string gain, std::string progress, float part) {
        SetActive("Tier Progress", !gain.empty());
        SetText("Tier Progress/Text Gain", gain);
        SetText("Tier Progress/Gauge/Text", progress);
        Find("Tier Progress/Gauge").SetFloat(part);
    }

protected:
    void SetUp() override {
        OnClick("Button Collect", &PopupPurchaseResultController::Collect);
        if (type == RewardType::CREDIT || type == RewardType::GEM) MakeItemIconObj();
        if (!textKey.empty()) ShowText();
    }
    void OnBack() override {
        // Going back counts as collecting, but does nothing while the button is hidden, as it may
        // be until a wheel has stopped.
        if (Find("Button Collect").IsActive()) Collect();
    }

private:
    void MakeItemIconObj() {
        // Without a product there is no price to size the pile by, and the area stays as it is.
        // The original price is used, so a discount doesn't shrink the pile.
        if (const auto product = Read<Data>("product", nullptr))
            ShowPile(Find("Item Area"), type == RewardType::GEM, ReadValue<double>(product, "originalPrice"));
    }
    void ShowText() {
        std::vector<Value> values;
        for (const std::string& field : textValues) {
            const Variable* const told = BlackboardUtils::FindVariable(&Board(), "itemUseResult/" + field);
            // A missing field still takes its place with an empty value; skipping it would move
            // the later values to the wrong places in the text.
            values.push_back(told ? told->GetValue() : Value());
        }
        SetText("Text", GetGlobalText(textKey, values));
    }
    void Collect() {
        // The shower starts from the text and only if coins were earned, so a purchase of gems
        // alone closes quietly.
        if (Read<int64_t>("itemUseResult/earnCredit", 0) > 0) CoinShower::Start(*Find("Text").GetObject());
        Close();
    }
};
DESCRIBE(PopupPurchaseResultController, PopupView, FIELDS(type, textKey, textValues), OPERATIONS(ShowTierProgress))

// A wheel of coins that was bought: it turns at once, to the segment that the server has drawn.
class PopupCoinWheelController : public PopupPurchaseResultController {
    OBJECT(PopupCoinWheelController)

    Routine Turn(List<int64_t> coins) {
        // The server has drawn already, and the wheel just has to stop at this index.
        const int drawn = Read<int>("itemUseResult/index");
        // The purchase may have raised his tier, but was paid by the old one.
        const double share = static_cast<double>(Read<int64_t>("itemUseResult/earnCredit", 0)) /
                             static_cast<double>(std::max<int64_t>(ItemAt(coins, drawn), 1));
        std::vector<std::string> labels;
        // Scales all segments alike, so that the drawn one shows what was really given. With coins
        // 100, 200, 400, index 1 and 240 earned, the share is 1.2 and the labels are 120, 240 and
        // 480. The lower bound of 1 above prevents a division by zero.
        for (const int64_t each : coins)
            labels.push_back(GetGlobalText("SHOP_WHEEL_COINS",
                                           {static_cast<int64_t>(std::llround(static_cast<double>(each) * share))}));
        const auto wheel = Find("Wheel").Get<LabelledWheel>();
        wheel->SetLabels(labels);
        // What follows waits until the wheel has stopped. Showing the text or the button earlier
        // would give the result away.
        co_await wheel->Turn(drawn);
        suspense.reset();
        GSManager::Play("UI_Coin_Booster_Result");
        for (const char* const name : {"Text", "Button Collect"}) SetActive(name, true);
    }

protected:
    void SetUp() override {
        // Held from before the popup is set up until Turn resets it. As a member it also ends with
        // the popup, should the wheel never finish.
        suspense.emplace();
        PopupPurchaseResultController::SetUp();
    }

private:
    std::optional<Suspense> suspense;
};
DESCRIBE(PopupCoinWheelController, PopupPurchaseResultController, OPERATIONS(Turn))

namespace {

void ShowEventBadge(Element popup, ShopType shop, int64_t numerator) {
    // The numerator stands over the global denominator, so equal values mean a multiplier of 1 and
    // no badge. Over a denominator of 100, 150 would show one.
    const bool isEvent = numerator > GetGlobalDenominator();
    popup.Find("Badge Area").SetActive(isEvent);
    if (isEvent)
        popup.Find("Badge Area/Text")
            .SetText(DescribeBoost(shop, numerator, "TEXT_COMMON_PURCHASE_ADDITIONAL_PERCENT_BADGE",
                                   "SHOP_EVENT_MULTIPLIER"));
}

// Without points to show, there is room to tell how the coins came about.
std::string ExplainCoins(Blackboard* result, int64_t numerator, const std::string& levelMultiplierType) {
    const int64_t coins = ReadValue<int64_t>(result, "earnCredit");
    // The coins before tier and event, but already raised by the player's level; without a type
    // the level counts as it does for coins. The texts can then lead from this base to the final
    // amount.
    const int64_t base = LevelUtils::GetLevelMultiplierNumeratorValue(
        ReadValue<int64_t>(result, "origEarnCredit"), levelMultiplierType.empty() ? "coin" : levelMultiplierType);
    const int tier = TierUtils::GetMeTier();
    const std::string byTier = TierUtils::GetFrationMultiplierText(tier);
    const double byEvent = GetMultiplierFromNumerator(numerator);
    // The tier is mentioned only if the server applied it and it makes a difference. Together with
    // the event that gives four texts, and the values must stay in the order that each expects.
    if (ReadValue<bool>(result, "applyTierMultiplier") && TierUtils::GetTierMultiplier(tier) > 1)
        return byEvent > 1
                   ? GetGlobalText("POPUP_PURCHASE_COIN_EVENT_WITHOUT_RP_TEXT", {base, byTier, tier, byEvent, coins})
                   : GetGlobalText("POPUP_PURCHASE_COIN_WITHOUT_RP_TEXT", {base, byTier, tier, coins});
    return byEvent > 1 ? GetGlobalText("POPUP_PURCHASE_COIN_EVENT_WITHOUT_RP_TIER_TEXT", {base, byEvent, coins})
                       : GetGlobalText("POPUP_PURCHASE_COIN_WITHOUT_RP_TIER_TEXT", {coins});
}

ACTION(UpdateCoinPurchaseStaticValues, "", std::string titleKey, std::string levelMultiplierType,
       Out<Data> saveAsItemUseResult, Out<Data> saveAsUserSyncInfo, Out<bool> saveAsUseTierProgress,
       StringTableType tableType) {
    // Has to be a named local: it lives until the action ends, so the texts below are looked up
    // while it stands.
    const StringTableUtils::TextsFrom texts(tableType);
    const Element popup = Element::Of(self.sceneObject);
    const Data result = saveAsItemUseResult = ShopUtils::GetItemUseResult();
    saveAsUserSyncInfo = ReadValue<Data>(PurchaseResponse(), "userSyncInfo");
    // If the field is missing, the denominator itself is the default, which makes the multiplier
    // 1: no badge and no mention of an event.
    const int64_t numerator = ReadValue(result, "eventMultiplierNumerator", GetGlobalDenominator());
    // Tells the graph as well whether to run the tier progress. Without points the block is
    // hidden, and the longer explanation takes the place of the plain text.
    const bool hasPoints = saveAsUseTierProgress = ReadValue<int64_t>(result, "earnRp") != 0;

    popup.Find("Title Area/Text").SetGlobalText(titleKey);
    ShowEventBadge(popup, ShopType::COIN, numerator);
    popup.Find("Tier Progress").SetActive(hasPoints);
    if (hasPoints)
        popup.Find("Text").SetGlobalText("POPUP_PURCHASE_COIN_TEXT", ReadValue<int64_t>(result, "earnCredit"));
    else popup.Find("Text").SetText(ExplainCoins(result, numerator, levelMultiplierType));
};

ACTION(UpdateGemPurchaseStaticValues, "", std::string titleKey, Out<Data> saveAsItemUseResult,
       Out<Data> saveAsUserSyncInfo, Out<bool> saveAsUseTierProgress, StringTableType tableType) {
    const StringTableUtils::TextsFrom texts(tableType);
    const Element popup = Element::Of(self.sceneObject);
    const Data result = saveAsItemUseResult = ShopUtils::GetItemUseResult();
    saveAsUserSyncInfo = ReadValue<Data>(PurchaseResponse(), "userSyncInfo");
    // Unlike for coins, this doesn't depend on the points earned: the tier progress is shown in
    // any case.
    saveAsUseTierProgress = true;

    popup.Find("Title Area/Text").SetGlobalText(titleKey);
    ShowEventBadge(popup, ShopType::GEM, ReadValue<int64_t>(result, "eventMultiplierNumerator"));
    popup.Find("Tier Progress").SetActive(true);
    popup.Find("Text").SetGlobalText("POPUP_PURCHASE_GEM_TEXT", ReadValue<int64_t>(result, "earnGem"));
};

ACTION(GetShopMultiplierEventShowPercent, "", ShopType shopType, Out<bool> saveAsShowPercent) {
    saveAsShowPercent = IsShopEventPercentText(shopType);
};

}

}
