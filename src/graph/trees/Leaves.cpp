/*
 * Connects the tree to actions, conditions and whole graphs: executing a node drives what it
 * holds, and resetting it stops or disables that. A node that holds nothing gives Optional.
 */
#include "graph/trees/Leaves.h"

namespace Engine {

Status ActionNode::OnExecute() { return action ? action->Execute(GetAgent(), GetBlackboard()) : Status::Optional; }

void ActionNode::OnReset() {
    if (action) action->Stop();
}

void ActionNode::OnGraphPaused() {
    if (action) action->Pause();
}

Status ConditionNode::OnExecute() {
    if (!condition) return Status::Optional;
    return Check(*condition) ? Status::Success : Status::Failure;
}

void ConditionNode::OnReset() {
    if (condition) condition->Disable();
}

Status SubGraph::OnExecute() {
    Graph* const wanted = graph.Get();
    if (!wanted) return Status::Optional;
    if (IsStarting()) {
        // The copy is kept for later starts and replaced only when a start finds another graph in
        // the parameter.
        if (source != wanted) {
            running = wanted->Copy();
            source = wanted;
        }
        // Set before Start, so that it can't overwrite a result that OnFinish reports from then
        // on.
        result = Status::Running;
        running->Start(GetAgent(), GetBlackboard(), Bind(this, &SubGraph::OnFinish));
    }
    running->Resume();  // after a pause of the graph around it
    // OnFinish may change result during this update, so it is returned only afterwards.
    if (result == Status::Running) running->Update();
    return result;
}

void SubGraph::OnFinish(bool success) { result = success ? Status::Success : Status::Failure; }

void SubGraph::OnReset() {
    if (running) running->Stop();
}

void SubGraph::OnGraphPaused() {
    if (running) running->Pause();
}

DESCRIBE(ActionNode, TreeNode, FIELDS(action))
DESCRIBE(ConditionNode, TreeNode, FIELDS(condition))
DESCRIBE(SubGraph, TreeNode, FIELDS(graph))

}
