#include "engine/ui/canvas/CanvasGroup.h"
#include "engine/ui/control/InputField.h"
#include "views/MetaContextElementUtils.h"

namespace Korvane {

// Tells content whether the canvas groups above it let the player use it, whenever one of them changes.
class CanvasGroupChangedBoolEvents : public UiComponent {
    OBJECT(CanvasGroupChangedBoolEvents)

    SceneEvent<bool> onInteractionChanged;

    void OnGroupsChanged() override { onInteractionChanged(CanvasGroup::AllowsInput(*sceneObject)); }
};
DESCRIBE(CanvasGroupChangedBoolEvents, UiComponent, FIELDS(onInteractionChanged))

class PointerDetector : public InputComponent {
    OBJECT(PointerDetector)

    bool IsPointerOver = false;

    void OnEnter(PointerEvent&) override { IsPointerOver = true; }
    void OnExit(PointerEvent&) override { IsPointerOver = false; }
};
DESCRIBE(PointerDetector, InputComponent, FIELDS(IsPointerOver))

// Lets a click on the element beside it send an event, to everyone or to its own scene object.
class SimpleClickEvent : public Component {
    OBJECT(SimpleClickEvent)

    std::string eventType, eventName;
    bool isGlobal = false;

    void OnFirstFrame() override {
        MetaContextElementUtils::SetClickable(Get<ContextElement>(), sceneObject, eventType, {eventName}, isGlobal);
    }
};
DESCRIBE(SimpleClickEvent, Component, FIELDS(eventType, eventName, isGlobal))

// Hides the hint of an input field as soon as the player turns to it. Content binds both to the field's events.
class InputPlaceholderController : public Component {
    OBJECT(InputPlaceholderController)

    Ref<InputField> textInputField;
    Ref<Graphic> placeholder;

    void OnSelect() { placeholder->sceneObject->SetActive(false); }
    void OnDeselect() { placeholder->sceneObject->SetActive(textInputField->GetText().empty()); }
};
DESCRIBE(InputPlaceholderController, Component, FIELDS(textInputField, placeholder), OPERATIONS(OnSelect, OnDeselect))

}
