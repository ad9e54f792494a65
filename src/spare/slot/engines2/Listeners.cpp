/*
 * Carries changes of variables over to animators and to scene events. MediatorOf holds a list of
 * listeners, watches the variable of each, and on a change runs Apply on those tied to that
 * variable. Apply switches on the listener's parameter type and, except for triggers and void
 * events, takes its value from Choose. A second path, ApplyEnabling, runs the listeners marked
 * EnableBehaviour without any change having happened. AnimatorMediator takes that path in OnBegin,
 * EventListener in OnEnable.
 */
#include "engine/motion/animator/Animator.h"
#include "engine/object/SceneEvent.h"
#include "slot/engines2/mediators/Mediator.h"
#include "slot/engines2/mediators/ParameterType.h"

namespace RedoDoror::IoC {

enum class ValueType { ByAsset, ByValue };
ENUM_NAMES(ValueType, ByAsset, ByValue)

// Is applied whenever its variable changes: with that one's value, or with a fixed one.
struct VariableListener {
    // May be empty. Such a listener matches no change, so just ApplyEnabling can reach it, and
    // Choose then gives its fixed value.
    Ref<VariableAsset> value;
    ValueType valueType = ValueType::ByAsset;
    EnableAction enableAction = EnableAction::DoNothing;
    bool boolValue = false;
    int intValue = 0;
    float floatValue = 0;

    template <class T>
    T Choose(const T& fixed) const {
        // ByAsset without a variable also falls back to the fixed value. If the variable holds 7
        // and intValue is 3, ByAsset gives 7 and ByValue gives 3, though a change of the variable
        // triggers both.
        return valueType == ValueType::ByAsset && value ? value->GetObjectValue().To<T>() : fixed;
    }
};

template <class Listener>
class MediatorOf : public Mediator {
public:
    std::vector<Listener> listeners;

protected:
    void Subscribe() override {
        for (const Listener& listener : listeners) Watch(listener.value);
    }
    void OnValueChanged(VariableAsset& changed) override {
        // Compares identity, not content: two variables with equal values stay apart. There is no
        // early exit, so several listeners on one variable are applied in the order of the list.
        for (const Listener& listener : listeners)
            if (listener.value == &changed) listener.Apply();
    }
    void ApplyEnabling() const {
        for (const Listener& listener : listeners)
            if (listener.enableAction == EnableAction::EnableBehaviour) listener.Apply();
    }
};

struct AnimatorListener : VariableListener {
    RECORD(AnimatorListener)

    Ref<Animator> animator;
    std::string key;
    AnimatorParameterType parameterType = AnimatorParameterType::Trigger;
    bool resetTrigger = false;

    // Expects animator to be set. The parameter type must agree with the one that key has in the
    // animator, since it alone picks the setter.
    void Apply() const {
        switch (parameterType) {
        case AnimatorParameterType::Float: return animator->SetFloat(key, Choose(floatValue));
        case AnimatorParameterType::Int: return animator->SetInt(key, Choose(intValue));
        case AnimatorParameterType::Bool: return animator->SetBool(key, Choose(boolValue));
        case AnimatorParameterType::Trigger:
            // A trigger carries no value, so the variable serves just as the signal and Choose
            // isn't asked. The reset has to come before the set, or it would take back the trigger
            // just set.
            if (resetTrigger) animator->ResetTrigger(key);
            return animator->SetTrigger(key);
        }
    }
};
DESCRIBE_RECORD(AnimatorListener, FIELDS(value, valueType, enableAction, boolValue, intValue, floatValue, animator, key,
                                         parameterType, resetTrigger))

// Copies variables into the parameters of animators.
class AnimatorMediator : public MediatorOf<AnimatorListener> {
    OBJECT(AnimatorMediator)

    // For the events of clips.
    void Dispatch(Ref<VariableAsset> evt) {
        if (evt) evt->Dispatch();
    }

protected:
    void OnBegin() override { ApplyEnabling(); }
};
DESCRIBE(AnimatorMediator, Mediator, FIELDS(listeners), OPERATIONS(Dispatch))

struct SceneEventListener : VariableListener {
    RECORD(SceneEventListener)

    enum class ParameterType { Void, Bool, Int, Float, String };

    ParameterType parameterType = ParameterType::Void;
    std::string stringValue;
    SceneEvent<> onValueChanged;
    SceneEvent<bool> onBoolValueChanged;
    SceneEvent<int> onIntValueChanged;
    SceneEvent<float> onFloatValueChanged;
    SceneEvent<std::string> onStringValueChanged;

    // Fires one event, the one that parameterType names; bindings on the other four stay silent.
    // With Int and ByAsset, a variable that changes to 7 calls onIntValueChanged with 7. Void
    // passes nothing on, so valueType has no effect there.
    void Apply() const {
        switch (parameterType) {
        case ParameterType::Void: return onValueChanged();
        case ParameterType::Bool: return onBoolValueChanged(Choose(boolValue));
        case ParameterType::Int: return onIntValueChanged(Choose(intValue));
        case ParameterType::Float: return onFloatValueChanged(Choose(floatValue));
        case ParameterType::String: return onStringValueChanged(Choose(stringValue));
        }
    }
};
ENUM_NAMES(SceneEventListener::ParameterType, Void, Bool, Int, Float, String)
DESCRIBE_RECORD(SceneEventListener, FIELDS(value, valueType, enableAction, boolValue, intValue, floatValue, stringValue,
                                           parameterType, onValueChanged, onBoolValueChanged, onIntValueChanged,
                                           onFloatValueChanged, onStringValueChanged))

// Turns the changes of variables into events that content binds. It doesn't wait for its first frame.
class EventListener : public MediatorOf<SceneEventListener> {
    OBJECT(EventListener)

    void OnEnable() override {
        // Goes out before the base class does its own enabling, and again at each later enabling.
        // The base call must stay, as this override replaces it.
        ApplyEnabling();
        Mediator::OnEnable();
    }
};
DESCRIBE(EventListener, Mediator, FIELDS(listeners))

}
