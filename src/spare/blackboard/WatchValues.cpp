/*
 * Compares a variable of the agent's blackboard with a value, or with null, and has the agent's
 * graph dispatched when that variable changes. Enabling finds the variable by name, checks its
 * type and listens to it; disabling stops that and lets go of it. The checks read only the
 * variable held in between.
 */
#include "blackboard/BlackboardUtils.h"
#include "core/graph/ManualGraphOwner.h"
#include "core/graph/OperationUtils.h"
#include "graph/tasks/ConditionTask.h"

namespace RedoDoror::Tasks::Conditions {

namespace {

// A condition that watches a variable while it is enabled: a change wakes a graph that runs only on demand.
class WatchingCondition : public ConditionOn<Blackboard> {
public:
    Parameter<std::string> valueA;

protected:
    // Null for any kind.
    virtual const Type* GetWatchedType() const = 0;

    void OnEnable() override {
        Variable* const found = BlackboardUtils::FindVariable(agent, valueA.Get());
        const Type* const type = GetWatchedType();
        // After this return variableA stays null, so OnDisable has nothing to undo and OnCheck
        // gives its answer for a missing variable.
        if (!found || (type && found->GetType() != *type)) return;
        variableA = found;
        found->Listen(Bind(this, &WatchingCondition::OnValueChanged));
    }
    void OnDisable() override {
        if (variableA) variableA->Unlisten(Bind(this, &WatchingCondition::OnValueChanged));
        variableA = nullptr;
    }

    Ref<Variable> variableA;

private:
    void OnValueChanged(Variable&) {
        // Without an agent, or a ManualGraphOwner on it, a change dispatches nothing.
        ManualGraphOwner* const owner = GetAgent() ? GetAgent()->Get<ManualGraphOwner>() : nullptr;
        if (owner) owner->OnDispatch();
    }
};

template <class T>
class AutoUpdateCheck : public WatchingCondition {
public:
    CompareMethod checkType = CompareMethod::EqualTo;
    // True for bool and 0 for int, so a Boolean check asks by default whether the variable is
    // true.
    Parameter<T> valueB = T(std::is_same_v<T, bool>);

    std::string info() const override {
        return valueA.Text() + std::string(OperationUtils::GetCompareString(checkType)) + valueB.Text();
    }

protected:
    const Type* GetWatchedType() const override { return &TypeOf<T>(); }
    bool OnCheck() override {
        return variableA && OperationUtils::Compare(variableA->Get<T>(), valueB.Get(), checkType);
    }
};

class AutoUpdateCheckBoolean : public AutoUpdateCheck<bool> {
    OBJECT(AutoUpdateCheckBoolean)
};
// checkType is not among the fields here, so it keeps its default, EqualTo.
DESCRIBE(AutoUpdateCheckBoolean, ConditionTask, FIELDS(valueA, valueB))

class AutoUpdateCheckInt32 : public AutoUpdateCheck<int> {
    OBJECT(AutoUpdateCheckInt32)
};
DESCRIBE(AutoUpdateCheckInt32, ConditionTask, FIELDS(valueA, checkType, valueB))

class AutoUpdateCheckNull : public WatchingCondition {
    OBJECT(AutoUpdateCheckNull)

    std::string info() const override { return valueA.Text() + " == NULL"; }

protected:
    const Type* GetWatchedType() const override { return nullptr; }
    // A variable that was not found counts as null, whereas AutoUpdateCheck answers false for it.
    bool OnCheck() override { return !variableA || variableA->IsNone(); }
};
DESCRIBE(AutoUpdateCheckNull, ConditionTask, FIELDS(valueA))

}

}
