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
        bool goesOn = Read<bool>("isEnter");
        if (goesOn && !Read<bool>("isPayDeal")) goesOn = co_await Show("VIP Free Deal Scene");
        if (goesOn && !Read<bool>("isVipDealShop")) goesOn = co_await Show("VIP Pay Deal Scene");
        if (goesOn) co_await Show("VIP Pay Deal Shop Scene");
        Close();
    }

    Task<bool> Show(const char* scene) {
        if (!VipDealV2::Utils::GetActiveInfo()) co_return false;
        co_return !(co_await ShowPopup(scene)).IsNone();
    }
};
DESCRIBE(VipDealVisit, PopupView)

}
