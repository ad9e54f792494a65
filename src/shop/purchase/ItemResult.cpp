/*
 * Chooses and prepares the popup that shows what a purchased item gave. The item type picks a
 * scene from a table, the scene picks its bundle, and values from the purchase's blackboard are
 * written into the popup before it opens. Checkout calls this directly, and a graph action wraps
 * the same function. Early access has no popup and refills spins instead.
 */
#include "shop/purchase/ItemResult.h"

#include "app/objects/MetaObjectUtils.h"
#include "core/bundles/AssetBundleManager.h"
#include "core/settings/ApplicationSettings.h"
#include "shop/ShopWords.h"
#include "state/games/EarlyAccess.h"
#include "wire/enums/Shop.h"

namespace Korvane::Shopping {

namespace {

// Used by two rows and compared in GetResultBundle, so the rows have to name this constant.
constexpr const char* HIDDEN_OBJECTS_RESULT = "Popup Hidden Objects Reward Received Scene";

// A booster's own popups show what it gave.
constexpr std::pair<ItemType, const char*> RESULT_SCENES[] = {
    {ItemType::CREDIT, "Popup Shop Coin Purchase Scene"},
    {ItemType::DAILY_BOOST, "Popup Daily Boost Purchase Scene"},
    {ItemType::CREDIT_POT_OF_GOLD, "Popup Congratulations Coin Pot Of Gold Scene"},
    {ItemType::DAILY_BONUS_WHEEL, "Popup Daily Bonus Purchase Result Scene"},
    {ItemType::PIGGY_BANK, "Popup Congratulations Pot Of Gold Scene"},
    {ItemType::CREDIT_WHEEL, "Popup Coin Wheel Scene"},
    {ItemType::DAILY_MEGA_WHEEL, "Popup Daily Mega Bonus Purchase Result Scene"},
    {ItemType::GEM, "Popup Shop Gem Purchase Scene"},
    {ItemType::EPIC_PASS, "Popup Vivo Dizu Always Unlock Scene"},
    {ItemType::HIDDEN_UNIVERSE_FINDER, HIDDEN_OBJECTS_RESULT},
    {ItemType::HIDDEN_UNIVERSE_BOOSTER, HIDDEN_OBJECTS_RESULT},
    {ItemType::EPIC_PASS_V2, "Popup Vivo Dizu Always Unlock Scene"},
    {ItemType::TICKETED_BONUS_TICKET_FOR_INBOX, "Popup TBT Purchase Scene"},
    {ItemType::CREDIT_MULTIPLIER_WHEEL, nullptr},
    {ItemType::TICKETED_BONUS_TICKET, nullptr},
    {ItemType::POG_BOOSTER, nullptr},
    {ItemType::GEM_BOOSTER, nullptr},
    {ItemType::SPIN_BOOST, nullptr},
    {ItemType::TICKETED_BONUS_BOOSTER, nullptr},
    {ItemType::MISSION_DEAL_GAME, nullptr},
    {ItemType::VOUCHER_BOOSTER, nullptr},
    {ItemType::SCRATCHER_DEAL_BOOSTER, nullptr},
};

std::string GetResultBundle(const char* scene) {
    // Compares addresses, not letters. The same text written out again in the table might not
    // match, and would then be looked for in the lobby bundle.
    return scene == HIDDEN_OBJECTS_RESULT ? "mghiddenobjectscommon" : MetaStringDefine::LOBBY_BUNDLE_NAME();
}

PopupValues GetResultValues(Blackboard* purchase, ItemType type) {
    const auto product = ReadValue<Data>(purchase, "product");
    // The product's item of this type holds what was sold, such as a count. What the server gave
    // is in "_useItem".
    Blackboard* const item = GetItemFromProduct(product, type);
    switch (type) {
    case ItemType::EPIC_PASS:
    case ItemType::EPIC_PASS_V2: return {{"isUnlock", true}};
    case ItemType::HIDDEN_UNIVERSE_FINDER: return {{"itemType", type}, {"earnFinder", ReadValue<int>(item, "finder")}};
    case ItemType::HIDDEN_UNIVERSE_BOOSTER:
        return {{"itemType", type},
                {"boosterType", ReadValue<ClientModels::HiddenUniverseBoosterType>(item, "boosterType")},
                {"count", ReadValue<int>(item, "count")}};
    default:
        // The general popups share one set of values. An empty multiplier type becomes "coin", so
        // they always receive a usable one.
        const auto multiplierType = ReadValue<std::string>(purchase, "_levelMultiplierType");
        return {{"titleKey", std::string("POPUP_THANKS_FOR_PURCHASE")},
                {"itemUseResult", ReadValue<Data>(purchase, "_useItem")},
                {"product", product},
                {"_levelMultiplierType", multiplierType.empty() ? std::string("coin") : multiplierType},
                {"silentTierShop", ReadValue<bool>(purchase, "silentTierShop")}};
    }
}

}

ItemResult OpenItemResult(Blackboard* purchase, SceneObject* caller) {
    // A purchase without a type is shown as a plain coin purchase.
    const ItemType type = ReadValue(purchase, "_itemType", ItemType::CREDIT);
    if (type == ItemType::EARLY_ACCESS) {
        // The grade of the item decides how many spins are refilled. The event is sent afterwards,
        // so its listeners find them in place.
        const int spins = RefillEarlyAccessBonusSpins(ReadValue<int>(purchase, "_useItem/grade"));
        EventSender::SendGlobalEvent({"OnEarlyAccessAvailable"});
        return {.refilledSpins = spins};
    }
    // Tells two cases apart: a row with a null scene is meant to have no popup, while a type
    // without a row is logged as an error. Both return an empty result that is not marked as
    // missing.
    const auto row = std::ranges::find(RESULT_SCENES, type, &std::pair<ItemType, const char*>::first);
    if (row == std::end(RESULT_SCENES))
        Log::Error("BuyItemResultProcess failure. {} is undefined item type.", Value(type).Text());
    if (row == std::end(RESULT_SCENES) || !row->second) return {};

    const std::string bundle = GetResultBundle(row->second);
    // A bundle that is not loaded yet is not fetched here. It counts as a missing popup, just like
    // a scene that fails to load.
    SceneObject* const popup =
        AssetBundleManager::GetLoadedAssetBundle(bundle) ? MetaPopupUtils::LoadPopup({bundle, row->second}) : nullptr;
    if (!popup) return {.isMissing = true};
    // Written before the opening, so that the popup finds its values when it sets itself up.
    for (const auto& [key, value] : GetResultValues(purchase, type)) Blackboard::Of(*popup)->SetValue(key, value);
    MetaObjectUtils::SetCalleeCaller(*popup, caller);
    if (type != ItemType::PIGGY_BANK) MetaPopupUtils::OpenPopup(popup);
    return {.popup = popup};
}

namespace {

ACTION(OpenBuyItemResultPopupAsync, "Buy Item Result Process Async", Out<Ref<SceneObject>> saveAsResultPopup,
       Out<int> saveAsRefillSpinCount) {
    if (ApplicationSettings::LogTest()) Log::Info("Buy Item Result Process Async");
    const ItemResult result = OpenItemResult(self.board, self.sceneObject);
    // The outputs are written only when there is something to give, so an earlier value stays
    // otherwise.
    if (result.refilledSpins) saveAsRefillSpinCount = *result.refilledSpins;
    if (result.popup) saveAsResultPopup = result.popup;
    // False only for a popup that should exist and could not be made. A type without a popup is
    // still a success.
    return !result.isMissing;
};

}

}
