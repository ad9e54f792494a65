/*
 * Keeps the stack of open popups and passes the right to react up and down it. Opening silences
 * the former top, or the two canvases below when there is none; closing gives the right back to
 * whatever is on top then. The stack holds references that turn null when a popup is destroyed
 * elsewhere, so the methods that change it call ForgetDestroyed before they look at the top.
 * Changes are told to the event router, the message dispatcher and the main camera's animator.
 */
#include "ui/popup/PopupManager.h"

#include <algorithm>

#include "core/events/MessageDispatcher.h"
#include "core/images/CameraManager.h"
#include "core/scenes/SceneUtils.h"
#include "engine/base/Log.h"
#include "engine/motion/animator/Animator.h"
#include "engine/ui/canvas/CanvasGroup.h"
#include "ui/popup/DestroyMask.h"

namespace RedoDoror {

namespace {

// An object without a DestroyMask is not automatic, so Clear leaves it alone.
bool IsAuto(const SceneObject& object) {
    const auto* const mask = object.Get<DestroyMask>();
    return mask && HasFlags(mask->policy, DestroyPolicy::Auto);
}

}

void PopupManager::OnCreate() {
    const auto find = [](std::string_view name) {
        const SceneObject* const canvas = World::Current().Find(name);
        return canvas ? canvas->Get<CanvasGroup>() : nullptr;
    };
    mainCanvasGroup = find("Main Canvas");
    gameCanvasGroup = find("Game Canvas");
    SceneUtils::openPopup = Bind(this, &PopupManager::Open);
}

int PopupManager::popupCount() const {
    // Skips destroyed popups itself, since it is const and can't drop them from the stack.
    return static_cast<int>(
        std::ranges::count_if(stack, [](const auto& popup) { return popup && !popup->ignoreCounting; }));
}

bool PopupManager::IsAnyOpen() { return Instance() && Instance()->popupCount() > 0; }

bool PopupManager::Holds(const Popup& popup) const { return std::ranges::count(stack, &popup, &Ref<Popup>::Get) > 0; }

void PopupManager::Open(SceneObject& obj) {
    // Without this a destroyed popup at the end would make Peek return null, as if the stack were
    // empty.
    ForgetDestroyed();
    Popup& popup = *obj.GetOrAdd<Popup>();
    if (Popup* const top = Peek()) {
        // Ends the giving way first, which also silences what lies behind the old top. Otherwise
        // that would go on reacting below two popups.
        SetGivesWay(*top, false);
        top->InActive(!popup.darkens);
    } else SetInteractable(false, !popup.darkens);
    popup.Open();
    popup.IgnoreFirstClicks(0.3f);  // enough for a double click, and too short to read anything
    Announce("PopupOpen", &popup);
    // The number grows with each popup and goes back to 1 only when the stack is empty. With a
    // spacing of 10, A gets 10 and B 20; if A closes and C opens, C gets 30 and still lies over B.
    popup.UpdateSortingLayer(lastSortingOrder * sortingOrderSpace);
    stack.emplace_back(&popup);
    ++lastSortingOrder;
    if (!popup.ignoreCounting) TellCount();
    ShowCount();
}

void PopupManager::Close() {
    ForgetDestroyed();
    Popup* const top = Peek();
    // On an empty stack top is null: Remove only logs, the announcement carries null and the
    // canvases react again.
    Remove(top);
    Announce("PopupClose", top);
    ActivateTop();
}

void PopupManager::Close(SceneObject& obj) {
    ForgetDestroyed();
    Popup* const popup = obj.Get<Popup>();
    // Announced while the popup is still on the stack, unlike in the other Close, where it has
    // left by then.
    Announce("PopupClose", popup);
    Remove(popup);
    ActivateTop();
}

void PopupManager::Clear() {
    std::erase_if(stack, [](const auto& popup) {
        if (!popup || popup->sceneObject->IsDestroyed()) return true;
        if (!IsAuto(*popup->sceneObject)) return false;
        Destroy(*popup->sceneObject);
        return true;
    });
    for (const auto& area : systemAreas)
        for (const auto& child : area->GetChildren())
            if (IsAuto(*child)) Destroy(*child);
    // Popups that stay keep their orders, so the count may only start again without them.
    if (stack.empty()) lastSortingOrder = 1;
    TellCount();
    SetInteractable(true);
    ShowCount();
}

void PopupManager::SetGivesWay(Popup& popup, bool givesWay) {
    auto* const group = popup.Get<CanvasGroup>();
    // Nothing to do when the group is in that state already. Going on would silence what lies
    // behind once more, without regard to darkens.
    if (!group || group->blocksPointer != givesWay) return;
    group->blocksPointer = !givesWay;
    ForgetDestroyed();
    const auto place = std::ranges::find(stack, &popup, &Ref<Popup>::Get);
    if (place == stack.end()) return;
    // Behind the lowest popup lie the canvases, behind any other the popup before it, which is not
    // null after ForgetDestroyed.
    if (place == stack.begin()) SetInteractable(givesWay);
    else givesWay ? place[-1]->Active() : place[-1]->InActive();
}

void PopupManager::Remove(Popup* popup) {
    if (stack.empty()) Log::Info("[PopupManager] There is no popup in 'PopupManager'.");
    const auto found = std::ranges::find(stack, popup, &Ref<Popup>::Get);
    if (found != stack.end()) {
        stack.erase(found);
        if (!popup->ignoreCounting) TellCount();
    }
    if (stack.empty()) lastSortingOrder = 1;
}

void PopupManager::ForgetDestroyed() {
    std::erase_if(stack, [](const auto& popup) { return !popup; });
}

void PopupManager::ActivateTop() {
    if (Popup* const top = Peek()) top->Active();
    else SetInteractable(true);
    ShowCount();
}

void PopupManager::SetInteractable(bool interactable, bool looksAsBefore) {
    for (CanvasGroup* const group : {mainCanvasGroup.Get(), gameCanvasGroup.Get()})
        if (group) interactable ? group->SetInteractable(true) : group->StopReacting(looksAsBefore);
}

void PopupManager::Announce(std::string name, const Popup* popup) const {
    const auto& router = InternalEventRouter::Instance();
    if (!router.IsEmpty()) router.Invoke(EventRouterData(std::move(name), popup));
}

void PopupManager::TellCount() const {
    MessageDispatcher::Dispatch("OnMetaUIEvent", {"ChangedPopupCount", 0, popupCount()});
}

void PopupManager::ShowCount() const {
    const CameraManager* const cameras = CameraManager::Instance();
    const Camera* const camera = cameras ? cameras->mainCamera.Get() : nullptr;
    if (auto* const animator = camera ? camera->Get<Animator>() : nullptr)
        animator->SetInt("Popup Count", popupCount());
}

DESCRIBE(DestroyMask, Component, FIELDS(policy))
DESCRIBE(PopupManager, Component, FIELDS(contents, overlay, systemAreas, sortingOrderSpace))

}
