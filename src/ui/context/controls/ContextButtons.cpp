#include "ui/context/controls/ContextImage.h"
#include "ui/spring/PIDButton.h"

namespace RedoDoror {

namespace {

// What all elements with a button share: one list of actions, which hear of the player's clicks.
class ButtonElement : public ContextCompositor, public IContextClickable {
    OBJECT(ButtonElement)

    Ref<Button> button;

    void AddListenerOnClick(ContextAction action) override { AddListener(button->onClick, std::move(action)); }
    void RemoveAllListener() override { callBack.Clear(); }
    void DoClick() override { button->onClick(); }

protected:
    void AddListener(SceneEvent<>& event, ContextAction action) {
        callBack.Add(std::move(action));
        const auto handler = Bind(this, &ButtonElement::OnClickContext);
        event.listeners.Remove(handler);
        event.listeners.Add(handler);
    }

private:
    void OnClickContext() { callBack(*this); }

    Callbacks<ContextElement&> callBack;
};
DESCRIBE(ButtonElement, ContextCompositor, FIELDS(button))

// Its flag is whether the player can click it.
class ContextButton : public ButtonElement, public IContextBooleanProperty {
    OBJECT(ContextButton)

    void SetBooleanProperty(bool value) override { button->SetInteractable(value); }
    bool GetBooleanProperty() const override { return button->GetInteractable(); }
};
DESCRIBE(ContextButton, ButtonElement)

class ContextImageButton : public ButtonElement, public ImageProperty {
    OBJECT(ContextImageButton)
};
DESCRIBE(ContextImageButton, ButtonElement, FIELDS(image, onChangedSprite))

// Its actions hear both of clicks and of when it is pressed down.
class ContextImagePressableButton : public ContextImageButton, public IContextPressable {
    OBJECT(ContextImagePressableButton)

    void AddListenerOnPress(ContextAction action) override { AddListener(GetButton()->onPress, std::move(action)); }
    void DoPress() override { GetButton()->onPress(); }

private:
    Ref<PressableButton> GetButton() const { return button->Cast<PressableButton>(); }
};
DESCRIBE(ContextImagePressableButton, ContextImageButton)

}

}
