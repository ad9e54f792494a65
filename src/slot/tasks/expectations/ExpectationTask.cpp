/*
 * Starts, overrides and reads the marks that tell which reels are awaited. InitExpectation
 * replaces the slot's expectation outright, so it has to run before the tasks that add to it for a
 * spin. SetExpectationValueAtList then sets marks by hand, and CheckExpectation lets a graph
 * branch on one of them.
 */
#include "slot/tasks/expectations/ExpectationTask.h"

#include "slot/tasks/OnMetaSlot.h"

#include <fmt/format.h>

#include "graph/tasks/ConditionTask.h"
#include "slot/engine/records/ContentCustomData.h"

namespace Korvane::Tasks::Actions::Contents {

DESCRIBE(ExpectationTask, SlotTask)

namespace {

class InitExpectation : public ExpectationTask {
    OBJECT(InitExpectation)

    Parameter<int> column;

protected:
    // Discards marks and effect cells gathered so far.
    void Update(Expectation& expectation) override { expectation = Expectation::NoneOf(column); }
};
DESCRIBE(InitExpectation, ExpectationTask, FIELDS(column))

class InitMetaGameSlotMachineExpectation : public OnMetaSlot<InitExpectation> {
    OBJECT(InitMetaGameSlotMachineExpectation)
};
DESCRIBE(InitMetaGameSlotMachineExpectation, InitExpectation)

class SetExpectationValueAtList : public ExpectationTask {
    OBJECT(SetExpectationValueAtList)

    Parameter<int> begin, end;  // both included
    Parameter<bool> isExpectation;
    Parameter<List<bool>> masks;

    std::string info() const override {
        return fmt::format("SetExpectationValueAtList({0}, {1}(include))", begin.Text(), end.Text());
    }

protected:
    void Update(Expectation& expectation) override {
        const List<bool> values = masks;
        // Assigns rather than adds, so an earlier mark within the range is lost. The masks are
        // read by reel number, not counted from begin: with begin 2, end 4 and masks {no, no, yes,
        // no, yes}, reels 2 and 4 are awaited, 3 is not, and 0 and 1 stay as they were. With
        // isExpectation on, masks are not read; with it off and no masks, the range is cleared.
        for (int reel = begin; reel <= end; ++reel)
            expectation.expectations.at(reel) = isExpectation || (!values.IsNone() && values.at(reel));
    }
};
DESCRIBE(SetExpectationValueAtList, ExpectationTask, FIELDS(begin, end, isExpectation, masks))

// Whether a reel is awaited.
class CheckExpectation : public ConditionTask {
    OBJECT(CheckExpectation)

    Parameter<int> slotIndex, reelIndex;

    std::string info() const override { return fmt::format("CheckExpectation({0})", reelIndex.Text()); }

protected:
    bool OnCheck() override {
        return Ref(ContentCustomData::GetSlotData(slotIndex))->expectation.expectations.at(reelIndex);
    }
};
DESCRIBE(CheckExpectation, ConditionTask, FIELDS(slotIndex, reelIndex))

}

}
