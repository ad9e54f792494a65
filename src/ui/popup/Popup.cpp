/*
 * Carries out what is asked of a single popup: its layer, its order on screen, whether it reacts
 * to presses, and its end. PopupManager::Open calls Open, IgnoreFirstClicks and UpdateSortingLayer
 * in that order, and later Active and InActive as other popups go and come. Close and Dismiss lead
 * back to the manager, which holds the stack.
 */
#include "ui/popup/Popup.h"

#include "core/objects/RedoDororSceneObject.h"
#include "core/random/RandomUtils.h"
#include "core/settings/ApplicationSettings.h"
#include "engine/base/Log.h"
#include "engine/ui/canvas/Canvas.h"
#include "engine/ui/canvas/CanvasGroup.h"
#include "ui/popup/PopupManager.h"
#include "ui/sorting/OverrideSortingLayer.h"

namespace RedoDoror {

namespace {

// It belongs to no component, as the popup may be hidden meanwhile.
Routine TakeClicksLater(float seconds, Ref<Popup> popup) {
    co_await NextFrame();  // which is the first that shows it
    co_await RealSeconds(seconds);
    if (!popup) co_return;
    // A popup that never gave way still blocks the pointer, so for it this call returns at once.
    if (const auto& manager = PopupManager::Instance()) manager->SetGivesWay(*popup, false);
    if (auto* const group = popup->Get<CanvasGroup>()) group->isDeaf = false;
}

}

std::string Popup::GetGuid() const {
    // Stored in a mutable field, so that every later call returns the same one.
    if (guid.empty()) guid = RandomUtils::MakeUid();
    return guid;
}

std::string Popup::GetObjectName() const { return sceneObject->name; }

void Popup::OnCreate() {
    if (auto* const canvas = Get<Canvas>()) canvas->ownOrder = true;
}

void Popup::Open() {
    const int layer = RedoDororSceneObject::GetRoot(*sceneObject).layer;
    sceneObject->layer = layer;
    RedoDororSceneObject::Visit(*sceneObject, [layer](SceneObject& below) { below.layer = layer; });
}

void Popup::Close() {
    if (ApplicationSettings::LogTest()) Log::Info("[Popup] Close: {}", sceneObject->Path());
    PopupManager::Instance()->Close();
}

void Popup::Dismiss() {
    // Asks Holds first, as Close would announce a popup that has already left the stack once more.
    // Comes before Destroy, so that listeners get a popup that still exists.
    if (const auto& manager = PopupManager::Instance(); manager && manager->Holds(*this)) manager->Close(*sceneObject);
    Destroy(*sceneObject);
}

void Popup::IgnoreFirstClicks(float seconds) {
    if (auto* const group = Get<CanvasGroup>()) group->isDeaf = true;
    deafness = TakeClicksLater(seconds, this).Start();
}

void Popup::GiveWayToFirstClicks() {
    // Needs the popup to be on the stack already, or SetGivesWay finds nothing behind it to wake.
    // The routine started next takes this back after half a second.
    PopupManager::Instance()->SetGivesWay(*this, true);
    IgnoreFirstClicks();
}

void Popup::Active() {
    if (ApplicationSettings::LogTest()) Log::Info("[Popup] Active: {}", sceneObject->Path());
    if (auto* const group = Get<CanvasGroup>()) group->SetInteractable(true);
}

void Popup::InActive(bool looksAsBefore) {
    if (ApplicationSettings::LogTest()) Log::Info("[Popup] InActive: {}", sceneObject->Path());
    if (auto* const group = Get<CanvasGroup>()) group->StopReacting(looksAsBefore);
}

void Popup::UpdateSortingLayer(int sortingOrder) {
    if (auto* const canvas = Get<Canvas>()) {
        const SceneObject* const parent = sceneObject->GetParent();
        // The search starts at the parent, so it can't find the popup's own canvas.
        if (const Canvas* const above = parent ? parent->GetAbove<Canvas>() : nullptr)
            canvas->sortingLayer = above->sortingLayer;
        canvas->sortingOrder = sortingOrder;
    }
    for (OverrideSortingLayer* const each : sceneObject->GetAllBelow<OverrideSortingLayer>(true))
        each->UpdateSortingLayer();
}

DESCRIBE(Popup, Component, FIELDS(ignoreCounting, darkens), OPERATIONS(Close, Dismiss))

}
