#include "app/loading/MetaBundleUtils.h"
#include "app/objects/MetaObjectUtils.h"
#include "app/popup/MetaInterruptionManager.h"
#include "core/math/TweenUtils.h"
#include "engine/base/Log.h"
#include "engine/object/World.h"
#include "events/AsyncActionUtils.h"
#include "state/Features.h"
#include "state/Lists.h"
#include "state/metagames/VipLounge.h"
#include "state/rules/NumberUtils.h"
#include "state/rules/TimeUtils.h"
#include "views/PopupView.h"

namespace Korvane {

// By how much the lounge has raised what was just collected. It flies there, over everything else.
class PopupVIPLoungeRewardController : public View {
    OBJECT(PopupVIPLoungeRewardController)

    float anchorMovementTime = 0.2f;

protected:
    void SetUp() override {
        const int64_t numerator =
            BlackboardQueryUtils::GetVIPLoungeVelmoraRewardNumerator(Read<std::string>("benefit"));
        SetText("Anchor/Text Progress", fmt::format("+ {}%", NumberUtils::GetAdditionalPercent(numerator)));
        MoveAnchor();
    }

private:
    Routine MoveAnchor() {
        co_await RealSeconds(1.5f);
        SceneObject* const anchor = Find("Anchor").GetObject();
        if (const auto target = Read<Ref<SceneObject>>("endTransform", nullptr))
            co_await AsyncActionUtils::ApplyMovement(this, anchor, anchor->WorldPosition(), target->WorldPosition(),
                                                     anchorMovementTime, TweenUtils::VectorTweenLinear);
        EventSender::SendCalleeCallback(sceneObject, {"OnVIPLoungeRewardArrived"});
        Destroy(sceneObject);
    }
};
DESCRIBE(PopupVIPLoungeRewardController, View, FIELDS(anchorMovementTime))

// The lobby's link to the VIP lounge: it welcomes who has earned a badge, and takes the badges when their time is over.
class VIPLoungeController : public View {
    OBJECT(VIPLoungeController)

    // Who is named by the event hears "OnCloseWelcomePopup" when there is nothing, or no longer anything, to show.
    void CheckWelcomePopup(const EventData& event) {
        if (!welcoming.IsRunning() && BlackboardQueryUtils::IsVipLoungeBadgeEarned(false)) welcoming = Welcome();
        AnswerAfterWelcome(event.value.To<Ref<SceneObject>>());
    }

    // In place of one that is still open. What the lounge has added flies to the target, which hears
    // "OnVIPLoungeRewardArrived". It may name another benefit than that for the lobby's gifts.
    void CreateLoungeRewardPopup(Ref<SceneObject> target) {
        CloseLoungeRewardPopup(Read<Ref<SceneObject>>("popupObj", nullptr));
        const Ref made = MetaObjectUtils::MakeScene("Popup VIP Epic Lounge Reward Scene",
                                                    MetaPopupUtils::PopupManagerInteractionTransform());
        if (made) {
            Blackboard* const told = target ? Blackboard::Of(*target) : nullptr;
            Blackboard::Of(*made)->SetValue("endTransform", target);
            Blackboard::Of(*made)->SetValue(
                "benefit", BlackboardQueryUtils::ReadValue<std::string>(told, "loungeBenefit", "LOBBY_BONUS"));
            MetaObjectUtils::SetCalleeCaller(*made, target);
        }
        Write("popupObj", made);
    }
    void CloseLoungeRewardPopup(Ref<SceneObject> popup) { MetaPopupUtils::ClosePopup(popup); }

    void SendOnUpdateVipLoungeinfo() { EventSender::SendGlobalMetaEvent({"OnUpdateVipLoungeInfo"}); }
    void TestRewardPopup(Ref<SceneObject> target) {
        if (!target) target = World::Current().Find("Horizontal Group 1/Button Time Bonus");
        EventSender::SendGlobalEvent({"OnVIPLoungeReward", 0, target});
    }

protected:
    void SetUp() override {
        OnMetaEvent("CheckVipLoungeOpen", &VIPLoungeController::CheckWelcomePopup);
        OnEvent("OnVIPLoungeReward", [this](const EventData& event) {
            if (BlackboardQueryUtils::IsVipLoungeActiveBenefit())
                CreateLoungeRewardPopup(event.value.To<Ref<SceneObject>>());
        });
        ExpireBadges();
    }

private:
    Routine Welcome() {
        const MetaInterruption telling("VIP Lounge");  // while it loads, too
        const List<std::string> bundles{"mgviploungecommon"};
        if (!co_await MetaBundleUtils::LoadContentBundleCoroutine({bundles})) {
            BlackboardQueryUtils::IsVipLoungeBadgeEarned(true);  // or each turn would try again
            co_return Log::Error("The welcome to the lounge can't be loaded.");
        }
        BlackboardQueryUtils::AddUsingMetaBundles(bundles);
        const Ref popup = OpenPopup({"mgviploungecommon", "Popup VIP Lounge Welcome Scene"});
        if (co_await PopupView::IsSeenOutUnasked(popup)) BlackboardQueryUtils::IsVipLoungeBadgeEarned(true);
    }
    Routine AnswerAfterWelcome(Ref<SceneObject> caller) {
        while (welcoming.IsRunning()) co_await NextFrame();
        EventSender::SendEvent(caller, {"OnCloseWelcomePopup"});
    }

    // At their very moment, which a new badge puts off.
    Routine ExpireBadges() {
        constexpr int64_t LONGEST_WAIT = 1000;  // one may come meanwhile
        while (true) {
            const int64_t left = VipLounge::Utils::BenefitEndTimestamp() - TimeUtils::GetTimeStamp();
            if (left <= 0) BlackboardQueryUtils::SetBadgeCount(0);
            co_await RealSeconds(static_cast<float>(left > 0 ? std::min(left, LONGEST_WAIT) : LONGEST_WAIT) / 1000);
        }
    }

    SoleRoutine welcoming;
};
DESCRIBE(VIPLoungeController, View,
         OPERATIONS(CreateLoungeRewardPopup, CloseLoungeRewardPopup, SendOnUpdateVipLoungeinfo, TestRewardPopup))

}
