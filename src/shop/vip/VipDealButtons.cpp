/*
 * Puts up the buttons that lead into the VIP deal and takes them away when it ends. A click on any
 * of them comes down to the same global event, ON_ENTER_VIP_DEAL; the free and paid lobby buttons
 * put analytics and a sound before it by overriding Enter. The lobby buttons read their deal anew
 * at each enabling, whereas the one on the screen of the tiers reads it once, in SetUp.
 */
#include "analytics/AEUtils.h"
#include "slot/engine/sound/GSManager.h"
#include "state/Screens.h"
#include "state/shop/Shops.h"
#include "state/shop/VipDeal.h"
#include "views/View.h"
#include "views/timers/EventTags.h"
#include "views/timers/SimpleReserveTimer.h"

// The ways into the VIP deal.
namespace Korvane {

namespace {

void EnterVipDeal() { EventSender::SendGlobalMetaEvent({VipDealV2::Events::ON_ENTER_VIP_DEAL}); }

// In the lobby, for as long as its deal runs and the player's tier is high enough.
class LobbyVipDealController : public View {
    OBJECT(LobbyVipDealController)

    void OnEnable() override {
        View::OnEnable();
        UpdateVariables();
    }

protected:
    virtual Blackboard* GetDeal() const { return BlackboardQueryUtils::GetActiveVipDealInfo(); }
    virtual void Enter() { EnterVipDeal(); }

    // Enter is virtual, so this pointer to the base method still runs the override of a derived
    // button.
    void SetUp() override { OnClick("", &LobbyVipDealController::Enter); }

private:
    void UpdateVariables() {
        const auto end = BlackboardQueryUtils::ReadValue<int64_t>(GetDeal(), "endTimestamp");
        if (end == 0) return Hide();
        if (const Element tag = Optional("Event Tag")) ShowEventTag(tag, end);
        // The timer is taken up again when the button is enabled anew, so timers don't pile up on
        // the object. It is set one past the end: for an end of 1000 the button hides at 1001.
        sceneObject->GetOrAdd<SimpleReserveTimer>()->SetReserveCallback(end + 1, Act<>(&LobbyVipDealController::Hide));
    }
    void Hide() {
        sceneObject->SetActive(false);
        EventSender::SendGlobalMetaEvent({"OnRefreshVipDeal"});
    }
};
DESCRIBE(LobbyVipDealController, View)

class LobbyVipFreeDealController : public LobbyVipDealController {
    OBJECT(LobbyVipFreeDealController)

protected:
    Blackboard* GetDeal() const override { return VipDealV2::Utils::GetActiveInfo(); }
    void Enter() override {
        // The click is logged as "pay" once the free half counts as viewed, and as "free" until
        // then.
        const char* const half = VipDealV2::Utils::GetIsViewed(VipDealKind::FREE) ? "pay" : "free";
        AEUtils::SendAE("client_click_vip_deal", {{"deal_type", half}, {"type", "Lobby"}});
        GSManager::Play(VipDealV2::Defines::SOUND_LOBBY_DEAL_BUTTON_CLICK);
        LobbyVipDealController::Enter();
    }
};
DESCRIBE(LobbyVipFreeDealController, LobbyVipDealController)

// It wears the badge that the server names, once that has come.
class LobbyVipPayDealController : public LobbyVipFreeDealController {
    OBJECT(LobbyVipPayDealController)

protected:
    void SetUp() override {
        // Without the base call the click would stay unbound.
        LobbyVipFreeDealController::SetUp();
        const Element badge = Find("Multiplier Web Image");
        // The element is captured by value, since the callback may run after SetUp has returned.
        badge.SetWebImage(VipDealV2::Utils::GetIconWebImageUrl(), [badge] { badge.SetActive(true); });
    }
};
DESCRIBE(LobbyVipPayDealController, LobbyVipFreeDealController)

// On the screen of the tiers: counts down, or tells which tier opens the deal.
class VipDealButtonController : public View {
    OBJECT(VipDealButtonController)

    void OnEndTimer() { sceneObject->SetActive(false); }

protected:
    void SetUp() override {
        // UpdateButton gives this event's name to the countdown, so the two strings must stay the
        // same.
        OnEvent("OnEndTimer", &VipDealButtonController::OnEndTimer);
        OnClick("", EnterVipDeal);
        UpdateButton();
    }

private:
    void UpdateButton() {
        const VipDealV2::RunningDeal deal = VipDealV2::GetRunningDeal();
        // Without a running deal, or inside a game, the button goes away just as it does at the
        // end of the countdown.
        if (!deal.info || BlackboardQueryUtils::IsIngame()) return OnEndTimer();
        Root().SetBool(!deal.IsLocked());
        SetActive("Remaining Timer", !deal.IsLocked());
        SetActive("Text", deal.IsLocked());
        // The return leaves a locked deal without countdown and badge.
        if (deal.IsLocked()) return SetGlobalText("Text", "VIP_REWARDS_VIP_DEAL_LOCK_TIER_TEXT", deal.minTier);

        auto timer = CountdownTo(deal.GetEnd());
        timer.caller = sceneObject;
        timer.endEvent = "OnEndTimer";
        MetaContextElementUtils::SetCommonRemainingTimer(Find("Remaining Timer"), timer);
        const Element badge = Find("Icon 10x");
        if (VipDealV2::Utils::GetActiveInfo() && VipDealV2::Utils::GetIsViewed(VipDealKind::FREE))
            badge.SetWebImage(VipDealV2::Utils::GetIconWebImageUrl(), [badge] { badge.SetActive(true); });
    }
};
DESCRIBE(VipDealButtonController, View, OPERATIONS(OnEndTimer))

}

}
