/*
 * Drives the selection of a paid VIP deal and the shop popup that sells the deals. The popup ranks
 * the deals by worth, gives one to each of its slots and starts a countdown. A cell of the popup
 * keeps its deal, draws it again on changes, and after a purchase marks it as sold out in the same
 * blackboard that it draws from. The kind, a field of both the selection and the popup, decides
 * which deals are listed and which ids are reported.
 */
#include "analytics/BiEventUtils.h"
#include "core/text/StringTableUtils.h"
#include "shop/Shop.h"
#include "shop/vip/VipDealSelect.h"
#include "state/shop/Shops.h"
#include "views/timers/RemainingTimerController.h"
#include "wire/enums/Lobby.h"

// The VIP deals that are for sale: three packs of coins, each of which can be bought once. In the first form one may be
// free.
namespace Korvane {

namespace {

// The caller's text is sent only while HasLeftFreeDeal() holds; otherwise the type is "Lobby",
// whichever screen reports.
void ReportPayDealEntry(const char* afterFreeDeal) {
    AEUtils::SendAE("client_enter_vip_deal",
                    {{"type", VipDealV2::Utils::HasLeftFreeDeal() ? afterFreeDeal : "Lobby"}, {"deal_type", "pay"}});
}

// The badge is switched on by the callback given to SetWebImage(), not here, so it doesn't show
// ahead of its picture. For a kind other than PAID nothing is requested and the badge stays as it
// is.
void ShowPayDealBadge(const Element& badge, VipDealKind kind) {
    if (kind == VipDealKind::PAID)
        badge.SetWebImage(VipDealV2::Utils::GetIconWebImageUrl(), [badge] { badge.SetActive(true); });
}

}

class VipPayDealSelectItemController : public VipDealV2SelectItemControllerBase {
    OBJECT(VipPayDealSelectItemController)

protected:
    std::string GetSelectCellText(Blackboard* deal) const override {
        return StringTableUtils::GetGlobalText("VIP_DEAL_ITEM_PRICE",
                                               {BlackboardQueryUtils::ReadValue<double>(deal, "product/price")});
    }
    // The coins are worked out as for PAID, whatever kind the screen around the cell has.
    int64_t GetDealTotalCredit(Blackboard* deal) const override {
        return VipDealV2::Utils::GetCoins(deal, VipDealKind::PAID).total;
    }
};
DESCRIBE(VipPayDealSelectItemController, VipDealV2SelectItemControllerBase)

class VipPayDealSelectMainController : public VipDealV2SelectMainControllerBase {
    OBJECT(VipPayDealSelectMainController)

protected:
    void SetUp() override {
        VipDealV2SelectMainControllerBase::SetUp();
        ShowPayDealBadge(Find("Multiplier Web Image"), kind);
        OnClick("Button Skip", &VipPayDealSelectMainController::SkipCoroutine);
    }
    VipDealKind GetKind() const override { return kind; }
    void SendEnterAE() const override { ReportPayDealEntry("From Free VIP Deal"); }
    Routine Finish() override {
        // When RevealFreeDeal() yields false, a second passes first, so that the screen doesn't
        // close at once. CloseWith(true) gives the same result as a successful skip.
        if (!co_await RevealFreeDeal()) co_await Seconds(1);
        CloseWith(true);
    }

private:
    // The click is reported before the request, so it counts even if the request fails. Only a
    // request that yields true closes the screen; otherwise it stays open.
    Routine SkipCoroutine() {
        AEUtils::SendAE("client_click_button", {{"button_name", "Pay VIP Deal SKIP"}, {"context_id", {}}});
        if (co_await RequestSelectItemCoroutine()) CloseWith(true);
    }

    VipDealKind kind = VipDealKind::PAID;
};
DESCRIBE(VipPayDealSelectMainController, VipDealV2SelectMainControllerBase, FIELDS(kind))

class VipPayDealShopItemController : public View {
    OBJECT(VipPayDealShopItemController)

    void SetInfo(Blackboard* shown, VipDealKind itsKind, const std::string& contextId) {
        // Both must be set before UpdateItemInfo() runs below, since it reads them without a
        // check.
        deal = shown;
        kind = itsKind;
        // This is the id that the popup sent when it reported the opened store, so what the cell
        // reports can be matched to that opening.
        Write("_biContextID", contextId);
        Write("_levelMultiplierType", "vipDeal");
        // Both buttons lead to the same method: OnBuy() tells free from paid by the deal, not by
        // the button.
        for (const char* const button : {"Button Buy", "Button Free"})
            OnClick(button, &VipPayDealShopItemController::OnBuy);
        FollowChanges(&VipPayDealShopItemController::UpdateItemInfo);
        UpdateItemInfo();
        ActiveDealCoroutine();
    }

private:
    // Keeps the multiplier hidden for the first second. SetInfo() starts this without waiting for
    // it.
    Routine ActiveDealCoroutine() {
        SetActive("Multiplier", false);
        co_await Seconds(1);
        SetActive("Multiplier", true);
    }

    void UpdateItemInfo() {
        using namespace BlackboardQueryUtils;
        Blackboard* const product = ReadValue<Ref<Blackboard>>(deal, "product");
        const bool isSoldOut = ReadValue<bool>(deal, "isSoldOut"), isFree = ReadValue<bool>(deal, "isFree");
        ShowVipDealCoins(Root(), deal, kind);
        ShowVipDealPrice(Root(), "VIP Point Text", isFree, ReadValue<double>(product, "price"),
                         ReadValue<int64_t>(GetItemFromProduct(product, ClientModels::ItemType::CREDIT), "rp"));
        // Only the button that fits isFree is set here: true while the deal can be bought, false
        // once it is sold. "Sold Out" gets the opposite value.
        Find(isFree ? "Button Free" : "Button Buy").SetBool(!isSoldOut);
        SetActive("Sold Out", isSoldOut);
    }

    Routine OnBuy() {
        using BlackboardQueryUtils::ReadValue;
        // The order is filled completely before the wait, so the purchase doesn't read the deal
        // again while it runs.
        const ShopUtils::Order order{
            ReadValue<Ref<Blackboard>>(deal, "product"),
            sceneObject,
            {.vipDealUuid = ReadValue<std::string>(deal, "dealUuid"),
             .vipDealInfoId = VipDealV2::Utils::GetInfoID(kind)},
            ReadValue<bool>(deal, "isFree") ? ShopUtils::Payment::FreeVipDeal : ShopUtils::Payment::Price};
        // The deal is tested after the purchase because it may have gone during the wait. A failed
        // purchase leaves the cell unchanged.
        if (!co_await ShopUtils::Buy(order) || !deal) co_return;
        // Marked here at once, because UpdateItemInfo() reads this very value and would otherwise
        // still offer the deal.
        BlackboardUtils::SetOrCreateValue(deal, "isSoldOut", true);
        UpdateItemInfo();
    }

    Ref<Blackboard> deal;
    VipDealKind kind = VipDealKind::PAID;
};
DESCRIBE(VipPayDealShopItemController, View)

class VipPayDealShopMainController : public PopupView {
    OBJECT(VipPayDealShopMainController)

protected:
    void SetUp() override {
        ReportPayDealEntry("From Pay VIP Deal Select");
        ShowPayDealBadge(Find("Multiplier Web Image"), kind);
        // One id for this opening, shared by the report below and the cells.
        const std::string contextId = BiEventUtils::GenerateContextID();
        const bool isFirstForm = kind == VipDealKind::FIRST_FORM;
        AEUtils::SendAEStoreOpened(isFirstForm ? ClientModels::ShopType::VIP_DEAL : ClientModels::ShopType::VIP_DEAL_V2,
                                   Read<int>(isFirstForm ? "/vipDealInfo/shopId" : "/vipDealInfoV2/shopId", 0),
                                   contextId, "vipDeal");
        InitCells(contextId);
        StartTimer();
    }

private:
    // In the first form the best stands in the middle.
    void InitCells(const std::string& contextId) const {
        // Slots in the order of rank: in FIRST_FORM rank 0 goes to "Shop Item 02", rank 1 to "Shop
        // Item 01" and rank 2 to "Shop Item 03".
        const std::array slots = kind == VipDealKind::FIRST_FORM
                                     ? std::array{"Shop Item 02", "Shop Item 01", "Shop Item 03"}
                                     : std::array{"Shop Item 01", "Shop Item 02", "Shop Item 03"};
        const BlackboardList deals = VipDealV2::Utils::GetDealsByWorth(kind);
        for (int rank = 0; const char* const slot : slots) {
            const Element cell = Find(slot);
            // A rank past the end of the list gives an empty Ref: with two deals, the slot of rank
            // 2 is hidden and gets no info.
            const Ref deal = BlackboardQueryUtils::ItemAt(deals, rank++);
            cell.SetActive(deal);
            if (deal) cell.Get<VipPayDealShopItemController>()->SetInfo(deal, kind, contextId);
        }
    }

    void StartTimer() {
        const VipDealV2::RunningDeal deal = VipDealV2::GetRunningDeal();
        // Without a running deal there is no end to count down to, so the popup closes instead of
        // selling.
        if (!deal.info) return Close();
        auto& timer = sceneObject->Add<RemainingTimerController>();
        timer.Init({.textElement = Ref<ContextElement>(Find("Text Timer")),
                    .timeFormatKey = "TIME_FORMAT_HHMMSS_TOTALHOUR",
                    .outputFormatKey = "VIP_DEAL_SHOP_TIMER",
                    .warningFormatKey = "VIP_DEAL_SHOP_TIMER_WARNING",
                    .useCommonTimer = true});
        timer.StartTimer(deal.GetEnd(), deal.GetWarning());
    }

    VipDealKind kind = VipDealKind::PAID;
};
DESCRIBE(VipPayDealShopMainController, PopupView, FIELDS(kind))

}
