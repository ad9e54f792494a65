/*
 * Carries execution, reset and pause down a behaviour tree. The status of a node is written after
 * OnExecute returns, so IsStarting holds throughout its first execution. The tree resets a
 * finished root before it executes it again, which gives each run a fresh start.
 */
#include "graph/trees/TreeNode.h"

#include "engine/object/Guard.h"

namespace Engine {

Status TreeNode::Execute(Component* runner, Blackboard* with) {
    agent = runner;
    blackboard = with;
    try {
        return status = OnExecute();
    } catch (...) {
        LogFailure(*this);
        // Error isn't Resting, so a later reset still reaches OnReset and cleans up below.
        return status = Status::Error;
    }
}

void TreeNode::Reset() {
    // A node at rest is passed over along with its children.
    if (status == Status::Resting) return;
    status = Status::Resting;
    OnReset();
}

bool TreeNode::Check(ConditionTask& condition) const {
    // An inactive condition checks as false, so a node has to call this in its first execution.
    if (IsStarting()) condition.Enable(GetAgent(), GetBlackboard());
    return condition.Check(GetAgent(), GetBlackboard());
}

void TreeNode::PauseAll() {
    OnGraphPaused();
    VisitChildren([](TreeNode& child) { child.PauseAll(); });
}

void Decorator::OnReset() {
    if (child) child->Reset();
}

void Decorator::VisitChildren(const std::function<void(TreeNode&)>& visit) {
    if (child) visit(*child);
}

void Composite::OnReset() { ResetFrom(0); }

void Composite::ResetFrom(size_t first) {
    for (size_t i = first; i < children.size(); ++i) children[i]->Reset();
}

void Composite::VisitChildren(const std::function<void(TreeNode&)>& visit) {
    for (const auto& child : children) visit(*child);
}

void BehaviourTree::OnStart() { rootStatus = Status::Resting; }

void BehaviourTree::OnUpdate() {
    if (!root) return Stop(false);
    if (rootStatus != Status::Running) root->Reset();
    rootStatus = root->Execute(GetAgent(), GetBlackboard());
    // Without repeat, any end but Success, Optional included, stops the graph as failed. With
    // repeat, the next run begins at the next update.
    if (!repeat && rootStatus != Status::Running) Stop(rootStatus == Status::Success);
}

void BehaviourTree::OnPause() {
    if (root) root->PauseAll();
}

void BehaviourTree::OnStop() {
    if (root) root->Reset();
}

DESCRIBE(TreeNode, GraphElement, FIELDS(name))
DESCRIBE(Decorator, TreeNode, FIELDS(child))
DESCRIBE(Composite, TreeNode, FIELDS(children))
DESCRIBE(BehaviourTree, Graph, FIELDS(root, repeat))

}
