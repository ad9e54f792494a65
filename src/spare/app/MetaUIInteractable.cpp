/*
 * Two named events on one channel switch a neighbouring interface element on and off. Both
 * handlers that the constructor gives its base end in SetInteractable, which looks the target up
 * anew on each call.
 */
#include "core/events/ChannelBehaviour.h"
#include "core/settings/ApplicationSettings.h"
#include "engine/base/Log.h"
#include "engine/object/SceneObject.h"
#include "engine/ui/canvas/CanvasGroup.h"
#include "engine/ui/control/Control.h"

namespace Korvane {

// Lets the player use the canvas group beside it, or else the control, while the interface around the games is active.
class MetaUIInteractable : public ChannelBehaviour {
    OBJECT(MetaUIInteractable)

    MetaUIInteractable()
        : ChannelBehaviour("OnMetaUIEvent",
                           {{"ActiveMetaUI", [this](const EventData&) { SetInteractable(true); }},
                            {"InActiveMetaUI", [this](const EventData&) { SetInteractable(false); }}}) {}

    void OnCreate() override {
        // Without LogTest() a missing target goes unreported, as SetInteractable then does
        // nothing.
        if (!Get<CanvasGroup>() && !Get<Control>() && ApplicationSettings::LogTest())
            Log::Warning("{} needs a canvas group or a control.", sceneObject->name);
    }

private:
    void SetInteractable(bool interactable) {
        // With both present, only the group is switched and the control stays as it was.
        if (auto* const group = Get<CanvasGroup>()) group->SetInteractable(interactable);
        else if (auto* const control = Get<Control>()) control->SetInteractable(interactable);
    }
};

DESCRIBE(MetaUIInteractable, ChannelBehaviour)

}
