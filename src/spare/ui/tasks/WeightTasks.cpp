#include "graph/tasks/ActionTask.h"
#include "ui/effects/WeightControllers.h"

namespace RedoDoror::Tasks::Actions {

namespace {

// Tells the agent's controller between which two ends it moves. A clip does the moving; the task may wait for its end.
template <class Controller, class End>
class SetFromTo : public ActionOn<SceneObject> {
public:
    Parameter<End> from, to;
    Parameter<float> endPoint;  // how near to its goal the task ends; 0 ends it at once

protected:
    virtual Vector3 GetWayLeft() const = 0;
    void OnExecute() override {
        if (auto* const controller = agent->template Get<Controller>()) {
            controller->from = from.Get();
            controller->to = to.Get();
        }
        if (endPoint.Get() == 0) EndAction();
    }
    void OnUpdate() override {
        if (Length(GetWayLeft()) <= endPoint.Get()) EndAction();
    }
};

class SetFromToPositionController : public SetFromTo<DirectionalWeightPositionController, Ref<SceneObject>> {
    OBJECT(SetFromToPositionController)

    std::string info() const override { return "Set DirectionalWeightPositionController"; }

protected:
    Vector3 GetWayLeft() const override { return to.Get()->WorldPosition() - agent->WorldPosition(); }
};
DESCRIBE(SetFromToPositionController, ActionTask, FIELDS(from, to, endPoint))

class SetFromToScaleController : public SetFromTo<DirectionalWeightScaleController, Vector3> {
    OBJECT(SetFromToScaleController)

    std::string info() const override { return "Set DirectionalWeightScaleController"; }

protected:
    Vector3 GetWayLeft() const override { return to.Get() - agent->transform.scale; }
};
DESCRIBE(SetFromToScaleController, ActionTask, FIELDS(from, to, endPoint))

}

}
