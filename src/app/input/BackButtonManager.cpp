/*
 * Sends a press of the back button to the action subscribed last. OnUpdate filters the presses and
 * OnBackButtonDown picks the action. The OnMetaUIEvent messages that BackButtonBlocker dispatches
 * when it is created and destroyed reach metaUIEventDelegates, which switches enableBackButton.
 */
#include "app/input/BackButtonManager.h"

#include "blackboard/BlackboardUtils.h"
#include "engine/describe/Describe.h"
#include "engine/ui/pointer/InputRouter.h"
#include "state/rules/TimeUtils.h"

namespace Korvane {

void BackButtonManager::OnCreate() {
    MessageDispatcher::Register("OnMetaUIEvent", Bind(&metaUIEventDelegates, &MessageDelegates::Delegate));
}

void BackButtonManager::OnDestroy() {
    MessageDispatcher::UnRegister("OnMetaUIEvent", Bind(&metaUIEventDelegates, &MessageDelegates::Delegate));
}

void BackButtonManager::SubscribeBackButton(Callback<void()> action, int ownerHash) {
    // A second action from the same owner is dropped, and the first keeps its place until it is
    // unsubscribed.
    if (!listeners.Contains(ownerHash)) listeners[ownerHash] = std::move(action);
}

void BackButtonManager::OnUpdate() {
    if (!enableBackButton || !InputRouter::IsBackPressed()) return;
    const int64_t now = TimeUtils::GetTimeStamp(), passed = now - lastBackButtonClickTime;
    // Only presses that count move the time: after one at 1000, 1400 is dropped and 1600 passes,
    // since 600 is over 500.
    if (0 <= passed && passed <= ANDROID_BACK_BUTTON_DELAY) return;  // less than none: the clock was set back
    lastBackButtonClickTime = now;
    OnBackButtonDown();
}

void BackButtonManager::OnBackButtonDown() {
    if (listeners.empty() || BlackboardUtils::FindVariable<bool>("/IsPlayingTutorial").Or(false)) return;
    const Callback<void()> newest = (listeners.end() - 1)->second;  // it may unsubscribe
    newest();
}

DESCRIBE(BackButtonManager, Component, OPERATIONS(ClearListenerStack))

namespace {

// Switches the back button off for as long as it exists.
class BackButtonBlocker : public Component {
    OBJECT(BackButtonBlocker)

    void OnCreate() override { MessageDispatcher::Dispatch("OnMetaUIEvent", {"OnDisableBackButton"}); }
    void OnDestroy() override { MessageDispatcher::Dispatch("OnMetaUIEvent", {"OnEnableBackButton"}); }
};
DESCRIBE(BackButtonBlocker, Component)

}

}
