#pragma once

#include "graph/tasks/ActionTask.h"
#include "graph/tasks/ConditionTask.h"

namespace Engine {

// Runs its actions one after the other, or all at once. One that fails ends it with failure.
class ActionList : public ActionTask {
    OBJECT(ActionList)

    enum class Mode { Sequence, Parallel };

    Mode mode = Mode::Sequence;
    std::vector<Owned<ActionTask>> actions;

    std::string info() const override;
    // Starts each action that is left, and stops those that take longer.
    void Skip(Component* runner, Blackboard* with);

protected:
    void OnExecute() override;
    void OnUpdate() override;
    void OnStop(bool interrupted) override;
    void OnPause() override;

private:
    size_t current = 0;           // of a sequence
    std::vector<bool> succeeded;  // of those that run at once
};
ENUM_NAMES(ActionList::Mode, Sequence, Parallel)

// Holds when all of its conditions do, or any of them.
class ConditionList : public ConditionTask {
    OBJECT(ConditionList)

    bool any = false;
    std::vector<Owned<ConditionTask>> conditions;

    std::string info() const override;

protected:
    void OnEnable() override;
    void OnDisable() override;
    bool OnCheck() override;
};

}
