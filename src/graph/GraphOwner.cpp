/*
 * Runs a private copy of the graph asset, tied to the component's life on its scene object. The
 * first frame or a later enabling starts it, updates drive it, and disabling stops it, pauses it
 * or leaves it alone. The copy outlasts a stop and serves the next start.
 */
#include "graph/GraphOwner.h"

#include "engine/object/World.h"

namespace Engine {

void GraphOwner::OnFirstFrame() {
    started = true;
    if (enableAction == EnableAction::EnableBehaviour) StartBehaviour();
}

void GraphOwner::OnEnable() {
    if (!IsRunning()) SetCalled(Moment::Update, false);
    // Before the first frame nothing starts here; OnFirstFrame does that.
    if (started && enableAction == EnableAction::EnableBehaviour) StartBehaviour();
}

void GraphOwner::OnDisable() {
    if (disableAction == DisableAction::DisableBehaviour) StopBehaviour();
    if (disableAction == DisableAction::PauseBehaviour) PauseBehaviour();
}

void GraphOwner::OnUpdate() {
    UpdateBehaviour();
    // A graph that has ended or paused needs no more update calls; StartBehaviour turns them on
    // again.
    if (!IsRunning()) SetCalled(Moment::Update, false);
}

Graph* GraphOwner::GetRunningGraph() {
    if (!graph) return nullptr;
    // A changed graph field shows here: the old copy is stopped before the new one replaces it.
    if (!running || runningSource != graph) {
        StopBehaviour();
        running = graph->Copy();
        runningSource = graph;
    }
    return running.get();
}

std::unique_ptr<Graph> GraphOwner::ExchangeGraph(Graph* other, std::unique_ptr<Graph> copy) {
    // The copy handed back is stopped, and the caller owns it. The other graph isn't started here.
    StopBehaviour();
    graph = other;
    runningSource = copy ? other : nullptr;
    return std::exchange(running, std::move(copy));
}

Blackboard* GraphOwner::GetBlackboard() const {
    Blackboard* const own = Blackboard::Of(*sceneObject);
    return own ? own : &sceneObject->Add<BlackboardHolder>().GetBlackboard();
}

void GraphOwner::StartBehaviour(bool updatesItself, Callback<void(bool)> finished) {
    Graph* const started = GetRunningGraph();
    // While the graph runs, a second call changes nothing: its update mode stays, and the new
    // callback is dropped.
    if (!started || started->IsRunning()) return;
    SetCalled(Moment::Update, updatesItself);
    started->Start(this, GetBlackboard(), std::move(finished));
}

void GraphOwner::UpdateBehaviour() {
    if (running) running->Update();
}

void GraphOwner::PauseBehaviour() {
    if (running) running->Pause();
}

void GraphOwner::StopBehaviour(bool success) {
    if (running) running->Stop(success);
}

void GraphOwner::SendEvent(const EventData& event) { MessageRouter::On(*sceneObject).Dispatch(ON_CUSTOM_EVENT, event); }

void GraphOwner::SendGlobalEvent(const EventData& event) {
    for (GraphOwner* owner : World::Current().FindAll<GraphOwner>()) owner->SendEvent(event);
}

DESCRIBE(GraphOwner, Component, FIELDS(graph, enableAction, disableAction),
         OPERATIONS(UpdateBehaviour, PauseBehaviour, StopBehaviour))

}
