#pragma once

#include "graph/trees/TreeNode.h"

namespace Engine {

// Succeeds when its child fails, and the other way round.
class Inverter : public Decorator {
    OBJECT(Inverter)

protected:
    Status OnExecute() override;
};

// Never makes its parent fail or succeed.
class Optional : public Decorator {
    OBJECT(Optional)

protected:
    Status OnExecute() override;
};

// Runs its child again and again, once an update.
class Repeater : public Decorator {
    OBJECT(Repeater)

    enum class Mode { Times, Until, Forever };
    Mode mode = Mode::Times;
    Parameter<int> times = 1;
    Status until = Status::Success;

protected:
    Status OnExecute() override;
    void OnReset() override;

private:
    int done = 0;
};
ENUM_NAMES(Repeater::Mode, Times, Until, Forever)

// A decorator with a condition, which waits for events from its start to its reset.
class ConditionDecorator : public Decorator {
    OBJECT(ConditionDecorator)
    Owned<ConditionTask> condition;

protected:
    void OnReset() override;
};

// Runs its child only when a condition holds at the start; fails otherwise.
class Conditional : public ConditionDecorator {
    OBJECT(Conditional)
    bool dynamic = false;  // interrupts the child when the condition ceases to hold

protected:
    Status OnExecute() override;

private:
    bool holds = false;
};

// Ends its child with failure as soon as a condition holds.
class Interruptor : public ConditionDecorator {
    OBJECT(Interruptor)

protected:
    Status OnExecute() override;
};

// Waits for a condition before it runs its child.
class WaitUntil : public ConditionDecorator {
    OBJECT(WaitUntil)

protected:
    Status OnExecute() override;
    void OnReset() override;

private:
    bool held = false;
};

// Ends its child with failure when that takes too long.
class Timeout : public Decorator {
    OBJECT(Timeout)
    Parameter<float> seconds = 1;

protected:
    Status OnExecute() override;

private:
    double start = 0;
};

// Lets its child run only so many times, or only once in a while.
class Limiter : public Decorator {
    OBJECT(Limiter)
    Parameter<int> mostTimes = 0;  // 0 = no limit
    Parameter<float> coolDown = 0;

protected:
    Status OnExecute() override;

private:
    int times = 0;
    double ready = 0;
};

}
