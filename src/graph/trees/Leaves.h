#pragma once

#include "graph/trees/TreeNode.h"

namespace Engine {

// Runs an action until it ends.
class ActionNode : public TreeNode {
    OBJECT(ActionNode)
    Owned<ActionTask> action;

protected:
    Status OnExecute() override;
    void OnReset() override;
    void OnGraphPaused() override;
};

// Succeeds when a condition holds, else fails.
class ConditionNode : public TreeNode {
    OBJECT(ConditionNode)
    Owned<ConditionTask> condition;

protected:
    Status OnExecute() override;
    void OnReset() override;
};

// Runs another graph of its own inside this one, until that ends.
class SubGraph : public TreeNode {
    OBJECT(SubGraph)
    Parameter<Ref<Graph>> graph;

protected:
    Status OnExecute() override;
    void OnReset() override;
    void OnGraphPaused() override;

    virtual void OnFinish(bool success);

    std::unique_ptr<Graph> running;

private:
    Ref<Graph> source;
    Status result = Status::Resting;
};

}
