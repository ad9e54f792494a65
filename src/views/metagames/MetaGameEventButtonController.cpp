/*
 * Runs what a feature's buttons have in common: clicks, timer, badge, lock, balloon and the
 * arrival of what a spin has earned. An earning event either refreshes the content at once or
 * starts a subclass's effect, as a rule FlyIn, which ends in FinishItemEarning. That refreshes the
 * content, drops the earning from the blackboard and then tells the group. isItemEarning is set
 * from the start of a flight to that point, so OnDisable knows whether it has one to end.
 */
#include "views/metagames/MetaGameEventButtonController.h"

#include "analytics/BiEventUtils.h"
#include "app/objects/MetaObjectUtils.h"
#include "blackboard/BlackboardTree.h"
#include "core/math/TweenUtils.h"
#include "core/text/StringTableUtils.h"
#include "engine/base/Log.h"
#include "events/AsyncActionUtils.h"
#include "events/Trigger.h"
#include "slot/engines2/meta/MetaGameAppearTransforms.h"
#include "state/Screens.h"
#include "state/metagames/MetaGameNames.h"
#include "views/MetaContextElementUtils.h"
#include "views/effects/DeferredSetters.h"
#include "views/metagames/MetaGameTimer.h"

namespace Korvane {

void MetaGameEventButtonController::SetUp() {
    metaGameType = Read<MetaGameType>("metaGameType", MetaGameType::NONE);
    ignoreSpeechBalloon = Read<bool>("ignoreSpeechBalloon", false);
    // DisplayBalloon waits for the group's opening and closing under this type.
    RegisterHandleEventType("OnMetaUIEvent");
    OnEvent("OnEarnMetaGameItem", &MetaGameEventButtonController::PlayMetaGameItemEarningEffect);
    OnEvent("UpdateMetaGameItemEarningInstantly", &MetaGameEventButtonController::OnCompleteItemEarning);
    // The reports of a visit share the context of the click that it begins with.
    OnButtonClick([this] { Write("_biContextID", BiEventUtils::GenerateContextID()); });
    if (!BlackboardQueryUtils::IsIngame()) return;

    OnButtonClick([this] { EventSender::SendGlobalMetaEvent({"OnClickInGameMetaGameIcon", 0, Ref(sceneObject)}); });
    if (const auto& places = MetaGameAppearTransformManager::Instance())
        earningItemRootArea = places->GetTransform("EarningItemRoot", -1);
    SetUpBetUpBalloon();
}

// An earning under way is ended here at once, so the group still gets the event it waits for.
// Without one nothing is sent.
void MetaGameEventButtonController::OnDisable() {
    View::OnDisable();
    if (!isItemEarning) return;
    // Comes first, since FinishItemEarning forgets the effect.
    Destroy(earnEffectObj);
    FinishItemEarning();
}

// The false keeps earlier listeners, so the context id, the report to the group and a subclass's
// own action can share one button.
void MetaGameEventButtonController::AddClick(Callback<void()> action) const {
    MetaContextElementUtils::SetClickable(GetButtonClickable(), std::move(action), false);
}

bool MetaGameEventButtonController::ShowRemainingTime(int64_t endTimestamp) const {
    const Element area = Find("Timer Area");
    return MetaGameUtils::UpdateMetaGameRemainingTimer(area, area.Find("Remaining Timer"), endTimestamp);
}

void MetaGameEventButtonController::ShowBadge(int count, bool isNew) const {
    MetaObjectUtils::UpdateBadge(Find("Badge Area"), isNew, count);
}

// Level 12 writes "12"; level 0 empties the text, so no earlier number stays.
void MetaGameEventButtonController::ShowLock(bool isLocked, int level) const {
    SetActive("Lock", isLocked);
    SetText("Lock/Text", level > 0 ? std::to_string(level) : "");
}

Routine MetaGameEventButtonController::FlyIn(std::string bundleName, std::string assetName, float seconds,
                                             std::string origin) {
    isItemEarning = true;
    const Ref effect = MetaObjectUtils::MakePrefab(bundleName, assetName, earningItemRootArea);
    earnEffectObj = effect;
    // If the template can't be made, only the flight is skipped: the earning still arrives, and
    // the group isn't left waiting.
    if (effect) {
        const auto& places = MetaGameAppearTransformManager::Instance();
        // Without an origin, or when its place isn't found, the flight starts where the effect was
        // made.
        const SceneObject* const start = places && !origin.empty() ? places->GetTransform(origin, -1) : nullptr;
        co_await AsyncActionUtils::ApplyMovement(this, effect, (start ? *start : *effect).WorldPosition(),
                                                 sceneObject->WorldPosition(), seconds,
                                                 TweenUtils::VectorTweenCollectMove);
        Destroy(effect);
    }
    if (Animator* const animator = GetAnimator(); animator && animator->HasParameter("Earn"))
        animator->SetTrigger("Earn");
    // An override must lead to FinishItemEarning itself, or the earning stays open.
    OnArriveEarningMetaGameItem();
}

void MetaGameEventButtonController::FinishItemEarning() {
    isItemEarning = false;
    earnEffectObj = nullptr;
    OnCompleteItemEarning();
    EventSender::SendGlobalMetaEvent({"OnFinishGettingMetaGameItem"});
}

// The refresh comes first, while earningItemInfo can still be read. When called for an instant
// update, this sends the group no finishing event.
void MetaGameEventButtonController::OnCompleteItemEarning() {
    UpdateMetaItemInfo();
    ClearEarningItemInfo();
}

void MetaGameEventButtonController::ClearEarningItemInfo() {
    BlackboardUtils::DestroyBlackboard(&Board(), "earningItemInfo");
}

void MetaGameEventButtonController::SetUpBetUpBalloon() {
    if (!Optional("Bet Up Speech Balloon")) return;
    std::string eventName;
    if (metaGameType != MetaGameType::NONE) eventName = BlackboardQueryUtils::GetMetaGameEventName(metaGameType);
    // The name for the button's own type goes first; this is the fallback for NONE or a type
    // without a name.
    if (eventName.empty()) eventName = BlackboardQueryUtils::GetMetaGameEventName();
    if (eventName.empty()) return Log::Error("MetaGameEventButtonController eventName parse error.");
    OnEvent("ShowBetUpBalloon",
            [this, text = StringTableUtils::GetGlobalText("META_GAME_BET_UP_BALLOON_TEXT", {eventName})] {
                ShowBalloon(text, BET_UP_BALLOON_DELAY);
            });
}

Routine MetaGameEventButtonController::DisplayBalloon(std::string text, float delay, float seconds) {
    const Element shown = Optional("Bet Up Speech Balloon");
    EventTrigger closed(this, "OnMetaUIEvent", "OnCloseMetaEventGroup");
    TimerTrigger over(delay);
    // A group that closes during the delay keeps the balloon from showing at all.
    co_await WaitUntilTrigger(&closed, &over);
    if (!closed.IsTrigger()) {
        shown.Find("Text").SetText(text);
        MetaContextElementUtils::SetPropertySafty(shown, true);
        // The same timer now measures the display: with a delay of 1 and 2.5 seconds to show, the
        // balloon is gone after 3.5.
        over.Reset(seconds);
        EventTrigger opened(this, "OnMetaUIEvent", "OnOpenMetaEventGroup");
        co_await WaitUntilTrigger(&closed, &opened, &over);
    }
    MetaContextElementUtils::SetPropertySafty(shown, false);
}

// Stopping the routine skips its last step, so the balloon has to be hidden here.
void MetaGameEventButtonController::HideBalloon() {
    if (!balloon.IsRunning()) return;
    balloon.Stop();
    MetaContextElementUtils::SetPropertySafty(Optional("Bet Up Speech Balloon"), false);
}

DESCRIBE(MetaGameEventButtonController, View, OPERATIONS(UpdateMetaItemInfo))

// Stands for a feature's button while that loads, and takes its events.
class MetaGameLoadingButtonController : public EventBehaviour {
    OBJECT(MetaGameLoadingButtonController)
};
DESCRIBE(MetaGameLoadingButtonController, EventBehaviour)

}
