/*
 * Takes over starting, stopping and updating the graph owner beside it. Messages and counted
 * requests switch the update call on, and each update switches it off again when neither is left.
 * Starting subscribes to the message router, and stopping ends the subscription.
 */
#include "core/graph/ManualGraphOwner.h"

#include "engine/object/SceneObject.h"

namespace RedoDoror {

void ManualGraphOwner::OnCreate() {
    owner = Get<GraphOwner>();
    // The owner must not act on its own enabling and disabling, or it would start and stop the
    // graph besides this component.
    owner->enableAction = GraphOwner::EnableAction::DoNothing;
    owner->disableAction = GraphOwner::DisableAction::DoNothing;
}

void ManualGraphOwner::OnFirstFrame() {
    startCalled = true;
    if (enableAction == GraphOwner::EnableAction::EnableBehaviour) StartBehaviour();
}

void ManualGraphOwner::OnEnable() {
    SetCalled(Moment::Update, dispatched || autoUpdate > 0);
    // The first enabling comes before the first frame and leaves the start to OnFirstFrame; later
    // ones start here.
    if (startCalled && enableAction == GraphOwner::EnableAction::EnableBehaviour) StartBehaviour();
}

void ManualGraphOwner::OnDisable() {
    if (!isQuiting && disableAction == GraphOwner::DisableAction::DisableBehaviour) StopBehaviour();
}

void ManualGraphOwner::StartBehaviour() {
    if (owner->IsRunning()) return;
    // Cleared before the graph starts, so that requests made during the start are counted.
    autoUpdate = 0;
    auto& onDispatched = MessageRouter::On(*sceneObject).onDispatched;
    // Removing first prevents a double subscription when the graph ended by itself, as
    // StopBehaviour then returns early.
    onDispatched.Remove(Bind(this, &ManualGraphOwner::OnDispatch));
    onDispatched.Add(Bind(this, &ManualGraphOwner::OnDispatch));
    owner->StartBehaviour(false);
    OnDispatch();
}

void ManualGraphOwner::StopBehaviour() {
    if (!owner->IsRunning()) return;
    owner->StopBehaviour();
    MessageRouter::On(*sceneObject).onDispatched.Remove(Bind(this, &ManualGraphOwner::OnDispatch));
}

void ManualGraphOwner::OnUpdate() {
    // Cleared before the update, so that a message sent during it still earns another frame.
    dispatched = false;
    owner->UpdateBehaviour();
    SetCalled(Moment::Update, dispatched || autoUpdate > 0);
}

void ManualGraphOwner::OnDispatch() {
    dispatched = true;
    SetCalled(Moment::Update, true);
}

void ManualGraphOwner::BeginAutoUpdate() {
    ++autoUpdate;
    SetCalled(Moment::Update, true);
}

void ManualGraphOwner::EndAutoUpdate(bool forceWaitFrame) {
    if (forceWaitFrame) OnDispatch();
    // Requests may outlive a restart, which sets the count to 0, so it must not go below that. The
    // next OnUpdate switches the call off.
    if (autoUpdate > 0) --autoUpdate;
}

DESCRIBE(ManualGraphOwner, Component, FIELDS(enableAction, disableAction), OPERATIONS(StartBehaviour, StopBehaviour))

}
