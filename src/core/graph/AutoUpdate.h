#pragma once

#include "core/graph/ManualGraphOwner.h"

namespace RedoDoror {

// Asks the manual owner of a graph, if it has one, for updates in every frame, from Begin to End.
class AutoUpdate {
public:
    ~AutoUpdate() { End(); }

    void Begin(Component* agent) {
        if (owner) return;
        owner = agent ? agent->sceneObject->Get<ManualGraphOwner>() : nullptr;
        if (owner) owner->BeginAutoUpdate();
    }
    void End() {
        if (const Ref<ManualGraphOwner> asked = std::exchange(owner, nullptr)) asked->EndAutoUpdate();
    }

private:
    Ref<ManualGraphOwner> owner;
};

}
