/*
 * Gathers tasks that need no slot: a loop around a child, text formatting, animation, minimum and
 * maximum, a range lookup and the repacking of cell lists. They read their parameters when they
 * run and write the result back through one of them. ForLoop alone carries progress from one
 * update to the next, in currentIndex, so for it the way a run ends decides where the next one
 * begins.
 */
#include "blackboard/BlackboardTree.h"
#include "core/text/StringSources.h"
#include "core/text/StringTableUtils.h"
#include "core/variables/VariableAsset.h"
#include "engine/motion/animator/Animator.h"
#include "engine/text/Format.h"
#include "graph/tasks/InstantTask.h"
#include "graph/trees/TreeNode.h"
#include "slot/engine/records/CellOrder.h"
#include "slot/engines2/tasks/StackTask.h"

namespace RedoDoror::Zerad {

// Runs its child a number of times, all in one update unless that has to wait.
class ForLoop : public Decorator {
    OBJECT(ForLoop)

    enum class TerminationCondition { None, FirstSuccess, FirstFailure };

    Parameter<int> storeIndex, maxIteration;
    Parameter<bool> inverse;  // counts down
    TerminationCondition terminationCondition = TerminationCondition::None;
    bool resetIndex = false;  // else it goes on where it was

protected:
    // The index rises only after a round that neither waits nor ends the loop. When the child is
    // still running, the next call therefore takes up the same round and stores the same index
    // again.
    Status OnExecute() override {
        for (const int count = maxIteration; child && currentIndex < count; ++currentIndex) {
            // Written before the child runs, so that the child can read it. A count of 3 gives 0,
            // 1, 2, or inverse 2, 1, 0.
            storeIndex = inverse ? count - 1 - currentIndex : currentIndex;
            const Status result = ExecuteChild(*child);
            if (result == Status::Running || Ends(result)) return result;
            // The result of the last round becomes that of the loop. Without resetIndex the index
            // stays on this round, so after a count of 3 it is still 2 and the next run does that
            // round alone.
            if (currentIndex == count - 1) return Rewind(), result;
            child->Reset();
        }
        // Reached without a child, with a count of 0 or less, or when the count has shrunk to the
        // index or below.
        return Status::Optional;
    }
    void OnReset() override {
        Decorator::OnReset();
        Rewind();
    }

private:
    // With None, neither result ends the loop early, and all rounds are run.
    bool Ends(Status result) const {
        return (result == Status::Success && terminationCondition == TerminationCondition::FirstSuccess) ||
               (result == Status::Failure && terminationCondition == TerminationCondition::FirstFailure);
    }
    void Rewind() {
        if (resetIndex) currentIndex = 0;
    }

    int currentIndex = 0;
};
ENUM_NAMES(ForLoop::TerminationCondition, None, FirstSuccess, FirstFailure)
DESCRIBE(ForLoop, Decorator, FIELDS(storeIndex, maxIteration, inverse, terminationCondition, resetIndex))

class SetFormatString : public InstantTask {
    OBJECT(SetFormatString)

    Ref<StringSources> source;  // with one, the format is a name in it
    Parameter<std::string> format, saveAs;
    std::vector<FreeParameter> args;

    std::string info() const override { return fmt::format("{} = Format({}, args)", saveAs.Text(), format.Text()); }

protected:
    void Perform() override {
        const std::string given = format;
        if (args.empty()) return saveAs.Set(given);
        const std::string* const text = source ? source->GetString(given) : &given;
        // The text can only be null when it was looked up, so source is there for the message.
        if (!text) throw std::runtime_error(source->Path() + " has no " + given);
        std::vector<Value> values;
        // The values are read anew at each run, and their order is that of args.
        for (const FreeParameter& argument : args) values.push_back(argument.Get());
        saveAs = FormatText(*text, values, StringTableUtils::customProvider);
    }
};
DESCRIBE(SetFormatString, InstantTask, FIELDS(source, format, args, saveAs))

// Below 0, the layer is the first that has the state, and a state that plays goes on.
ACTION(PlayAnimationState, "Play({0}, {1}, {2})", std::string stateName, int layer = -1, float normalizedTime = -1) {
    self.Need<Animator>().PlayFrom(stateName, normalizedTime, layer);
};

ACTION(DispatchVariableAsset, "{0}.Dispatch()", Ref<VariableAsset> asset) { asset->Dispatch(); };

ACTION(MaxInt, "{0} = Max({1}, {2})", Out<int> saveAs, int a, int b) { saveAs = std::max(a, b); };
ACTION(MinInt, "{0} = Min({1}, {2})", Out<int> saveAs, int a, int b) { saveAs = std::min(a, b); };
// If either is not a number the comparison is false and b is taken; the same goes for MinFloat.
ACTION(MaxFloat, "{0} = Max({1}, {2})", Out<float> saveAs, float a, float b) { saveAs = a > b ? a : b; };
ACTION(MinFloat, "{0} = Min({1}, {2})", Out<float> saveAs, float a, float b) { saveAs = a < b ? a : b; };

// Of the range that a value lies in: its number, how far in the value is, or how far from the next range.
enum class RangeOperation { RangeIndex, RangeValue, InverseRangeValue };
ENUM_NAMES(RangeOperation, RangeIndex, RangeValue, InverseRangeValue)

ACTION(GetRangeInt, "{0} = GetRange({1}, {2}, {3})", Out<int> saveAs, int valueA, List<int> range,
       RangeOperation rangeOperation = RangeOperation::RangeValue) {
    // Without a list, every value from 0 up lies in range 0, and its distance from the start is
    // the value itself.
    if (range.IsNone()) range = {0, std::numeric_limits<int>::max()};
    const int last = static_cast<int>(range.size()) - 1;
    // Searches from the end for the first boundary that isn't above the value, so the list has to
    // ascend. With 0, 10, 25 and a value of 12, the index is 1, the value in the range 2, and the
    // distance to the next 13.
    int index = last;
    while (index >= 0 && range[index] > valueA) --index;
    // A value below the first boundary, or an empty list, leaves saveAs as it was.
    if (index < 0) return;
    if (rangeOperation == RangeOperation::RangeIndex) saveAs = index;
    else if (rangeOperation == RangeOperation::RangeValue) saveAs = valueA - range[index];
    else saveAs = index == last ? 0 : range[index + 1] - valueA;
};

// Packed cells, or for each major coordinate a list of the minor ones.
enum class SpotListType { SingleList, MultiList };
ENUM_NAMES(SpotListType, SingleList, MultiList)

ACTION(PackSpotList, "({0}) {1}  = Pack( ({2} {3} ).Sort({4})", MajorOrder majorOrderTo, Out<List<int>> saveAs,
       MajorOrder majorOrderFrom, std::string target, MajorSortOrder sortMode, SpotListType targetType, int totalColumn,
       int totalRow) {
    using namespace BlackboardUtils;
    std::vector<Cell> cells;
    if (targetType == SpotListType::SingleList) {
        for (const int packed : FindValue<List<int>>(self.board, target))
            cells.push_back(Cell::UnPack(totalColumn, totalRow, packed, majorOrderFrom));
    } else {
        const auto lists = FindValue<BlackboardList>(self.board, target);
        // The place of a list is the major coordinate. Lists of (1) and (0, 2) give the major and
        // minor pairs 0 1, 1 0 and 1 2.
        for (int major = 0; major < std::ssize(lists); ++major)
            for (const int minor : lists[major]->GetValue<List<int>>(LIST_WRAPPER_KEY))
                cells.push_back(Cell::UnPack(major, minor, majorOrderFrom));
    }
    // A mode without a comparer keeps the order in which the cells were read. The sort isn't
    // stable, so cells that the comparer holds equal come in no set order.
    if (const CellComparer* const order = MajorSortOrderCellComparer::Get(sortMode)) std::ranges::sort(cells, *order);
    List<int> packed = List<int>::Empty();
    // Reading by one major order and packing by the other is what converts the numbers; both use
    // the same totals.
    for (const Cell cell : cells) packed.push_back(Cell::Pack(totalColumn, totalRow, cell, majorOrderTo));
    saveAs = packed;
};

}
