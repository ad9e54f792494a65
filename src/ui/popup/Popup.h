#pragma once

#include "core/Namespaces.h"
#include "core/events/InternalEventRouter.h"
#include "engine/object/Component.h"
#include "engine/time/Routine.h"

namespace RedoDoror {

// A popup on the stack of the PopupManager. Its scene object has a canvas and a canvas group.
class Popup : public Component, public IEventRouterDataObject {
    OBJECT(Popup)

    bool ignoreCounting = false;
    bool darkens = true;  // controls that don't react below it look so

    // Made when it is first asked for.
    std::string GetGuid() const override;
    std::string GetObjectName() const override;

    // Shows it to the cameras that see what it stands in.
    void Open();
    // Closes the popup on top, the only one that the player can press.
    void Close();
    // Ends it for good, and takes it off the stack if it is still there.
    void Dismiss();
    // A press in its first moments was meant for what was there before. One that the player may not expect needs more.
    void IgnoreFirstClicks(float seconds = 0.5f);
    // The same, but the click gets there.
    void GiveWayToFirstClicks();
    void Active();
    void InActive(bool looksAsBefore = false);
    // For good, while it fades out: its buttons don't go dark before.
    void Retire() { InActive(true); }
    void UpdateSortingLayer(int sortingOrder);

    void OnCreate() override;

private:
    mutable std::string guid;
    SoleRoutine deafness;
};

}
