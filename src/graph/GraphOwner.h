#pragma once

#include "graph/Graph.h"
#include "graph/MessageRouter.h"

namespace Engine {

// Runs a graph on its scene object, with the blackboard there. Events reach the graph through the object's router.
class GraphOwner : public Component {
    OBJECT(GraphOwner)

    enum class EnableAction { EnableBehaviour, DoNothing };
    enum class DisableAction { DisableBehaviour, PauseBehaviour, DoNothing };

    Ref<Graph> graph;
    EnableAction enableAction = EnableAction::EnableBehaviour;
    DisableAction disableAction = DisableAction::DisableBehaviour;

    void OnFirstFrame() override;
    void OnEnable() override;
    void OnDisable() override;
    void OnUpdate() override;

    // Starts the graph if it doesn't run. Without updates of its own, it runs only when UpdateBehaviour is called.
    void StartBehaviour(bool updatesItself = true, Callback<void(bool)> finished = {});
    void UpdateBehaviour();
    void PauseBehaviour();
    void StopBehaviour(bool success = true);

    bool IsRunning() const { return running && running->IsRunning(); }
    // The copy that runs here; made on first need.
    Graph* GetRunningGraph();
    // Lets another graph run, as a copy that was made earlier, or as a new one. Returns the copy that ran so far.
    std::unique_ptr<Graph> ExchangeGraph(Graph* other, std::unique_ptr<Graph> copy);
    Blackboard* GetBlackboard() const;

    // An event that only the graphs of this scene object hear, or those of all owners.
    void SendEvent(const EventData& event);
    static void SendGlobalEvent(const EventData& event);

    static constexpr std::string_view ON_CUSTOM_EVENT = "OnCustomEvent";

private:
    std::unique_ptr<Graph> running;
    Ref<Graph> runningSource;
    bool started = false;
};
ENUM_NAMES(GraphOwner::EnableAction, EnableBehaviour, DoNothing)
ENUM_NAMES(GraphOwner::DisableAction, DisableBehaviour, PauseBehaviour, DoNothing)

}
