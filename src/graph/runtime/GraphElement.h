#pragma once

#include "engine/object/Ref.h"

namespace Engine {

class Blackboard;
class Component;

// A part of a graph: a node, a state, a task. Its parameters read the variables of the blackboard that it works with.
class GraphElement : public Object {
    OBJECT(GraphElement)

    ~GraphElement() override {
        if (Building::current == this) Building::current = nullptr;
    }

    Blackboard* GetBlackboard() const { return blackboard; }
    // Who runs the graph: its owner, or what an element has been told to work on.
    Component* GetAgent() const { return agent; }
    // Its member coroutines belong to the agent.
    Component* RoutineOwner() const { return agent; }

    // While it lives, parameters that are made belong to this element.
    class Building {
    public:
        explicit Building(GraphElement* element) : before(std::exchange(current, element)) {}
        ~Building() { current = before; }
        Building(const Building&) = delete;
        Building& operator=(const Building&) = delete;
        static GraphElement* Current() { return current; }

    private:
        friend class GraphElement;
        inline static GraphElement* current = nullptr;
        GraphElement* before;
    };

protected:
    // The parameters among its members are made right after this.
    GraphElement() { Building::current = this; }

    Ref<Component> agent;
    Ref<Blackboard> blackboard;
};

}
