#pragma once

#include "engine/content/Asset.h"
#include "graph/BlackboardHolder.h"
#include "graph/tasks/Lists.h"

namespace Engine {

// A behaviour tree or state machine, shipped as content. The asset never runs itself: each owner runs a copy.
class Graph : public Asset {
    OBJECT(Graph)

    std::unique_ptr<Graph> Copy() const;

    void Start(Component* runner, Blackboard* with, Callback<void(bool success)> finished = {});
    void Update();
    void Pause();
    void Resume();
    void Stop(bool success = true);

    bool IsRunning() const { return activity == Activity::Running; }
    bool IsPaused() const { return activity == Activity::Paused; }
    Component* GetAgent() const { return agent; }
    Blackboard* GetBlackboard() const { return blackboard; }

    // Variables that a graph brings along. Its owner's blackboard gets those that it lacks.
    VariableList variables;
    float updateInterval = 0;  // seconds; 0 = at every update

protected:
    Graph() = default;
    virtual void OnStart() {}
    virtual void OnUpdate() {}
    virtual void OnPause() {}
    virtual void OnStop() {}

private:
    enum class Activity { Stopped, Running, Paused };
    Activity activity = Activity::Stopped;
    Ref<Component> agent;
    Ref<Blackboard> blackboard;
    Callback<void(bool)> onFinished;
    double lastUpdate = 0;
};

}
