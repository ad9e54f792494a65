#pragma once

#include "core/Namespaces.h"
#include "graph/Blackboard.h"

namespace RedoDoror {

// What a popup for questions of any kind has to know. Its own graph labels the buttons by its blackboard, and sends
// their events to the owner.
struct CommonPopup {
    Ref<SceneObject> owner;
    std::string title, text;
    std::string eventButtonYes, buttonYesText;
    std::string eventButtonNo, buttonNoText;
    std::string eventButtonX, eventButtonBack;
    bool autoCloseYes = true, autoCloseNo = true, autoCloseX = true;  // the button also closes the popup
    bool useCloseButton = false, useBackButton = false;

    // Writes it into the popup's blackboard.
    void SetData(SceneObject& popup) const;
    // The same, and puts the popup on the stack.
    void Open(SceneObject& popup) const;
};

}
