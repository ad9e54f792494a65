/*
 * Adds conditionals, loops and a switch to behaviour trees. Each node works in OnExecute and
 * answers with a status, where Running means that it goes on in a later update. The loops run
 * their child repeatedly within one call and keep their position in a member, so that a running
 * child is taken up again where it was. OneFrameRepeater also asks for another update itself when
 * it has used up its passes.
 */
#include "core/Namespaces.h"
#include "core/graph/AutoUpdate.h"
#include "core/graph/FieldAs.h"
#include "graph/AnyParameter.h"
#include "graph/trees/Decorators.h"

// Nodes of behaviour trees that the graph runtime doesn't have.
namespace RedoDoror {

class AutoUpdateWaitUntil : public WaitUntil {
    OBJECT(AutoUpdateWaitUntil)

protected:
    // Without a condition there is nothing to wait for, so the child runs at once; all other cases
    // are left to WaitUntil.
    Status OnExecute() override { return child && !condition ? ExecuteChild(*child) : WaitUntil::OnExecute(); }
};
DESCRIBE(AutoUpdateWaitUntil, WaitUntil)

// Runs its child when a condition holds, and never makes its parent fail or succeed.
class OptionalConditional : public Conditional {
    OBJECT(OptionalConditional)

protected:
    Status OnExecute() override {
        const Status result = child && !condition ? ExecuteChild(*child) : Conditional::OnExecute();
        // Running must get through, or the parent would move on before the child is done. Success
        // and failure both become Optional.
        return result == Status::Running ? result : Status::Optional;
    }
};
// Content knows the inherited field dynamic as isDynamic.
DESCRIBE(OptionalConditional, Conditional, FIELD_AS(dynamic, isDynamic))

// Repeats its child within one update.
class OneFrameRepeater : public Decorator {
    OBJECT(OneFrameRepeater)

    enum class RepeaterMode { RepeatTimes, RepeatUntil, RepeatForever };

    RepeaterMode repeaterMode = RepeaterMode::RepeatTimes;
    Parameter<int> repeatTimes = 1;
    Status repeatUntilStatus = Status::Success;

protected:
    Status OnExecute() override {
        if (!child) return Status::Optional;
        // Withdraws the request of an earlier call that used up its passes; it is made again below
        // only if this call does so too.
        nextUpdate.End();
        // A child that never does what is waited for goes on in the next update.
        for (int i = 0; i < 1000; ++i) {
            // A child that is still running goes on from where it was; a finished one has to start
            // afresh.
            if (child->GetStatus() != Status::Running) child->Reset();
            const Status result = ExecuteChild(*child);
            // Ends with the child's own status, so the last pass decides the result.
            if (result == Status::Running || IsLast(result)) return result;
            ++currentIteration;
        }
        // Returning Running alone would not wake a graph under a ManualGraphOwner, which stops
        // updating when nobody asks for it.
        nextUpdate.Begin(GetAgent());
        return Status::Running;
    }
    void OnReset() override {
        // Without this, a repeater reset between updates would keep its graph running in every
        // frame.
        nextUpdate.End();
        currentIteration = 1;
        Decorator::OnReset();
    }

private:
    bool IsLast(Status result) const {
        // The count starts at 1 and is compared after the child has run: with repeatTimes 3 the
        // third pass is the last, and with 0 or less the child still runs once. RepeatForever has
        // no last pass, so only a running child or the limit of passes leaves the loop.
        return repeaterMode == RepeaterMode::RepeatTimes
                   ? currentIteration >= repeatTimes
                   : repeaterMode == RepeaterMode::RepeatUntil && result == repeatUntilStatus;
    }

    int currentIteration = 1;
    AutoUpdate nextUpdate;
};
ENUM_NAMES(OneFrameRepeater::RepeaterMode, RepeatTimes, RepeatUntil, RepeatForever)
DESCRIBE(OneFrameRepeater, Decorator, FIELDS(repeaterMode, repeatTimes, repeatUntilStatus))

// Runs its child for each element of a list, within one update where it can.
class Iterator : public Decorator {
    OBJECT(Iterator)

    enum class TerminationCondition { None, FirstSuccess, FirstFailure };

    FreeParameter targetList;
    FreeParameter current;
    Parameter<int> storeIndex;
    Parameter<int> maxIteration = -1;
    Parameter<bool> reverseIterator;
    TerminationCondition terminationCondition = TerminationCondition::None;
    bool resetIndex = true;

protected:
    Status OnExecute() override {
        const Value list = targetList.Get();
        const ListAccess* const access = list.IsNone() ? nullptr : list.GetType()->AsList();
        int count = access ? static_cast<int>(access->count(list.Data())) : 0;
        // A missing child gives Optional even for an empty list, which otherwise fails, as does a
        // target that is no list.
        if (!child) return Status::Optional;
        if (count == 0) return Status::Failure;
        const bool isReverse = reverseIterator;
        // Picks the first element only at a fresh start. After Running, the index still names the
        // element whose child has to go on.
        if (currentIndex < 0) currentIndex = isReverse ? count - 1 : 0;
        while (currentIndex >= 0 && currentIndex < count) {
            // Element and index are stored before the child runs, so that it can read them.
            current.Set(Value(access->item, access->at(list.Data(), currentIndex)));
            storeIndex = currentIndex;
            const Status result = ExecuteChild(*child);
            count = static_cast<int>(access->count(list.Data()));  // the child may have changed it
            // Running keeps the index for the next update. Otherwise the status of the final
            // element is the result; earlier failures are lost unless FirstFailure ends the loop.
            if (result == Status::Running || IsEnd(result) ||
                (isReverse ? std::min(currentIndex, count) == 0 : currentIndex >= count - 1) ||
                IsMaximum(count, isReverse))
                return result;
            child->Reset();
            // Backwards, a list that has shrunk goes on at its new end: from index 4 with 2
            // elements left, the next is min(4, 2) - 1 = 1.
            currentIndex = isReverse ? std::min(currentIndex, count) - 1 : currentIndex + 1;
        }
        return Status::Running;
    }
    void OnReset() override {
        // With resetIndex off, the next run begins at the element where this one ended, not after
        // it.
        if (resetIndex) currentIndex = -1;
        Decorator::OnReset();
    }

    // Whether as many elements have had their turn as there may. Backwards, content counts on these limits as they are.
    virtual bool IsMaximum(int /*count*/, bool isReverse) const {
        // Forwards, a maximum of 3 ends the loop after index 2. The default of -1 never matches
        // there, and backwards it matches index 0, which is the last element anyway.
        return isReverse ? currentIndex == maxIteration + 1 : currentIndex + 1 == maxIteration;
    }

    int currentIndex = -1;

private:
    bool IsEnd(Status result) const {
        return (result == Status::Success && terminationCondition == TerminationCondition::FirstSuccess) ||
               (result == Status::Failure && terminationCondition == TerminationCondition::FirstFailure);
    }
};
ENUM_NAMES(Iterator::TerminationCondition, None, FirstSuccess, FirstFailure)
DESCRIBE(Iterator, Decorator,
         FIELDS(targetList, current, storeIndex, maxIteration, reverseIterator, terminationCondition, resetIndex))

class IteratorEX : public Iterator {
    OBJECT(IteratorEX)

protected:
    bool IsMaximum(int count, bool isReverse) const override {
        return isReverse ? count - currentIndex + 1 == maxIteration : Iterator::IsMaximum(count, isReverse);
    }
};
DESCRIBE(IteratorEX, Iterator)

// Runs the child that belongs to a value of an enumeration.
class EnumSwitch1 : public Composite {
    OBJECT(EnumSwitch1)

    FreeParameter enumCase;
    std::vector<Parameter<int>> cases;  // one for each child
    int defaultIndex = -1;              // the child for all other values; -1 fails

protected:
    Status OnExecute() override {
        const int value = enumCase.Get().To<int>();
        // The first equal case wins when a value is listed twice.
        const auto found = std::find_if(cases.begin(), cases.end(), [&](const auto& each) { return each == value; });
        const int chosen = found == cases.end() ? defaultIndex : static_cast<int>(found - cases.begin());
        // Comes before any access to children, so an empty list or a case without a child fails
        // here.
        if (chosen < 0 || chosen >= static_cast<int>(children.size())) return Status::Failure;
        // The value is read anew on each call, so it may change while a child runs. The child left
        // behind is reset, to start afresh when it is chosen again.
        if (chosen != runningIndex) children[runningIndex]->Reset();
        runningIndex = chosen;
        return ExecuteChild(*children[chosen]);
    }

private:
    int runningIndex = 0;
};
DESCRIBE(EnumSwitch1, Composite, FIELDS(enumCase, cases, defaultIndex))

}
