#pragma once

#include "core/events/MessageDelegates.h"
#include "core/singleton/WeakComponentSingleton.h"

namespace Korvane {

// Lets the phone's back button close what is on top: whoever opens subscribes, and unsubscribes when it closes. Presses
// that follow within half a second don't count, nor does any during the tutorial.
class BackButtonManager : public WeakComponentSingleton<BackButtonManager> {
    OBJECT(BackButtonManager)

    static constexpr int64_t ANDROID_BACK_BUTTON_DELAY = 500;

    // Each owner has one action, the first it gives.
    void SubscribeBackButton(Callback<void()> action, int ownerHash);
    void UnSubscribeBackButton(int ownerHash) { listeners.Remove(ownerHash); }
    void ClearListenerStack() { listeners.clear(); }
    // Calls the newest of the actions.
    void OnBackButtonDown();

    void OnCreate() override;
    void OnUpdate() override;
    void OnDestroy() override;

private:
    void OnEnableBackButton(const EventData&) { enableBackButton = true; }
    void OnDisableBackButton(const EventData&) { enableBackButton = false; }

    OrderedMap<int, Callback<void()>> listeners;  // the newest last
    int64_t lastBackButtonClickTime = 0;
    bool enableBackButton = true;
    MessageDelegates metaUIEventDelegates{
        {{"OnEnableBackButton", Bind(this, &BackButtonManager::OnEnableBackButton)},
         {"OnDisableBackButton", Bind(this, &BackButtonManager::OnDisableBackButton)}}};
};

}
