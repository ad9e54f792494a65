/*
 * Tells a tap from a hold by a routine that starts on the press: if it still runs at the release,
 * that was a tap and plays once; if it has run out, automatic play has begun. A press during
 * automatic play starts no such routine; its release ends that play instead.
 */
#include "views/metagames/CommonMetaGamePlayButton.h"

#include "engine/ui/canvas/CanvasGroup.h"
#include "engine/ui/control/Control.h"
#include "engine/ui/pointer/Hold.h"
#include "events/EventSender.h"
#include "slot/engine/sound/GSManager.h"
#include "ui/popup/Popup.h"
#include "ui/popup/PopupManager.h"

namespace Korvane {

void CommonMetaGamePlayButton::Init(Ref<SceneObject> newOwner, std::string newPlayEventName) {
    owner = std::move(newOwner);
    playEventName = std::move(newPlayEventName);
}

bool CommonMetaGamePlayButton::PlaysOn() const {
    // Outside of a popup nothing counts as lying over the button.
    const Popup* const screen = sceneObject->GetAbove<Popup>();
    return isAutoPlay && (!screen || PopupManager::Instance()->Peek() == screen);
}

void CommonMetaGamePlayButton::SetReady(bool value) {
    isReady = value;
    ShowReady();
}

void CommonMetaGamePlayButton::SetAutoPlay(bool value) {
    isAutoPlay = value;
    if (autoSign) autoSign->SetActive(value);
    ShowReady();
}

void CommonMetaGamePlayButton::ShowReady() const {
    // Stays pressable during automatic play even when not ready, or no tap could end it.
    if (auto* const control = Get<Control>()) control->SetInteractable(isReady || isAutoPlay);
}

bool CommonMetaGamePlayButton::IsInteractable() const {
    const auto* const control = Get<Control>();
    return !control || control->GetInteractable();
}

void CommonMetaGamePlayButton::OnPress(PointerEvent&) {
    // Noted at the press, not at the release: otherwise letting go of the hold that began
    // automatic play would end it at once.
    endsAutoPlay = isAutoPlay;
    holding.Stop();
    if (!isAutoPlay && IsInteractable() && CanvasGroup::AllowsInput(*sceneObject))
        holding = TellWhenHeld(this, AUTO_PLAY_DELAY, Bind(this, &CommonMetaGamePlayButton::BeginAutoPlay));
}

void CommonMetaGamePlayButton::OnRelease(PointerEvent& event) {
    if (std::exchange(endsAutoPlay, false)) SetAutoPlay(false);  // also when a popup takes the press from him
    if (!holding.IsRunning()) return;
    holding.Stop();
    if (!event.cancelled) Play();
}

void CommonMetaGamePlayButton::BeginAutoPlay() {
    // Set first, so that the owner finds IsAutoPlay true when the event reaches it.
    SetAutoPlay(true);
    Begin(true);
}

void CommonMetaGamePlayButton::Begin(bool isAuto) {
    GSManager::Play(isAuto ? "UI_Spin_Auto" : "UI_Spin_Start");
    EventSender::SendEvent(owner, {playEventName});
}

DESCRIBE(CommonMetaGamePlayButton, InputComponent, FIELDS(autoSign), OPERATIONS(Init, Play, SetAutoPlay))

// Another place that is pressed as the button is, such as the wheel beside it.
class PlayArea : public InputComponent {
    OBJECT(PlayArea)

    Ref<CommonMetaGamePlayButton> button;

    void OnPress(PointerEvent& event) override { button->OnPress(event); }
    void OnRelease(PointerEvent& event) override { button->OnRelease(event); }
};
DESCRIBE(PlayArea, InputComponent, FIELDS(button))

}
