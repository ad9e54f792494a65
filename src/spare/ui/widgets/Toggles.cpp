/*
 * Links toggles to other things in both directions: ToggleList turns the number in a variable into
 * the toggle to set, and ToggleExtensions turns the state of a toggle into a picture or an
 * animator parameter. Both work through listeners, ToggleList while it is enabled and
 * ToggleExtensions from its first frame on.
 */
#include "core/variables/VariableAsset.h"
#include "engine/motion/animator/Animator.h"
#include "engine/ui/control/Toggle.h"

namespace RedoDoror {

namespace {

enum class InteractionMode { Manually, Immediately };
ENUM_NAMES(InteractionMode, Manually, Immediately)

// Turns on the toggle whose number a variable holds, from 1 on. Any other number turns all off.
class ToggleList : public Component {
    OBJECT(ToggleList)

    Ref<VariableInt> toggleValue;
    Ref<ToggleGroup> toggleGroup;
    std::vector<Ref<Toggle>> toggles;
    // With Manually a new value waits until Apply is called; with Immediately OnSourceChanged
    // calls it at each change.
    InteractionMode interactionMode = InteractionMode::Manually;

    void OnEnable() override {
        if (toggleValue) toggleValue->onValueChanged.Add(Bind(this, &ToggleList::OnSourceChanged));
    }
    void OnDisable() override {
        if (toggleValue) toggleValue->onValueChanged.Remove(Bind(this, &ToggleList::OnSourceChanged));
    }

    void Apply() {
        const int number = toggleValue->GetValue();
        // Numbers start at 1 and the vector at 0: with three toggles, 3 sets toggles[2], while 0
        // and 4 go to the group.
        if (number >= 1 && number <= static_cast<int>(toggles.size())) toggles[number - 1]->Set(true);
        else if (toggleGroup) toggleGroup->TurnAllOff();
    }

private:
    void OnSourceChanged(VariableAsset&) {
        if (interactionMode == InteractionMode::Immediately) Apply();
    }
};
DESCRIBE(ToggleList, Component, FIELDS(toggleValue, toggleGroup, toggles, interactionMode), OPERATIONS(Apply))

enum class ToggleTransition { None, SpriteSwipe, Animation };
ENUM_NAMES(ToggleTransition, None, SpriteSwipe, Animation)

// Shows whether a toggle is on: with one of two pictures, or by an animator.
class ToggleExtensions : public Component {
    OBJECT(ToggleExtensions)

    Ref<Toggle> toggle;
    ToggleTransition toggleTransition = ToggleTransition::SpriteSwipe;
    Ref<Image> image;
    Ref<Picture> spriteOn, spriteOff;
    Ref<Animator> animator;
    std::string isOn;  // the animator's parameter

    void OnFirstFrame() override {
        toggle->onChanged.listeners.Add(Bind(this, &ToggleExtensions::OnValueChanged));
        // The listener hears of later changes alone, so the present state is shown here.
        PlayEffect();
    }
    void PlayEffect() {
        // With None neither branch runs, and a transition whose image or animator is unset shows
        // nothing.
        if (toggleTransition == ToggleTransition::SpriteSwipe && image)
            image->SetPicture(toggle->IsOn() ? spriteOn : spriteOff);
        if (toggleTransition == ToggleTransition::Animation && animator) animator->SetBool(isOn, toggle->IsOn());
    }

private:
    void OnValueChanged(bool) { PlayEffect(); }
};
DESCRIBE(ToggleExtensions, Component, FIELDS(toggle, toggleTransition, image, spriteOn, spriteOff, animator, isOn),
         OPERATIONS(PlayEffect))

}

}
