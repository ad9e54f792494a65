#pragma once

#include "engine/content/Owned.h"
#include "engine/object/SceneObject.h"
#include "graph/EventData.h"
#include "graph/Parameter.h"
#include "graph/Status.h"

namespace Engine {

// The unit of graph logic: an action that a graph runs, or a condition that it checks.
//
// The agent is who it works on: the owner of the graph, or a component of the kind that the task needs on the same
// scene object or on the one that `on` names.
class GraphTask : public GraphElement {
    OBJECT(GraphTask)

    Parameter<Ref<SceneObject>> on;

    std::string Path() const override;
    // One line that tells the reader of a graph what the task does.
    virtual std::string info() const { return GetClass().name; }

protected:
    // Finds the task's own kind of agent on the scene object, if there is one; false when it needs one and finds none.
    virtual bool FindAgent(SceneObject* object);
    // Whether it works on another scene object than that which runs the graph.
    bool IsElsewhere() const { return on.IsBound() || on.Get(); }
    // Once for each agent: whether the task can work with it.
    virtual bool OnInit() { return true; }
    // The messages of the agent's scene object that OnMessage wants to hear, from the first use on.
    virtual std::span<const std::string_view> GetMessages() const { return {}; }
    virtual void OnMessage(const EventData&) {}

    // Hands over who runs the graph and its blackboard. False when the task can't work with them.
    bool Prepare(Component* runner, Blackboard* with);

    // Calls an operation of the task once, after all updates of this frame.
    template <class T>
    void AtLateUpdate(void (T::*operation)()) {
        AtLateUpdate(Bind(static_cast<T*>(this), operation));
    }

private:
    void AtLateUpdate(Callback<void()> call);
    void ListenOn(SceneObject& object);

    Ref<SceneObject> preparedFor;
    Ref<Blackboard> preparedWith;
    bool ready = false;
};

// Adds an agent of a certain kind to a task: ActionOn<Animator>, ConditionOn<Blackboard>.
template <class Task, class T>
class TaskOn : public Task {
protected:
    Ref<T> agent;

    bool FindAgent(SceneObject* object) override {
        if constexpr (std::is_same_v<T, SceneObject>) agent = object;
        else if constexpr (!std::is_same_v<T, Blackboard>) agent = object ? object->Get<T>() : nullptr;
        else if (!this->IsElsewhere()) agent = this->GetBlackboard();
        else agent = object ? Blackboard::Of(*object) : nullptr;
        return agent;
    }
};

}
