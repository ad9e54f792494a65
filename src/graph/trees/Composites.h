#pragma once

#include "graph/trees/TreeNode.h"

namespace Engine {

// Runs its children in turn. Sequencer and Selector say which result lets it go on to the next.
class Series : public Composite {
    OBJECT(Series)
    // Looks at the earlier children again at each update, and starts over when one changes its mind.
    bool dynamic = false;
    bool random = false;  // in another order each time it starts

protected:
    Status RunWhile(Status goesOn);
    void OnReset() override;

private:
    size_t current = 0;
};

// Succeeds when all children do; the first that fails ends it.
class Sequencer : public Series {
    OBJECT(Sequencer)

protected:
    Status OnExecute() override { return RunWhile(Status::Success); }
};

// Succeeds with the first child that does; fails when all fail.
class Selector : public Series {
    OBJECT(Selector)

protected:
    Status OnExecute() override { return RunWhile(Status::Failure); }
};

// Runs all children at once.
class Parallel : public Composite {
    OBJECT(Parallel)

    enum class Policy { FirstFailure, FirstSuccess, FirstSuccessOrFailure };
    Policy policy = Policy::FirstFailure;  // what ends it before all are done
    bool dynamic = false;                  // runs those that are done again, until all are done in one update

protected:
    Status OnExecute() override;
    void OnReset() override;

private:
    std::vector<bool> done;
};
ENUM_NAMES(Parallel::Policy, FirstFailure, FirstSuccess, FirstSuccessOrFailure)

// Runs one child, picked by weight. When that fails it picks among the rest.
class ProbabilitySelector : public Composite {
    OBJECT(ProbabilitySelector)
    std::vector<Parameter<float>> weights;  // one a child
    Parameter<float> failChance;            // the weight of picking none

protected:
    Status OnExecute() override;
    void OnReset() override;

private:
    int Pick() const;

    std::vector<bool> failed;
    int current = -1;
};

// Runs the child at an index.
class Switch : public Composite {
    OBJECT(Switch)
    Parameter<int> index;

protected:
    Status OnExecute() override;

private:
    int running = -1;
};

// Runs the first child when a condition holds, else the second.
class BinarySelector : public Composite {
    OBJECT(BinarySelector)
    Owned<ConditionTask> condition;
    bool dynamic = false;

protected:
    Status OnExecute() override;
    void OnReset() override;

private:
    size_t chosen = 0;
};

}
