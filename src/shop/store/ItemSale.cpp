/*
 * Fills the promotion popup and its cells of gem packs. The popup gives each cell its products,
 * itself as the parent shop and the context for reports, and then has it refreshed. A cell looks
 * for the running event, writes amounts and prices by it, and keeps it so that a purchase names
 * the same event that was shown. After a sale the cell's event comes back to the popup, which
 * closes.
 */
#include "analytics/BiEventUtils.h"
#include "shop/purchase/Piles.h"
#include "shop/store/PopupShopItemControllerBase.h"
#include "wire/enums/Event.h"
#include "wire/enums/Lobby.h"
#include "wire/enums/Shop.h"
#include "wire/messages/Shop.h"

// The promotion shop: three packs of gems, which an event multiplies. It is told as more gems, or as a lower price.
namespace Korvane::Shopping {

class PopupItemSaleContentsController : public PopupShopItemControllerBase {
    OBJECT(PopupItemSaleContentsController)

protected:
    void SetUp() override {
        PopupShopItemControllerBase::SetUp();
        OnClick("Button Buy", &PopupItemSaleContentsController::Buy);
        // Follows the base's SetUp, since the price is read from the product. This shop sells
        // gems, hence the fixed true.
        ShowPile(Find("Image Anchor"), true, ReadValue<double>(product, "price"));
    }

    void UpdateValues() override {
        using enum EventInfoType;
        // Either kind of event will do, and there may be none. The result is kept in the member
        // because GetTerms needs it later.
        event = FindEvent({GEM_BAB_PROMOTION_SHOP_EVENT_MULTIPLY, GEM_BAB_PROMOTION_SHOP_DISCOUNT_EVENT_MULTIPLY});
        // The event is tested first, so its type is never read when none is running.
        const bool isDiscount = event && event->type == GEM_BAB_PROMOTION_SHOP_DISCOUNT_EVENT_MULTIPLY;
        const int64_t numerator = PassiveEventManager::GetEventInfoMultiplierNumerator(event);
        Blackboard* const item = GetItemFromProduct(product, ItemType::GEM);
        const int64_t gems = TierUtils::GetCurrentTierMultiplierValue(ReadValue<int64_t>(item, "gem"));
        const auto price = ReadValue<double>(product, "price");

        // Under a discount the gems are multiplied too, but the text is the plain one: the
        // advantage is told by the old price instead, and telling both would count it twice.
        SetGlobalText("Text", event && !isDiscount ? "ITEM_SALE_EVENT_TOTAL_GEMS" : "ITEM_SALE_TOTAL_GEMS",
                      GetMultiplierNumeratorValue(gems, numerator), gems);
        SetGlobalText("Vip Point", "SHOP_VIP_CREDIT", ReadValue<int64_t>(item, "rp"));
        SetGlobalText("Button Buy/Text", "ITEM_SALE_BUY_BUTTON", price);
        // The price on the button is the one to pay. The old price is worked out from it and the
        // event's numerator; its text is set in any case but seen only with a discount.
        SetActive("Text Old Price", isDiscount);
        SetGlobalText("Text Old Price", "ITEM_SALE_BUY_BUTTON_DISCOUNT",
                      NumberUtils::GetDiscountNumeratorValue(price, numerator));
        SetActive("Event Tag", bool(event));
        // The percentage is what is left to pay, and the tag tells what is saved: 80 gives 100 -
        // 80 = 20. Without a discount the tag tells the gain in gems.
        SetText("Event Tag/Text", isDiscount ? GetGlobalText("ITEM_SALE_EVENT_DISCOUNT",
                                                             {100 - NumberUtils::GetDiscountPercentValue(numerator)})
                                             : DescribeBoost(ShopType::GEM_BAB_PROMOTION, numerator,
                                                             "ITEM_SALE_EVENT_PERCENT", "ITEM_SALE_EVENT_MULTIPLIER"));
    }

    ClientModels::PurchaseCreateProgressRequest GetTerms() const override {
        // The other event ids stay at their defaults, so only this shop's event is claimed for the
        // purchase.
        return {.gemBabPromotionShopMultiplyEventId = IdOf(event)};
    }

private:
    // Set by UpdateValues and empty when no event is running.
    EventRef event;
};
DESCRIBE(PopupItemSaleContentsController, PopupShopItemControllerBase)

// It is closed with true after a sale.
class PopupItemSaleController : public PopupView {
    OBJECT(PopupItemSaleController)

    void UpdateShop() {
        const BlackboardList groups = GetShopProductGroups(ShopType::GEM_BAB_PROMOTION);
        for (int index = 0; index < CELL_COUNT; ++index) {
            const Element cell = Find(fmt::format("Shop List/Shop Item {}", index + 1));
            // Cell 1 shows group 0, and so on; each cell is judged by the first product of its
            // group.
            const BlackboardList products = GetProductList(ItemAt(groups, index));
            // A cell whose product is missing or has no gems is hidden and skipped below, so fewer
            // than three groups do no harm.
            cell.SetActive(GetItemFromProduct(ItemAt(products, 0), ItemType::GEM));
            if (!cell.IsActive()) continue;
            cell.SetValue("productList", products);
            cell.SetValue("parentShop", Ref(sceneObject));
            cell.SetValue("_biContextID", GetContextId());
            // Last, because the cell works from the values that were just put on it.
            cell.Get<PopupShopItemControllerBase>()->Refresh();
        }
    }

protected:
    void SetUp() override {
        const Element background = Find("Background Image");
        // The background appears when its image has arrived, so no empty picture is seen while it
        // loads.
        background.SetWebImage(ReadValue<std::string>(GetShopBB(ShopType::GEM_BAB_PROMOTION), "imageUrl"),
                               [background] { background.SetActive(true); });
        // Reaches this popup because UpdateShop has entered it as the parent shop of its cells.
        OnEvent(PopupShopItemControllerBase::ON_PURCHASED, [this] { CloseWith(true); });
        FollowChanges(&PopupItemSaleController::UpdateShop);
        // Following covers later changes; this call fills the cells for the first time.
        UpdateShop();
    }

private:
    // Must match the cells in the scene, which are numbered from 1; groups beyond this count are
    // not shown.
    static constexpr int CELL_COUNT = 3;
};
DESCRIBE(PopupItemSaleController, PopupView, OPERATIONS(UpdateShop))

}
