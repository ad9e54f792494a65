/*
 * Picks a gem pack from the shop for a player who is short of gems, and sells it in a popup. Offer
 * hands the chosen pack over as "product"; the popup reads it from there for its text and again
 * for the purchase, so that both mean the same pack.
 */
#include "meta/gem_jackpot/GemPacks.h"

#include <cmath>

#include "app/errors/GlobalErrorHandler.h"
#include "shop/Shop.h"
#include "state/metagames/GemJackpot.h"
#include "state/rules/TierUtils.h"
#include "state/shop/Shops.h"
#include "views/PopupView.h"
#include "wire/enums/Lobby.h"

namespace Korvane {

using namespace BlackboardQueryUtils;

namespace {

constexpr int64_t SPINS_OF_A_PACK = 3;  // it has to be for more than these

// Prices are compared in whole cents, as a double can miss its decimal value slightly: 19.99 * 100
// comes out just below 1999, and cutting it off would give 1998.
int64_t InCents(double price) { return std::llround(price * 100); }

int64_t GetGems(Blackboard* product) {
    const auto gems = ReadValue<int64_t>(GetItemFromProduct(product, ClientModels::ItemType::GEM), "gem");
    return TierUtils::GetTierFractionCoin(gems, TierUtils::GetMeTier());
}

// The first that costs at least as much as the player usually spends. Of whom that isn't known, the first that lasts
// for some spins.
Blackboard* ChoosePack() {
    const int64_t usual = InCents(GemJackpotUtils::FPP());
    Blackboard* last = nullptr;
    for (Blackboard* const group : GetShopProductGroups(ClientModels::ShopType::GEM_JACKPOT)) {
        Blackboard* const pack = ItemAt(GetProductList(group), 0);
        if (!pack) continue;
        last = pack;
        // With 500 as the usual cents and packs of 199, 499 and 999 in the shop's order, the third
        // is taken. If none reaches the mark, last still holds the pack looked at most recently,
        // so null means that there was none at all.
        if (usual > 0 ? InCents(ReadValue<double>(pack, "price")) >= usual
                      : GetGems(pack) > SPINS_OF_A_PACK * GemJackpotUtils::GemForSpinSale())
            break;
    }
    return last;
}

}

class GemJackpotPurchaseGemController : public PopupView {
    OBJECT(GemJackpotPurchaseGemController)

protected:
    void SetUp() override {
        const auto pack = Read<Ref<Blackboard>>("product");
        SetGlobalText("Text Info", "GEM_JACKPOT_PURCHASE_DESC_TEXT", GetGems(pack), ReadValue<double>(pack, "price"));
        OnClick("Button Purchase", &GemJackpotPurchaseGemController::Buy);
    }

private:
    Routine Buy() {
        // A purchase that fails or is called off leaves the popup open for another try.
        if (co_await ShopUtils::Buy({.product = Read<Ref<Blackboard>>("product"), .caller = sceneObject})) Close();
    }
};
DESCRIBE(GemJackpotPurchaseGemController, PopupView)

Routine GemPacks::Offer(Ref<SceneObject> caller) {
    Blackboard* const pack = ChoosePack();
    if (!pack) co_return GlobalErrorHandler::OpenAlertPopup("GEM_JACKPOT_NO_GEMS");
    co_await PopupView::AnswerOf(MetaPopupUtils::OpenPopup({"mggemjackpotcontents", "Popup Gem Jackpot Purchase Scene"},
                                                           caller, {{"product", Ref(pack)}}));
}

}
