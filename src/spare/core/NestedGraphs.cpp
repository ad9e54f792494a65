/*
 * Runs nested graphs inside an AutoUpdate, which begins on the agent before the nested graph does
 * and ends after it was stopped or paused. The states do this on entering and leaving, the leaf on
 * executing and on finishing or pausing. The state for trees can also send an event for the tree's
 * result, and the leaf takes its own result from the name of the machine's current state.
 */
#include "core/graph/AutoUpdate.h"
#include "core/graph/FieldAs.h"
#include "graph/machines/StateMachine.h"
#include "graph/trees/Leaves.h"

// The nodes that run a graph inside the one of a ManualGraphOwner, and keep that one going meanwhile.
namespace RedoDoror {

class AutoUpdateNestedFSMState : public SubGraphState {
    OBJECT(AutoUpdateNestedFSMState)

protected:
    void OnEnter() override {
        updates.Begin(GetAgent());
        SubGraphState::OnEnter();
    }
    void OnExit() override {
        SubGraphState::OnExit();
        updates.End();
    }

    AutoUpdate updates;
};
DESCRIBE(AutoUpdateNestedFSMState, SubGraphState, FIELD_AS(graph, nestedFSM))

// Also ends when the tree succeeds or fails once, where there is an event to send for that.
class AutoUpdateNestedBTState : public AutoUpdateNestedFSMState {
    OBJECT(AutoUpdateNestedBTState)

    enum class ExecutionMode { Once, Repeat };
    enum class ExitMode { StopAndRestart, PauseAndResume };

    ExecutionMode executionMode = ExecutionMode::Repeat;
    ExitMode exitMode = ExitMode::StopAndRestart;
    std::string successEvent, failureEvent;

protected:
    void Prepare(Graph& graph) override {
        graph.updateInterval = 0;
        if (auto* const tree = graph.Cast<BehaviourTree>()) tree->repeat = executionMode == ExecutionMode::Repeat;
    }
    void OnUpdate() override {
        AutoUpdateNestedFSMState::OnUpdate();
        const auto* const tree = running->Cast<BehaviourTree>();
        // A graph that is no BehaviourTree counts as running, so it is not stopped here. A tree's
        // result stops it only if the event for that result has a name.
        const Status result = tree ? tree->GetRootStatus() : Status::Running;
        if (result == Status::Success && !successEvent.empty()) running->Stop(true);
        if (result == Status::Failure && !failureEvent.empty()) running->Stop(false);
    }
    void OnFinish(bool success) override {
        const std::string& event = success ? successEvent : failureEvent;
        // A finish that comes when this state no longer runs sends no event, but is still handed
        // to Finish.
        if (status == Status::Running && !event.empty())
            MessageRouter::On(*GetAgent()->sceneObject).Dispatch(GraphOwner::ON_CUSTOM_EVENT, {event});
        Finish(success);
    }
    void OnExit() override {
        if (running && exitMode == ExitMode::PauseAndResume) running->Pause();
        // A paused graph skips the base's OnExit, and only the updates end. One that did not
        // become paused leaves the usual way.
        if (!running || !running->IsPaused()) return AutoUpdateNestedFSMState::OnExit();
        updates.End();
    }
};
ENUM_NAMES(AutoUpdateNestedBTState::ExecutionMode, Once, Repeat)
ENUM_NAMES(AutoUpdateNestedBTState::ExitMode, StopAndRestart, PauseAndResume)
DESCRIBE(AutoUpdateNestedBTState, SubGraphState,
         FIELD_AS(graph, nestedBT, executionMode, exitMode, successEvent, failureEvent))

// A leaf of a tree. It also ends when the state machine comes into certain states.
class AutoUpdateNestedFSM : public SubGraph {
    OBJECT(AutoUpdateNestedFSM)

    std::string successState, failureState;

protected:
    Status OnExecute() override {
        const Ref<Graph> wanted = graph;
        const auto* const source = wanted ? wanted->Cast<StateMachine>() : nullptr;
        // Checked before the updates begin, so a leaf without a usable state machine has none to
        // end.
        if (!source || source->states.empty()) return Status::Optional;
        updates.Begin(GetAgent());
        const Status result = SubGraph::OnExecute();
        const State* const current = static_cast<StateMachine&>(*running).GetCurrentState();
        // An unnamed state must not get further: its empty name would equal a successState or
        // failureState that was left empty, and end the leaf.
        if (result != Status::Running || !current || current->name.empty()) return result;
        if (current->name == successState) return End(true);
        if (current->name == failureState) return End(false);
        return result;
    }
    void OnFinish(bool success) override {
        SubGraph::OnFinish(success);
        updates.End();
    }
    void OnGraphPaused() override {
        SubGraph::OnGraphPaused();
        updates.End();
    }

private:
    Status End(bool success) {
        running->Stop(success);
        return success ? Status::Success : Status::Failure;
    }

    AutoUpdate updates;
};
DESCRIBE(AutoUpdateNestedFSM, SubGraph, FIELD_AS(graph, nestedFSM, successState, failureState))

}
