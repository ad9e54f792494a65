/*
 * Components that carry the value of a variable asset to scene events. VariableProperty listens to
 * the asset between OnEnable and OnDisable; PropertyOf reads the value as its type and raises the
 * event, and IntCompareProperty adds the result of a comparison. Writing goes the other way,
 * through SetValue into the asset, whose listeners then bring the change back.
 */
#include "core/graph/OperationUtils.h"
#include "core/variables/VariableAsset.h"
#include "engine/object/SceneEvent.h"
#include "graph/GraphOwner.h"

namespace RedoDoror {

// Follows a variable asset while it is enabled, and tells its value to what content has bound.
class VariableProperty : public Component {
    OBJECT(VariableProperty)

    Ref<VariableAsset> variable;
    // Whether it also tells the value when it begins to follow.
    GraphOwner::EnableAction enableAction = GraphOwner::EnableAction::DoNothing;

    // Until this has run, OnEnable only begins to listen; from then on it tells the value itself
    // each time.
    void OnFirstFrame() override {
        startCalled = true;
        TellNow();
    }
    void OnEnable() override {
        if (startCalled) TellNow();
        variable->onValueChanged.Add(Bind(this, &VariableProperty::OnValueChanged));
    }
    void OnDisable() override {
        // Has to name the same object and method as the Add in OnEnable, as that is what
        // identifies the listener.
        if (variable) variable->onValueChanged.Remove(Bind(this, &VariableProperty::OnValueChanged));
    }

    virtual void OnValueChanged(VariableAsset& asset) = 0;

private:
    void TellNow() {
        // With another action the events stay silent until the asset next tells its listeners.
        if (enableAction == GraphOwner::EnableAction::EnableBehaviour) OnValueChanged(*variable);
    }

    bool startCalled = false;
};
DESCRIBE(VariableProperty, Component, FIELDS(variable, enableAction))

template <class T>
class PropertyOf : public VariableProperty {
    OBJECT_TEMPLATE(PropertyOf, VariableProperty, FIELDS(onValueChanged), OPERATIONS(SetValue))

    SceneEvent<T> onValueChanged;

    // The field accepts a variable asset of any kind, so a wrong one shows only here, when the
    // value is read.
    T GetValue() const {
        const Value value = variable->GetObjectValue();
        if (const T* const found = value.As<T>()) return *found;
        throw std::runtime_error(variable->Path() + " holds no " + TypeOf<T>().Name());
    }
    // Raises no event itself: the asset does nothing if it is protected or has this value already,
    // and otherwise calls OnValueChanged while this component is listening.
    void SetValue(T newValue) { variable->SetObjectValue(newValue); }
    void OnValueChanged(VariableAsset&) override { onValueChanged(GetValue()); }
};

#define PROPERTY_KIND(Self_, Type_)          \
    class Self_ : public PropertyOf<Type_> { \
        OBJECT(Self_)                        \
    };                                       \
    DESCRIBE(Self_, PropertyOf<Type_>)
PROPERTY_KIND(BoolProperty, bool)
PROPERTY_KIND(IntProperty, int)
PROPERTY_KIND(LongProperty, int64_t)
PROPERTY_KIND(FloatProperty, float)
PROPERTY_KIND(DoubleProperty, double)
PROPERTY_KIND(StringProperty, std::string)

// Tells also how the value compares to a number.
class IntCompareProperty : public IntProperty {
    OBJECT(IntCompareProperty)

    CompareMethod checkType = CompareMethod::EqualTo;
    int compare = 0;
    SceneEvent<bool> onConditionChanged;
    SceneEvent<> onTrue, onFalse;

    // Raises the plain value first, then the result, then onTrue or onFalse. This happens at every
    // telling, not only when the result turns: with EqualTo and 5, a change to 3 and then to 4
    // raises onFalse twice.
    void OnValueChanged(VariableAsset& asset) override {
        IntProperty::OnValueChanged(asset);
        const bool holds = OperationUtils::Compare(GetValue(), compare, checkType);
        onConditionChanged(holds);
        (holds ? onTrue : onFalse)();
    }
};
DESCRIBE(IntCompareProperty, IntProperty, FIELDS(checkType, compare, onConditionChanged, onTrue, onFalse))

}
