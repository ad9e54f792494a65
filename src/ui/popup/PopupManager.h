#pragma once

#include "core/singleton/WeakComponentSingleton.h"
#include "ui/popup/Popup.h"

namespace Engine {
class CanvasGroup;
}

namespace RedoDoror {

// The popups that are open, each over those before it. Only the top one reacts to the player, and nothing below popups
// does. It tells of each that opens or closes, but neither activates nor destroys them: that is up to who opens them.
class PopupManager : public WeakComponentSingleton<PopupManager> {
    OBJECT(PopupManager)

    Ref<SceneObject> contents;  // open popups stand below it
    Ref<SceneObject> overlay;
    std::vector<Ref<SceneObject>> systemAreas;  // Clear also sweeps what stands in them without being open
    int sortingOrderSpace = 10;                 // from one popup to the next

    void Open(SceneObject& obj);
    void Close();
    void Close(SceneObject& obj);
    // Destroys the popups that are not marked as someone else's.
    void Clear();

    // While a popup gives way, what lies behind it reacts in its place: until another one opens at the latest.
    void SetGivesWay(Popup& popup, bool givesWay);

    bool Exist() const { return !stack.empty(); }
    // The one on top, null without any.
    Popup* Peek() const { return stack.empty() ? nullptr : stack.back().Get(); }
    // Each over those before it.
    const std::vector<Ref<Popup>>& GetOpen() const { return stack; }
    // Without those that don't count.
    int popupCount() const;
    // Whether any of them covers the game.
    static bool IsAnyOpen();
    bool Holds(const Popup& popup) const;

    void OnCreate() override;

private:
    // All that lies below the popups.
    void SetInteractable(bool interactable, bool looksAsBefore = false);
    void Remove(Popup* popup);
    void ActivateTop();
    void ForgetDestroyed();
    void Announce(std::string name, const Popup* popup) const;
    void TellCount() const;
    void ShowCount() const;

    std::vector<Ref<Popup>> stack;
    int lastSortingOrder = 1;
    Ref<CanvasGroup> mainCanvasGroup, gameCanvasGroup;
};

}
