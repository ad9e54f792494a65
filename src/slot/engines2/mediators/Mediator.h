#pragma once

#include "core/objects/EnableAction.h"
#include "core/variables/VariableAsset.h"

namespace RedoDoror {

// Carries the values of variable assets to what the player sees. It hears their changes while it is enabled, and costs
// nothing between them.
class Mediator : public Component {
    OBJECT(Mediator)

    void OnFirstFrame() override;
    void OnEnable() override;
    void OnDisable() override;

protected:
    Mediator() = default;

    // Calls Watch for each of its variables.
    virtual void Subscribe() = 0;
    virtual void OnValueChanged(VariableAsset& changed) = 0;
    // In its first frame, and whenever it is enabled after that.
    virtual void OnBegin() {}

    void Watch(VariableAsset* variable);

private:
    std::vector<Ref<VariableAsset>> watched;
    bool startCalled = false;
};

}
