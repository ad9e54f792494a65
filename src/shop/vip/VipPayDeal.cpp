#include "analytics/BiEventUtils.h"
#include "core/text/StringTableUtils.h"
#include "shop/Shop.h"
#include "shop/vip/VipDealSelect.h"
#include "state/shop/Shops.h"
#include "state/shop/VipDeal.h"
#include "views/timers/RemainingTimerController.h"

// The half of the VIP deal that is for sale: three packs of coins, each of which can be bought once.
namespace Korvane {

namespace {

void ReportPayDealEntry(const char* afterFreeDeal) {
    AEUtils::SendAE("client_enter_vip_deal",
                    {{"type", VipDealV2::Utils::HasLeftFreeDeal() ? afterFreeDeal : "Lobby"}, {"deal_type", "pay"}});
}

void ShowPayDealBadge(const Element& badge) {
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
    int64_t GetDealTotalCredit(Blackboard* deal) const override { return VipDealV2::Utils::GetCoins(deal, true).total; }
};
DESCRIBE(VipPayDealSelectItemController, VipDealV2SelectItemControllerBase)

class VipPayDealSelectMainController : public VipDealV2SelectMainControllerBase {
    OBJECT(VipPayDealSelectMainController)

protected:
    void SetUp() override {
        VipDealV2SelectMainControllerBase::SetUp();
        ShowPayDealBadge(Find("Multiplier Web Image"));
        OnClick("Button Skip", &VipPayDealSelectMainController::SkipCoroutine);
    }
    bool IsPayDeal() const override { return true; }
    void SendEnterAE() const override { ReportPayDealEntry("From Free VIP Deal"); }
    Routine Finish() override {
        co_await Seconds(1);
        CloseWith(true);
    }

private:
    Routine SkipCoroutine() {
        AEUtils::SendAE("client_click_button", {{"button_name", "Pay VIP Deal SKIP"}, {"context_id", {}}});
        if (co_await RequestSelectItemCoroutine()) CloseWith(true);
    }
};
DESCRIBE(VipPayDealSelectMainController, VipDealV2SelectMainControllerBase)

class VipPayDealShopItemController : public View {
    OBJECT(VipPayDealShopItemController)

    void SetInfo(Blackboard* shown, const std::string& contextId) {
        deal = shown;
        Write("_biContextID", contextId);
        Write("_levelMultiplierType", "vipDeal");
        OnClick("Button Buy", &VipPayDealShopItemController::OnBuy);
        OnEvent("RefreshTier", &VipPayDealShopItemController::UpdateItemInfo);
        UpdateItemInfo();
    }

private:
    void UpdateItemInfo() {
        using namespace BlackboardQueryUtils;
        Blackboard* const product = ReadValue<Ref<Blackboard>>(deal, "product");
        const bool isSoldOut = ReadValue<bool>(deal, "isSoldOut");
        ShowVipDealCoins(Root(), deal, true);
        SetGlobalText("Button Buy/Text", "VIP_DEAL_SHOP_ITEM_BUY_PRICE", ReadValue<double>(product, "price"));
        SetGlobalText("VIP Point Text", "VIP_DEAL_SHOP_ITEM_RP",
                      ReadValue<int64_t>(GetItemFromProduct(product, ClientModels::ItemType::CREDIT), "rp"));
        Find("Button Buy").SetBool(!isSoldOut);
        SetActive("Sold Out", isSoldOut);
    }

    Routine OnBuy() {
        using BlackboardQueryUtils::ReadValue;
        const ShopUtils::Order order{
            ReadValue<Ref<Blackboard>>(deal, "product"),
            sceneObject,
            {.vipDealUuid = ReadValue<std::string>(deal, "dealUuid"), .vipDealInfoId = VipDealV2::Utils::GetInfoID()}};
        if (!co_await ShopUtils::Buy(order) || !deal) co_return;
        BlackboardUtils::SetOrCreateValue(deal, "isSoldOut", true);
        UpdateItemInfo();
    }

    Ref<Blackboard> deal;
};
DESCRIBE(VipPayDealShopItemController, View)

// It closes when the deal ends.
class VipPayDealShopMainController : public PopupView {
    OBJECT(VipPayDealShopMainController)

protected:
    void SetUp() override {
        ReportPayDealEntry("From Pay VIP Deal Select");
        ShowPayDealBadge(Find("Multiplier Web Image"));
        const std::string contextId = BiEventUtils::GenerateContextID();
        AEUtils::SendAEStoreOpened(ClientModels::ShopType::VIP_DEAL_V2, Read<int>("/vipDealInfoV2/shopId", 0),
                                   contextId, "vipDeal");
        InitCells(contextId);
        StartTimer();
    }

private:
    static constexpr int DEAL_COUNT = 3;

    // The greatest multiplier comes first.
    void InitCells(const std::string& contextId) const {
        BlackboardList deals = VipDealV2::Utils::GetDealList(true).Copy();
        std::ranges::stable_sort(deals, std::greater(), [](const Ref<Blackboard>& deal) {
            return BlackboardQueryUtils::ReadValue<int64_t>(deal, "multiplierNumerator");
        });
        for (int slot = 0; slot < DEAL_COUNT; ++slot) {
            const Element cell = Find(fmt::format("Shop Item {:02}", slot + 1));
            cell.SetActive(slot < std::ssize(deals));
            if (cell.IsActive()) cell.Get<VipPayDealShopItemController>()->SetInfo(deals[slot], contextId);
        }
    }

    void StartTimer() {
        const VipDealV2::RunningDeal deal = VipDealV2::GetRunningDeal();
        if (!deal.info) return Close();
        auto& timer = sceneObject->Add<RemainingTimerController>();
        timer.Init({.textElement = Ref<ContextElement>(Find("Text Timer")),
                    .timeFormatKey = "TIME_FORMAT_HHMMSS_TOTALHOUR",
                    .outputFormatKey = "VIP_DEAL_SHOP_TIMER",
                    .warningFormatKey = "VIP_DEAL_SHOP_TIMER_WARNING",
                    .useCommonTimer = true,
                    .callback = Act<>(&PopupView::Close)});
        timer.StartTimer(deal.GetEnd(), deal.GetWarning());
    }
};
DESCRIBE(VipPayDealShopMainController, PopupView)

}
