/*
 * Runs an event's tag, on which texts and the remaining time take turns, and marks it once its
 * deadline has come. Initialize clears the old tag, takes over the new one and starts both parts:
 * Change swaps the faces, while a reserve timer calls UpdateDeadline at the right moment.
 * isRunning lets OnEnable take both up again.
 */
#include "views/timers/EventTagController.h"

#include "engine/motion/animator/Animator.h"
#include "engine/object/SceneObject.h"
#include "engine/object/World.h"
#include "ui/context/ContextUtils.h"
#include "views/timers/SimpleReserveTimer.h"

namespace Korvane {

void EventTagController::Initialize(EventTag newTag) {
    Clear();
    // reserveTimer also tells whether the elements have been looked up, which is done once.
    if (!reserveTimer) InitContext();
    tag = std::move(newTag);
    // A delay or speed of 0 or less gives way to the default of a fresh EventTag.
    if (tag.changeDelay <= 0) tag.changeDelay = EventTag().changeDelay;
    if (tag.changeSpd <= 0) tag.changeSpd = EventTag().changeSpd;
    if (remainingTimerElement) MetaContextElementUtils::SetCommonRemainingTimer(remainingTimerElement, tag.timer);
    if (!tag.defaultText.empty()) ContextUtils::SetText(eventTextElement, tag.defaultText);
    // The mark comes two hours before the end: for 20:00 it is 18:00. Without a target the
    // deadline stays 0, as Clear has left it.
    if (tag.timer.targetTimestamp != 0) deadlineTimestamp = tag.timer.targetTimestamp - 2 * TimeUtils::ONE_HOUR_MS;
    isRunning = true;
    UpdateDeadline();
    ResetIndex();
}

void EventTagController::InitContext() {
    const auto find = [](ContextElement* parent, std::string_view name) {
        return ContextUtils::FindElement(parent, name, ContextSearchingType::ChildrenSearch);
    };
    const Ref root = Get<ContextElement>();
    root->UpdateContext(false);
    anim = Get<Animator>();
    eventTextElement = find(root, "Text");
    remainingTimerElement = find(root, "Remaining Timer");
    remainingTimerTextElement = find(remainingTimerElement, "Text");
    reserveTimer = sceneObject->GetOrAdd<SimpleReserveTimer>();
}

void EventTagController::Clear() {
    changing.Stop();
    isRunning = false;
    deadlineTimestamp = 0;
    tag.textList.clear();
    if (reserveTimer) reserveTimer->Stop();
    // With the deadline at 0 this only takes the mark off, and doesn't touch reserveTimer, which
    // may still be null.
    UpdateDeadline();
}

void EventTagController::ResetIndex() {
    changing.Stop();
    if (!isRunning) return;
    currentIndex = 0;
    ShowFace(0);
    const bool canChange = !tag.textList.empty() && eventTextElement && remainingTimerTextElement;
    // An inactive object starts nothing here; OnEnable calls this again.
    if (canChange && sceneObject->IsActiveInScene()) changing = Change();
}

void EventTagController::OnEnable() {
    if (isRunning) UpdateDeadline();
    ResetIndex();
}

void EventTagController::UpdateDeadline() {
    const bool isSet = deadlineTimestamp != 0;
    const bool isOver = isSet && deadlineTimestamp <= TimeUtils::GetTimeStamp();
    // Before the deadline it books itself for that moment, and the later call finds isOver true.
    if (isSet && !isOver)
        reserveTimer->SetReserveCallback(deadlineTimestamp, Bind(this, &EventTagController::UpdateDeadline));
    if (anim) anim->SetBool("Deadline", isOver);
}

void EventTagController::SetFaceScale(float scale) {
    const auto& face = IsTimer(currentIndex) ? remainingTimerTextElement : eventTextElement;
    face->sceneObject->transform.scale = {scale, scale, scale};
}

void EventTagController::ShowFace(int face) {
    if (tag.textList.empty()) return;
    if (!IsTimer(face)) ContextUtils::SetText(eventTextElement, tag.textList[face]);
    const auto show = [](ContextElement* element, bool isShown) {
        if (!element) return;
        element->sceneObject->SetActive(isShown);
        element->sceneObject->transform.scale = isShown ? Vector3(1, 1, 1) : Vector3();
    };
    show(eventTextElement, !IsTimer(face));
    show(remainingTimerTextElement, IsTimer(face));
}

Routine EventTagController::Change() {
    // changeSpd is the length of a whole change in seconds: with 0.4, a face shrinks for 0.2 and
    // the next grows for 0.2.
    const float half = tag.changeSpd / 2;
    for (bool grows = false;; grows = !grows) {
        // The index rises until IsTimer holds for it, then returns to 0.
        if (!grows) co_await Seconds(tag.changeDelay);
        else ShowFace(currentIndex = IsTimer(currentIndex) ? 0 : currentIndex + 1);
        for (float passed = 0; passed < half; passed += World::Current().clock.delta) {
            SetFaceScale(grows ? passed / half : 1 - passed / half);
            co_await NextFrame();
        }
        // The loop ends short of the full scale, so it is set outright.
        SetFaceScale(grows ? 1 : 0);
    }
}

DESCRIBE(EventTagController, Component)

}
