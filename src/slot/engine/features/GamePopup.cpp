/*
 * Moves a scene object under the popup contents while it plays and puts it back afterwards.
 * OpenPopup runs Open, the derived class's coroutine and Close in that order.
 */
#include "slot/engine/features/GamePopup.h"

#include "engine/app/Input.h"
#include "ui/popup/PopupManager.h"

namespace ZaruDovido::Slot {

Routine GamePopup::OpenPopup(std::function<void()> initialize) {
    initialize();
    co_await OpenPopup();
}

Routine GamePopup::OpenPopup() {
    Open();
    co_await OnPlayCoroutine();
    Close();
}

void GamePopup::Open() {
    // Kept for Close, so Open has to come first.
    originalParent = sceneObject->GetParent();
    sceneObject->SetParent(PopupManager::Instance()->contents, false);
    PopupManager::Instance()->Open(*sceneObject);
}

void GamePopup::Close() {
    sceneObject->SetParent(originalParent, false);
    PopupManager::Instance()->Close(*sceneObject);
}

void GamePopup::OnUpdate() {
    if (!Input::WentDown(Key::Space) || Input::IsTextWanted()) return;
    const Popup* const top = PopupManager::Instance()->Peek();
    // The press counts just for the popup on top, so one key press does not reach those beneath
    // it.
    if (top && top == sceneObject->Get<Popup>()) OnPress();
}

DESCRIBE(GamePopup, Component)

}
