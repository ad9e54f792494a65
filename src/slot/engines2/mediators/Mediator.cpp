/*
 * Ties the hearing of variables to the time in which a component is enabled, and lends a component
 * out through a variable.
 */
#include "slot/engines2/mediators/Mediator.h"

#include "slot/engines2/mediators/EventRelay.h"

namespace RedoDoror {

void Mediator::OnFirstFrame() {
    startCalled = true;
    OnBegin();
}

void Mediator::OnEnable() {
    // The first enabling leaves OnBegin to OnFirstFrame. Later ones run it before Subscribe, so
    // changes that it makes aren't heard.
    if (startCalled) OnBegin();
    Subscribe();
}

void Mediator::OnDisable() {
    // Emptying the list matters: Watch would skip a variable still in it at the next enabling.
    for (const auto& variable : std::exchange(watched, {}))
        if (variable) variable->onValueChanged.Remove(Bind(this, &Mediator::OnValueChanged));
}

void Mediator::Watch(VariableAsset* variable) {
    if (!variable || std::find(watched.begin(), watched.end(), variable) != watched.end()) return;
    watched.push_back(variable);
    variable->onValueChanged.Add(Bind(this, &Mediator::OnValueChanged));
}

DESCRIBE(Mediator, Component)
DESCRIBE(EventRelay, Component)

// Lends a component to all who know the asset, for as long as it lives.
class DynamicComponent : public Component {
    OBJECT(DynamicComponent)

    Ref<Component> source;
    Ref<VariableComponent> target;

    void OnCreate() override { target->SetValue(source); }
    void OnDestroy() override {
        // The asset may be gone before this component is.
        if (target) target->SetValue(nullptr);
    }
};
DESCRIBE(DynamicComponent, Component, FIELDS(source, target))

}
