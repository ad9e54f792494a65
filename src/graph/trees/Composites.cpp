/*
 * Decides which children of a node run in an update and makes one result of theirs. Each node
 * keeps its progress between updates, in an index or in a flag for each child, and most of that is
 * cleared in OnReset. A child that is left while it runs has to be reset, or it would go on from
 * its old state when next chosen.
 */
#include "graph/trees/Composites.h"

#include "engine/base/Random.h"

namespace Engine {

Status Series::RunWhile(Status goesOn) {
    // Shuffles only at the start, because current is an index into this order.
    if (IsStarting() && random)
        for (size_t i = children.size(); i > 1; --i)
            std::swap(children[i - 1], children[Random::Range(0, static_cast<int>(i))]);
    for (size_t i = dynamic ? 0 : current; i < children.size(); ++i) {
        // With current at 2, a dynamic series first resets and runs 0 and 1 again. If 0 now ends
        // the series, the children from 1 on are reset and current becomes 0.
        if (dynamic && i < current) children[i]->Reset();
        const Status result = ExecuteChild(*children[i]);
        if (result == goesOn || result == Status::Optional) continue;
        // An earlier child that changed its mind ends what went on behind it.
        if (i < current) ResetFrom(i + 1);
        current = i;
        return result;
    }
    // Also the result without children, or when all were Optional: Success for a Sequencer,
    // Failure for a Selector.
    return goesOn;
}

void Series::OnReset() {
    current = 0;
    Composite::OnReset();
}

Status Parallel::OnExecute() {
    done.resize(children.size());
    bool all = true;
    Status deferred = Status::Resting;
    for (size_t i = 0; i < children.size(); ++i) {
        if (done[i] && !dynamic) continue;
        if (done[i]) children[i]->Reset();
        const Status result = ExecuteChild(*children[i]);
        done[i] = result != Status::Running;
        all &= done[i];
        const bool ends = (result == Status::Failure && policy != Policy::FirstSuccess) ||
                          (result == Status::Success && policy != Policy::FirstFailure);
        // The first result that ends it is kept, but the children behind still get their turn in
        // this update before all are reset.
        if (ends && deferred == Status::Resting) deferred = result;
    }
    if (deferred != Status::Resting) {
        ResetFrom(0);
        return deferred;
    }
    if (!all) return Status::Running;
    return policy == Policy::FirstSuccess ? Status::Failure : Status::Success;
}

void Parallel::OnReset() {
    done.clear();
    Composite::OnReset();
}

int ProbabilitySelector::Pick() const {
    // A child without a weight counts as 1, and a negative weight as 0.
    const auto weight = [&](size_t i) { return i < weights.size() ? std::max(0.0f, weights[i].Get()) : 1.0f; };
    float total = std::max(0.0f, failChance.Get());
    for (size_t i = 0; i < children.size(); ++i)
        if (!failed[i]) total += weight(i);
    // With weights 3 and 1 and failChance 1 the total is 5: up to 3 picks the first child, up to 4
    // the second, and above that none.
    float at = Random::Range(0.0f, total);
    for (size_t i = 0; i < children.size(); ++i)
        if (!failed[i] && weight(i) > 0 && (at -= weight(i)) <= 0) return static_cast<int>(i);
    return -1;
}

Status ProbabilitySelector::OnExecute() {
    failed.resize(children.size());
    if (current < 0) current = Pick();
    while (current >= 0) {
        const Status result = ExecuteChild(*children[current]);
        // After a failure the next pick runs in the same update. Each failed child is left out, so
        // the loop ends.
        if (result != Status::Failure) return result;
        failed[current] = true;
        current = Pick();
    }
    return Status::Failure;
}

void ProbabilitySelector::OnReset() {
    failed.clear();
    current = -1;
    Composite::OnReset();
}

Status Switch::OnExecute() {
    const int wanted = index;
    if (wanted < 0 || wanted >= static_cast<int>(children.size())) return Status::Failure;
    if (running != wanted && running >= 0) children[running]->Reset();
    running = wanted;
    return ExecuteChild(*children[wanted]);
}

Status BinarySelector::OnExecute() {
    if (!condition || children.size() < 2) return Status::Optional;
    if (IsStarting() || dynamic) {
        const size_t wanted = Check(*condition) ? 0 : 1;
        // Resetting a child at rest does nothing, so this is harmless at the start.
        if (wanted != chosen) children[chosen]->Reset();
        chosen = wanted;
    }
    return ExecuteChild(*children[chosen]);
}

void BinarySelector::OnReset() {
    if (condition) condition->Disable();
    Composite::OnReset();
}

DESCRIBE(Series, Composite, FIELDS(dynamic, random))
DESCRIBE(Sequencer, Series)
DESCRIBE(Selector, Series)
DESCRIBE(Parallel, Composite, FIELDS(policy, dynamic))
DESCRIBE(ProbabilitySelector, Composite, FIELDS(weights, failChance))
DESCRIBE(Switch, Composite, FIELDS(index))
DESCRIBE(BinarySelector, Composite, FIELDS(condition, dynamic))

}
