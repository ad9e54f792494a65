#include "app/popup/ShopScene.h"
#include "events/EventSender.h"
#include "state/metagames/VipLounge.h"
#include "views/PopupView.h"
#include "views/metagames/MetaGameDoor.h"

namespace Korvane {

using namespace BlackboardQueryUtils;
using namespace VipLounge::Utils;

// Tells of a new badge, and leads into the lounge.
class VipLoungeWelcomePopup : public PopupView {
    OBJECT(VipLoungeWelcomePopup)

protected:
    void SetUp() override {
        for (int i = 0; i < 2; ++i) SetActive(fmt::format("Badges/Badge {}/Icon", i + 1), i < BadgeCount());
        SetGlobalText("Text Expires", "VIP_LOUNGE_WELCOME_EXPIRE_DATE", GetExpireDate());
        SetActive("Text Bottom Info", BadgeCount() < 2);
        SetGlobalText("Text Bottom Info", "VIP_LOUNGE_WELCOME_BOTTOM_INFO", MaxLoungePoint(),
                      GetTimeStampToTimeString(LoungeOpenTimeMillisec()));
        OnClick("Button Check", &VipLoungeWelcomePopup::Check);
        SendAE("client_vip_lounge_popup", {{"popup_name", "vip_lounge_open"}});
    }

private:
    void Check() {
        MetaGameDoor::Find(MetaGameType::VIP_LOUNGE)->Open(GetCaller(), {{"enterType", "lounge_open_popup"}});
        EventSender::SendGlobalMetaEvent({"OnVIPLoungeWelcomeJoin"});
        Close();
    }
};
DESCRIBE(VipLoungeWelcomePopup, PopupView)

// The lounge's event is over while the benefits go on, or these are over too.
class VipLoungeEndPopup : public PopupView {
    OBJECT(VipLoungeEndPopup)

protected:
    void SetUp() override {
        if (GetExpireDate().empty()) SetGlobalText("Text Expires", "VIP_LOUNGE_POPUP_BADGES_ENDED");
        else SetGlobalText("Text Expires", "VIP_LOUNGE_POPUP_EVENT_END_EXPIRE_DATE", GetExpireDate());
        SendAE("client_vip_lounge_popup", {{"popup_name", "vip_lounge_ended"}});
    }
};
DESCRIBE(VipLoungeEndPopup, PopupView)

// How points are earned, with the ways there.
class VipLoungeEarningPointPopup : public PopupView {
    OBJECT(VipLoungeEarningPointPopup)

protected:
    void SetUp() override {
        for (const char* const challenge :
             {"QUALIFIED_SPINS", "REACH_LEVEL", "COLLECT_SHOP_BONUS", "COLLECT_TIME_BONUS", "COLLECT_LUCKY_SPIN"}) {
            const auto points =
                Read<int64_t>(std::string("/values/misc/VIP_LOUNGE_MISC/CHALLENGE_VALUES/") + challenge, 0);
            Find(challenge).Find("Text Count").SetGlobalText("VIP_LOUNGE_EARNING_POINTS", points);
        }
        const int spins = Read<int>("mainBB/cumulatedSpinCount", 0), enough = CumulativeSpinMax();
        SetGlobalText("QUALIFIED_SPINS/Text", "VIP_LOUNGE_EARNING_POINT_PLAY_CONTENT_CELL_QUALIFIED_SPINS_TITLE",
                      enough, Read<int64_t>("mainBB/qualifiedBetAmount", 0));
        Find("QUALIFIED_SPINS/Gauge").SetFloat(enough > 0 ? static_cast<float>(spins) / static_cast<float>(enough) : 0);
        SetGlobalText("QUALIFIED_SPINS/Gauge/Text", "A_PER_B", spins, enough);
        OnClick("Others/Button Coin Shop", [this] { OpenShop(true); });
        OnClick("Others/Button Gem Shop", [this] { OpenShop(false); });
        OnClick("Others/Button Daily Spin", [this] { OpenPopup("Daily Spin Scene"); });
        SendAE("client_vip_lounge_popup", {{"popup_name", "vip_lounge_earning_points"}});
    }

private:
    Routine OpenShop(bool isCoinShop) {
        co_await MetaPopupUtils::OpenYieldingShopSceneCoroutine({.caller = sceneObject, .isCoinShop = isCoinShop});
    }
};
DESCRIBE(VipLoungeEarningPointPopup, PopupView)

}
