/*
 * Takes a graph through its stopped, running and paused states and calls the hooks of the derived
 * class on the way. The activity changes before each hook runs, so a hook already sees the new
 * state.
 */
#include "graph/Graph.h"

#include "engine/object/CloneMap.h"
#include "engine/object/Guard.h"
#include "engine/object/World.h"

namespace Engine {

std::unique_ptr<Graph> Graph::Copy() const {
    std::unique_ptr<Graph> copy(static_cast<Graph*>(GetClass().Make().release()));
    CopyFields(*this, *copy, CloneMap());
    copy->name = name;
    return copy;
}

void Graph::Start(Component* runner, Blackboard* with, Callback<void(bool)> finished) {
    if (IsRunning()) return;
    // A paused graph goes on with its old runner, blackboard and callback; the new arguments are
    // dropped.
    if (IsPaused()) return Resume();
    agent = runner;
    blackboard = with;
    if (with)
        for (const auto& [variable, value] : variables.variables)
            if (!with->GetVariable(variable)) with->SetValue(variable, value);
    onFinished = std::move(finished);
    // Makes the first update due at once: at time 10 with interval 0.5 this is 9.5.
    lastUpdate = World::Current().clock.time - updateInterval;
    activity = Activity::Running;
    Guarded(*this, [&] { OnStart(); });
}

void Graph::Update() {
    if (!IsRunning()) return;
    const double now = World::Current().clock.time;
    if (now - lastUpdate < updateInterval) return;
    lastUpdate = now;
    Guarded(*this, [&] { OnUpdate(); });
}

void Graph::Pause() {
    if (!IsRunning()) return;
    activity = Activity::Paused;
    Guarded(*this, [&] { OnPause(); });
}

void Graph::Resume() {
    if (IsPaused()) activity = Activity::Running;
}

void Graph::Stop(bool success) {
    if (activity == Activity::Stopped) return;
    activity = Activity::Stopped;
    Guarded(*this, [&] { OnStop(); });
    // Emptied before the call, so a callback that starts the graph again can leave a new one.
    std::exchange(onFinished, {})(success);
}

DESCRIBE(Graph, Asset, FIELDS(variables, updateInterval))

}
