#pragma once

#include "graph/Graph.h"

namespace Engine {

// A way from one state to another.
struct Transition {
    RECORD(Transition)
    std::string to;
    Owned<ConditionTask> when;  // none: when the state has finished
    bool onFinish = false;      // looks at the condition only then
};

// A state of a state machine. It runs until a transition leaves it.
class State : public GraphElement {
    OBJECT(State)

    std::string name;
    std::vector<Transition> transitions;

    void Enter(Component* runner, Blackboard* with);
    void Update();
    void Exit();
    void Pause();
    Status GetStatus() const { return status; }

protected:
    virtual void OnEnter() {}
    virtual void OnUpdate() {}
    virtual void OnExit() {}
    virtual void OnPause() {}

    void Finish(bool success);
    Status status = Status::Resting;
};

// Runs actions, one after the other or all at once.
class ActionState : public State {
    OBJECT(ActionState)
    Owned<ActionList> actions;
    bool repeat = false;

protected:
    void OnEnter() override { OnUpdate(); }
    void OnUpdate() override;
    void OnExit() override;
    void OnPause() override;
};

// Runs another graph of its own inside this one, until that ends.
class SubGraphState : public State {
    OBJECT(SubGraphState)
    Parameter<Ref<Graph>> graph;

protected:
    void OnEnter() override;
    void OnUpdate() override;
    void OnExit() override;
    void OnPause() override;
    virtual void Prepare(Graph&) {}  // before it starts
    virtual void OnFinish(bool success) { Finish(success); }

    std::unique_ptr<Graph> running;

private:
    Ref<Graph> source;
};

// In one state at a time. The first state is the start.
class StateMachine : public Graph {
    OBJECT(StateMachine)

    std::vector<Owned<State>> states;
    std::vector<Transition> fromAny;  // lead from every state

    // A state without a type runs actions. "then" is a transition for when it has finished, after all others.
    void Load(std::string_view data, Content& content) override;

    State* GetCurrentState() const { return current; }
    State* FindState(std::string_view name) const;
    // Leaves the current state for another at once. False when there is none of that name.
    bool EnterState(std::string_view name);

protected:
    void OnStart() override;
    void OnUpdate() override;
    void OnPause() override;
    void OnStop() override;

private:
    void Leave();
    bool Follow(std::vector<Transition>& transitions);
    void EnableAll(std::vector<Transition>& transitions);

    State* current = nullptr;
};

}
