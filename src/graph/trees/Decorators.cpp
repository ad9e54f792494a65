/*
 * Runs one child and changes its result, or decides whether it may run in this update. Without a
 * child, or a condition where one is needed, a node gives Optional, which a Series passes over.
 * Conditions are enabled by the check in the first execution and disabled by the reset.
 */
#include "graph/trees/Decorators.h"

#include "engine/object/World.h"

namespace Engine {

Status Inverter::OnExecute() {
    if (!child) return Status::Optional;
    const Status result = ExecuteChild(*child);
    // Running, Optional and Error pass unchanged.
    return result == Status::Success ? Status::Failure : result == Status::Failure ? Status::Success : result;
}

Status Optional::OnExecute() {
    if (!child) return Status::Optional;
    return ExecuteChild(*child) == Status::Running ? Status::Running : Status::Optional;
}

Status Repeater::OnExecute() {
    if (!child) return Status::Optional;
    // A finished child must be at rest before it can start again; one that still runs goes on.
    if (child->GetStatus() != Status::Running) child->Reset();
    const Status result = ExecuteChild(*child);
    if (result == Status::Running) return result;
    ++done;
    // With times at 3, the third end gives its result to the parent, whether it was a success or
    // not. The first two give Running.
    if ((mode == Mode::Times && done >= times) || (mode == Mode::Until && result == until)) return result;
    return Status::Running;
}

void Repeater::OnReset() {
    done = 0;
    Decorator::OnReset();
}

void ConditionDecorator::OnReset() {
    if (condition) condition->Disable();
    Decorator::OnReset();
}

Status Conditional::OnExecute() {
    if (!child || !condition) return Status::Optional;
    if (IsStarting() || dynamic) holds = Check(*condition);
    if (holds) return ExecuteChild(*child);
    // Interrupts the child if it was running under a dynamic condition that no longer holds.
    child->Reset();
    return Status::Failure;
}

Status Interruptor::OnExecute() {
    if (!child || !condition) return Status::Optional;
    if (!Check(*condition)) return ExecuteChild(*child);
    child->Reset();
    return Status::Failure;
}

Status WaitUntil::OnExecute() {
    if (!child || !condition) return Status::Optional;
    // Once held, the condition isn't checked again until a reset, and the child starts in the same
    // update.
    held = held || Check(*condition);
    return held ? ExecuteChild(*child) : Status::Running;
}

void WaitUntil::OnReset() {
    held = false;
    ConditionDecorator::OnReset();
}

Status Timeout::OnExecute() {
    if (!child) return Status::Optional;
    const double now = World::Current().clock.time;
    if (IsStarting()) start = now;
    const Status result = ExecuteChild(*child);
    // The child runs before the time is tested, so one that ends in the last update keeps its own
    // result.
    if (result != Status::Running || now - start < seconds) return result;
    child->Reset();
    return Status::Failure;
}

Status Limiter::OnExecute() {
    if (!child) return Status::Optional;
    const double now = World::Current().clock.time;
    const bool exhausted = mostTimes > 0 && times >= mostTimes;
    // A running child may always finish. The limits only keep it from starting.
    if (child->GetStatus() != Status::Running && (exhausted || now < ready)) return Status::Optional;
    const Status result = ExecuteChild(*child);
    if (result != Status::Running) {
        ++times;
        // The cool-down counts from the end of a run: one that ends at 12 with coolDown 5 allows
        // the next from 17. Neither this nor times is cleared by a reset.
        ready = now + coolDown;
    }
    return result;
}

DESCRIBE(Inverter, Decorator)
DESCRIBE(Optional, Decorator)
DESCRIBE(Repeater, Decorator, FIELDS(mode, times, until))
DESCRIBE(ConditionDecorator, Decorator, FIELDS(condition))
DESCRIBE(Conditional, ConditionDecorator, FIELDS(dynamic))
DESCRIBE(Interruptor, ConditionDecorator)
DESCRIBE(WaitUntil, ConditionDecorator)
DESCRIBE(Timeout, Decorator, FIELDS(seconds))
DESCRIBE(Limiter, Decorator, FIELDS(mostTimes, coolDown))

}
