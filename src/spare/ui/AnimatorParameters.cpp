/*
 * Passes values and triggers from calls, fields or chance to an Animator's named parameters, or to
 * its speed. AnimatorSetTrigger keeps the animator it uses, while the others look it up again for
 * each call. The two random components share the loop of RandomChange, which runs from enabling to
 * disabling and leaves to their Change what is set.
 */
#include "core/Namespaces.h"
#include "engine/base/Random.h"
#include "engine/motion/animator/Animator.h"
#include "engine/object/SceneObject.h"

// Through these, the events of content and chance drive the animator on the same scene object.
namespace RedoDoror {

namespace {

// The parameter names are fixed here, so the animator needs flags named Enabled and Pressed and a
// trigger named Click.
class AnimatorButton : public Component {
    OBJECT(AnimatorButton)

    void OnButtonEnable(bool value) { Ref(Get<Animator>())->SetBool("Enabled", value); }
    void OnButtonClick() { Ref(Get<Animator>())->SetTrigger("Click"); }
    void OnButtonPress(bool value) { Ref(Get<Animator>())->SetBool("Pressed", value); }
};
DESCRIBE(AnimatorButton, Component, OPERATIONS(OnButtonEnable, OnButtonClick, OnButtonPress))

class AnimatorSetBool : public Component {
    OBJECT(AnimatorSetBool)

    std::string propertyName;

    void SetBool(bool value) { Ref(Get<Animator>())->SetBool(propertyName, value); }
    void SetTrue() { SetBool(true); }
    void SetFalse() { SetBool(false); }
    // Starts from the animator's own value, not from a kept copy, so it also follows what others
    // have set.
    void Toggle() { SetBool(!Ref(Get<Animator>())->GetBool(propertyName)); }
};
DESCRIBE(AnimatorSetBool, Component, FIELDS(propertyName), OPERATIONS(SetBool, SetTrue, SetFalse, Toggle))

class AnimatorSetFloat : public Component {
    OBJECT(AnimatorSetFloat)

    std::string propertyName;

    void SetFloat(float value) { Ref(Get<Animator>())->SetFloat(propertyName, value); }
};
DESCRIBE(AnimatorSetFloat, Component, FIELDS(propertyName), OPERATIONS(SetFloat))

class AnimatorSetInt : public Component {
    OBJECT(AnimatorSetInt)

    std::string propertyName;

    void SetInt(int value) { Ref(Get<Animator>())->SetInt(propertyName, value); }
    void Increase() { SetInt(Ref(Get<Animator>())->GetInt(propertyName) + 1); }
};
DESCRIBE(AnimatorSetInt, Component, FIELDS(propertyName), OPERATIONS(SetInt, Increase))

class AnimatorSetTrigger : public Component {
    OBJECT(AnimatorSetTrigger)

    std::string propertyName;
    Ref<Animator> animator;  // the one beside it when empty

    void SetTrigger() { SetTriggerByName(propertyName); }
    void SetTriggerByName(const std::string& name) {
        Validate();
        animator->SetTrigger(name);
    }
    // "Win" and 2 are "Win2".
    void SetTriggerByIndex(int index) { SetTriggerByName(propertyName + std::to_string(index)); }
    void Validate() {
        // A reference from content or from an earlier call stays; the lookup runs only while there
        // is none.
        if (!animator) animator = Get<Animator>();
    }
};
DESCRIBE(AnimatorSetTrigger, Component, FIELDS(propertyName, animator),
         OPERATIONS(SetTrigger, SetTriggerByName, SetTriggerByIndex, Validate))

class AnimatorSpeed : public Component {
    OBJECT(AnimatorSpeed)

    float speed = 1;  // for clips and scenes to change

    void OnEnable() override { Ref(Get<Animator>())->speed = speed; }
    // Passes on a speed that changes after enabling, which OnEnable alone would miss.
    void OnFieldsWritten() override { OnEnable(); }
};
DESCRIBE(AnimatorSpeed, Component, FIELDS(speed))

// Changes the animator again and again, each time after a random while.
class RandomChange : public Component {
public:
    float minTime = 0, maxTime = 0;

    void OnEnable() override { UpdateRoutine(); }
    // Without this, enabling again would start a second loop beside the first.
    void OnDisable() override { StopRoutines(); }

protected:
    virtual void Change(Animator& animator) = 0;

private:
    Routine UpdateRoutine() {
        for (;;) {
            // The wait comes first, so enabling changes nothing at once. Each round draws from the
            // times as they are then.
            co_await Seconds(Random::Range(minTime, maxTime));
            Change(*Ref(Get<Animator>()));
        }
    }
};

class AnimatorRandomInteger : public RandomChange {
    OBJECT(AnimatorRandomInteger)

    std::string key;
    // With 0 and 3 the draw gives 0, 1 or 2.
    int minValue = 0, maxValue = 0;  // the last one is left out
    std::string subKey;              // a trigger that follows; may be empty

protected:
    void Change(Animator& animator) override {
        animator.SetInt(key, Random::Range(minValue, maxValue));
        // Comes after the number, so that a transition on this trigger finds the new one.
        if (!subKey.empty()) animator.SetTrigger(subKey);
    }
};
DESCRIBE(AnimatorRandomInteger, Component, FIELDS(minTime, maxTime, key, minValue, maxValue, subKey))

struct TriggerWeight {
    RECORD(TriggerWeight)

    std::string trigger;
    // Rates must rise along the list. With 0.3 and 0.8, a draw of 0.5 passes the first and fires
    // the second, and 0.9 fires nothing. A rate no higher than an earlier one never gets its turn.
    float rate = 0;  // the chance of this one or one before it
};
DESCRIBE_RECORD(TriggerWeight, FIELDS(trigger, rate))

class AnimatorRandomTrigger : public RandomChange {
    OBJECT(AnimatorRandomTrigger)

    std::vector<TriggerWeight> value;

protected:
    void Change(Animator& animator) override {
        const float drawn = Random::Value();
        for (const TriggerWeight& each : value)
            if (drawn <= each.rate) return animator.SetTrigger(each.trigger);
    }
};
DESCRIBE(AnimatorRandomTrigger, Component, FIELDS(minTime, maxTime, value))

}

}
