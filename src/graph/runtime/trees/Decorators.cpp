/*
 * Implements tree nodes that wrap one child and change when it runs or what its result means.
 * Without a child, or a condition where one is needed, they return Optional. Conditions are
 * enabled on the starting step and disabled in OnReset, so a node must be reset before its
 * condition is let go.
 */
#include "graph/runtime/trees/Decorators.h"

#include "engine/object/World.h"

namespace Engine {

Status Inverter::OnExecute() {
    if (!child) return Status::Optional;
    const Status result = ExecuteChild(*child);
    // Only Success and Failure are swapped; Running and the rest pass through.
    return result == Status::Success ? Status::Failure : result == Status::Failure ? Status::Success : result;
}

Status Optional::OnExecute() {
    if (!child) return Status::Optional;
    return ExecuteChild(*child) == Status::Running ? Status::Running : Status::Optional;
}

Status Repeater::OnExecute() {
    if (!child) return Status::Optional;
    if (child->GetStatus() != Status::Running) child->Reset();
    const Status result = ExecuteChild(*child);
    if (result == Status::Running) return result;
    ++done;
    // With times = 3, the first two ended rounds return Running and the third returns the child's
    // own result. At most one round ends in each step.
    if ((mode == Mode::Times && done >= times) || (mode == Mode::Until && result == until)) return result;
    return Status::Running;
}

void Repeater::OnReset() {
    done = 0;
    Decorator::OnReset();
}

Status Conditional::OnExecute() {
    if (!child || !condition) return Status::Optional;
    if (IsStarting()) condition->Enable(GetAgent(), GetBlackboard());
    // Without dynamic, the answer from the starting step holds until the node starts again.
    if (IsStarting() || dynamic) holds = condition->Check(GetAgent(), GetBlackboard());
    if (holds) return ExecuteChild(*child);
    // A dynamic condition can fail while the child is under way, so the child is reset.
    child->Reset();
    return Status::Failure;
}

void Conditional::OnReset() {
    if (condition) condition->Disable();
    Decorator::OnReset();
}

Status Interruptor::OnExecute() {
    if (!child || !condition) return Status::Optional;
    if (IsStarting()) condition->Enable(GetAgent(), GetBlackboard());
    if (!condition->Check(GetAgent(), GetBlackboard())) return ExecuteChild(*child);
    child->Reset();
    return Status::Failure;
}

void Interruptor::OnReset() {
    if (condition) condition->Disable();
    Decorator::OnReset();
}

Status WaitUntil::OnExecute() {
    if (!child || !condition) return Status::Optional;
    if (IsStarting()) condition->Enable(GetAgent(), GetBlackboard());
    // Once the condition has held it isn't checked again until a reset.
    held = held || condition->Check(GetAgent(), GetBlackboard());
    return held ? ExecuteChild(*child) : Status::Running;
}

void WaitUntil::OnReset() {
    held = false;
    if (condition) condition->Disable();
    Decorator::OnReset();
}

Status Timeout::OnExecute() {
    if (!child) return Status::Optional;
    const double now = World::Current().clock.time;
    if (IsStarting()) start = now;
    const Status result = ExecuteChild(*child);
    // The child has its step first, so a result on the last moment still counts. With seconds = 2
    // and a start at 10, a child still running at 12 fails.
    if (result != Status::Running || now - start < seconds) return result;
    child->Reset();
    return Status::Failure;
}

Status Filter::OnExecute() {
    if (!child) return Status::Optional;
    const double now = World::Current().clock.time;
    const bool exhausted = mostTimes > 0 && times >= mostTimes;
    // The limits only keep the child from starting; one that is running goes on.
    if (child->GetStatus() != Status::Running && (exhausted || now < ready)) return Status::Optional;
    const Status result = ExecuteChild(*child);
    if (result != Status::Running) {
        ++times;
        // With coolDown = 5, a child that ends at 10 can't start again before 15.
        ready = now + coolDown;
    }
    return result;
}

DESCRIBE(Inverter, Decorator)
DESCRIBE(Optional, Decorator)
DESCRIBE(Repeater, Decorator, FIELDS(mode, times, until))
DESCRIBE(Conditional, Decorator, FIELDS(condition, dynamic))
DESCRIBE(Interruptor, Decorator, FIELDS(condition))
DESCRIBE(WaitUntil, Decorator, FIELDS(condition))
DESCRIBE(Timeout, Decorator, FIELDS(seconds))
DESCRIBE(Filter, Decorator, FIELDS(mostTimes, coolDown))

}
