#pragma once

#include "core/Namespaces.h"
#include "graph/GraphOwner.h"

namespace RedoDoror {

// Runs the graph of the owner beside it only when there is something to do: in the frame after a message has reached
// it, and in every frame while a nested graph asks for that. An idle graph costs nothing.
class ManualGraphOwner : public Component {
    OBJECT(ManualGraphOwner)

    GraphOwner::EnableAction enableAction = GraphOwner::EnableAction::EnableBehaviour;
    GraphOwner::DisableAction disableAction = GraphOwner::DisableAction::DisableBehaviour;

    void OnCreate() override;
    void OnFirstFrame() override;
    void OnEnable() override;
    void OnUpdate() override;
    void OnDisable() override;
    void OnQuit() override { isQuiting = true; }

    void StartBehaviour();
    void StopBehaviour();

    // The graph runs in the next frame.
    void OnDispatch();
    void BeginAutoUpdate();
    void EndAutoUpdate(bool forceWaitFrame = false);

private:
    Ref<GraphOwner> owner;
    bool startCalled = false;
    bool dispatched = false;
    bool isQuiting = false;
    int autoUpdate = 0;  // how many ask for every frame
};

}
