#pragma once

#include "graph/Graph.h"

namespace Engine {

// A node of a behaviour tree. Its parent executes it once an update until it is done, and resets it before it starts
// anew.
class TreeNode : public GraphElement {
    OBJECT(TreeNode)

    std::string name;  // for the reader of the tree

    Status Execute(Component* runner, Blackboard* with);
    // Back to rest, with all below it. What runs is interrupted.
    void Reset();
    Status GetStatus() const { return status; }
    // Tells it and all below it that the graph pauses.
    void PauseAll();

protected:
    virtual Status OnExecute() = 0;
    virtual void OnReset() {}
    virtual void OnGraphPaused() {}
    virtual void VisitChildren(const std::function<void(TreeNode&)>&) {}

    Status ExecuteChild(TreeNode& child) { return child.Execute(GetAgent(), GetBlackboard()); }
    // Of the execution under way: Resting in the first one since the last reset.
    bool IsStarting() const { return status == Status::Resting; }
    // Enables a condition of its own when it starts, and checks it.
    bool Check(ConditionTask& condition) const;
    Status status = Status::Resting;
};

// A node with one child whose result it changes, or which it lets run only at times.
class Decorator : public TreeNode {
    OBJECT(Decorator)
    Owned<TreeNode> child;

protected:
    void OnReset() override;
    void VisitChildren(const std::function<void(TreeNode&)>& visit) override;
};

// A node with several children, which it runs in an order of its own.
class Composite : public TreeNode {
    OBJECT(Composite)
    std::vector<Owned<TreeNode>> children;

protected:
    void OnReset() override;
    void VisitChildren(const std::function<void(TreeNode&)>& visit) override;
    void ResetFrom(size_t first);
};

// Runs its tree from the root at each update.
class BehaviourTree : public Graph {
    OBJECT(BehaviourTree)

    Owned<TreeNode> root;
    bool repeat = true;  // starts again after it is done

    Status GetRootStatus() const { return rootStatus; }

protected:
    void OnStart() override;
    void OnUpdate() override;
    void OnPause() override;
    void OnStop() override;

private:
    Status rootStatus = Status::Resting;
};

}
