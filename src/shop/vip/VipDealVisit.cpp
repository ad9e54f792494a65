#include "state/shop/VipDeal.h"
#include "views/PopupView.h"

namespace Korvane {

// The stage of the VIP deal, on which its screens follow each other from the first that the player hasn't seen.
class VipDealVisit : public PopupView {
    OBJECT(VipDealVisit)

protected:
    void SetUp() override { Visit(); }
    void OnClose() override {
        BlackboardQueryUtils::StateValue<bool>{"/isSimpleMenuButtons"}.Set(false);
        EventSender::SendGlobalMetaEvent({"OnRefreshVipDeal"});
    }

private:
    Routine Visit() {
        EventSender::SendEvent(GetCaller(), {"StartLoadScene"});
        co_await Seconds(0.2f);
        const bool isV2 = Read<bool>("isVipDealV2");
        bool goesOn = Read<bool>("isEnter");
        if (goesOn && isV2 && !Read<bool>("isPayDeal")) goesOn = co_await Show("VIP Free Deal Scene");
        if (goesOn && !Read<bool>("isVipDealShop"))
            goesOn = co_await Show(isV2 ? "VIP Pay Deal Scene" : "VIP Deal Scene");
        if (goesOn) co_await Show(isV2 ? "VIP Pay Deal Shop Scene" : "VIP Deal Shop Scene");
        Close();
    }

    Task<bool> Show(const char* scene) {
        if (!VipDealV2::GetRunningDeal().info) co_return false;
        co_return !(co_await ShowPopup(scene)).IsNone();
    }
};
DESCRIBE(VipDealVisit, PopupView)

}
