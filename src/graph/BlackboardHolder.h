#pragma once

#include "engine/object/Component.h"
#include "graph/Blackboard.h"

namespace Engine {

// Variables as content writes them: {"credit": {"long": 100}, "panel": {"Engine.SceneObject": "../Panel"}}
struct VariableList {
    std::vector<std::pair<std::string, Value>> variables;
    void AddTo(Blackboard& blackboard) const;
};

template <>
struct Kind<VariableList> {
    static std::string Name() { return "VariableList"; }
    static void Read(VariableList& to, const Json& json, Content& content);
    static Json Write(const VariableList& list);
    static void Detach(VariableList& list, const CloneMap& clones);
};

// Carries a blackboard on a scene object.
class BlackboardHolder : public Component {
    OBJECT(BlackboardHolder)

    VariableList variables;  // those that content gives it
    bool global = false;     // found by its name from everywhere
    std::string name;        // else the scene object's

    Blackboard& GetBlackboard();

    void OnCreate() override;
    void OnDestroy() override;

private:
    Blackboard blackboard{sceneObject};
    bool filled = false;
};

}
