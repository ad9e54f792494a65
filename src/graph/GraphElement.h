#pragma once

#include "engine/content/Owned.h"
#include "engine/object/Ref.h"

namespace Engine {

class Blackboard;
class Component;

// A part of a graph: a node, a state, a task. Its parameters read the variables of the blackboard that it works with.
class GraphElement : public Object {
    OBJECT(GraphElement)

    ~GraphElement() override {
        if (Building::GetObject() == this) Building::SetObject(nullptr);
    }

    Blackboard* GetBlackboard() const { return blackboard; }
    // Who runs the graph: its owner, or what an element has been told to work on.
    Component* GetAgent() const { return agent; }
    // Its member coroutines belong to the agent.
    Component* RoutineOwner() const { return agent; }

protected:
    // The parameters among its members are made right after this.
    GraphElement() { Building::SetObject(this); }

    Ref<Component> agent;
    Ref<Blackboard> blackboard;
};

}
