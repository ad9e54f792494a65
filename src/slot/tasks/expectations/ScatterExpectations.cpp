#include <fmt/format.h>

#include "graph/runtime/tasks/ActionTask.h"
#include "slot/engine/records/ContentCustomData.h"

namespace Korvane::Tasks::Actions::Contents {

namespace {

// Marks, before the reels stop, those that are awaited with suspense and the cells that land with an effect. Several
// tasks may add to the expectation of a spin.
class ExpectationTask : public ActionTask {
    OBJECT(ExpectationTask)

    Parameter<int> slotIndex;

protected:
    virtual void Update(Expectation& expectation) = 0;

    void OnExecute() override {
        slot = ContentCustomData::GetSlotData(slotIndex);
        if (!slot) throw std::runtime_error(fmt::format("there is no slot {}", slotIndex.Get()));
        Update(slot->expectation);
        EndAction();
    }
    const SymbolInfo& SymbolAt(int column, int row) const { return *slot->deck->GetDeckSymbol(column, row); }

    Ref<SlotData> slot;
};
DESCRIBE(ExpectationTask, ActionTask, FIELDS(slotIndex))

class InitExpectation : public ExpectationTask {
    OBJECT(InitExpectation)

    Parameter<int> column;

protected:
    void Update(Expectation& expectation) override {
        expectation = {List(std::vector<bool>(column)), List(std::vector<List<Cell>>(column))};
        for (List<Cell>& spots : expectation.expectationSpots) spots = List<Cell>::Empty();
    }
};
DESCRIBE(InitExpectation, ExpectationTask, FIELDS(column))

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
        for (int reel = begin; reel <= end; ++reel)
            expectation.expectations.at(reel) = isExpectation || (!values.IsNone() && values.at(reel));
    }
};
DESCRIBE(SetExpectationValueAtList, ExpectationTask, FIELDS(begin, end, isExpectation, masks))

// Follows symbols that count anywhere, such as scatters, from the first column on. A column is awaited when enough have
// come and those still hidden can complete the number; once they no longer can, nothing more is marked.
class ExpectationOfSymbols : public ExpectationTask {
    OBJECT(ExpectationOfSymbols)

    Parameter<int> column, row;
    Parameter<List<int>> visibleCounts;
    int symbolCount = 0, minimumSymbolCount = 0;
    bool multipleSpot = true;  // several in one column count
    bool checkAll = false;     // else masks tells which columns take part
    bool continuous = false;   // the first column without one ends it
    bool ignoreExpectation = false;
    List<bool> masks;

protected:
    virtual bool IsTarget(const SymbolInfo& symbol) const = 0;
    virtual bool CountsEach() const { return multipleSpot; }

    void Update(Expectation& expectation) override {
        const int columns = column, rows = row;
        const List<int> visible = visibleCounts;
        int hidden = 0;
        for (int c = 0; c < columns; ++c)
            if (TakesPart(c)) hidden += multipleSpot ? visible.at(c) : 1;
        int found = 0;
        for (int c = 0; c < columns; ++c) {
            if (!TakesPart(c)) continue;
            if (hidden + found < symbolCount) return;
            if (c > 0 && !ignoreExpectation && found >= minimumSymbolCount) expectation.expectations.at(c) = true;
            int here = 0;
            for (int r = 0; r < rows; ++r) {
                if (!IsTarget(SymbolAt(c, r))) continue;
                expectation.expectationSpots.at(c).push_back({c, r});
                ++here;
            }
            found += CountsEach() ? here : here > 0;
            if (here == 0 && continuous) return;
            hidden -= multipleSpot ? visible.at(c) : 1;
        }
    }

private:
    bool TakesPart(int c) const { return checkAll || masks.at(c); }
};
DESCRIBE(ExpectationOfSymbols, ExpectationTask,
         FIELDS(column, row, visibleCounts, symbolCount, minimumSymbolCount, multipleSpot, checkAll, continuous,
                ignoreExpectation, masks))

class UpdateExpectationSpot : public ExpectationOfSymbols {
    OBJECT(UpdateExpectationSpot)

    SymbolAttribute symbolMask{};

    std::string info() const override {
        return fmt::format("UpdateExpectationSpot({0}, {1})", TypeOf<SymbolAttribute>().Text(&symbolMask), symbolCount);
    }

protected:
    bool IsTarget(const SymbolInfo& symbol) const override { return SymbolMask::HasAttribute(symbol, symbolMask); }
};
DESCRIBE(UpdateExpectationSpot, ExpectationOfSymbols, FIELDS(symbolMask))

class UpdateExpectationSpotBySubSymbol : public ExpectationOfSymbols {
    OBJECT(UpdateExpectationSpotBySubSymbol)

    int subSymbolIndex = 0;

    std::string info() const override { return fmt::format("UpdateExpectationSpot(SubSymbol, {})", subSymbolIndex); }

protected:
    bool IsTarget(const SymbolInfo& symbol) const override {
        return !SymbolMask::HasReject(symbol) && symbol.subSymbol && symbol.subSymbol->symbol == subSymbolIndex;
    }
    bool CountsEach() const override { return true; }
};
DESCRIBE(UpdateExpectationSpotBySubSymbol, ExpectationOfSymbols, FIELDS(subSymbolIndex))

// Every symbol of a kind lands with an effect, whatever may still come.
class UpdateExpectationAllSpot : public ExpectationTask {
    OBJECT(UpdateExpectationAllSpot)

    Parameter<int> column, row;
    SymbolAttribute symbolMask{};

    std::string info() const override {
        return fmt::format("UpdateExpectationAllSpot({0})", TypeOf<SymbolAttribute>().Text(&symbolMask));
    }

protected:
    void Update(Expectation& expectation) override {
        for (int c = 0; c < column; ++c)
            for (int r = 0; r < row; ++r)
                if (SymbolMask::HasAttribute(SymbolAt(c, r), symbolMask))
                    expectation.expectationSpots.at(c).push_back({c, r});
    }
};
DESCRIBE(UpdateExpectationAllSpot, ExpectationTask, FIELDS(column, row, symbolMask))

// The same for some cells only.
class UpdateExpectationSpecialSpot : public ExpectationTask {
    OBJECT(UpdateExpectationSpecialSpot)

    Parameter<List<Cell>> specialSpots;
    SymbolAttribute symbolMask{};

    std::string info() const override {
        return fmt::format("UpdateExpectationSpecialSpot({0})", TypeOf<SymbolAttribute>().Text(&symbolMask));
    }

protected:
    void Update(Expectation& expectation) override {
        for (const Cell& cell : specialSpots.Get())
            if (SymbolMask::HasAttribute(SymbolAt(cell.column, cell.row), symbolMask))
                expectation.expectationSpots.at(cell.column).push_back(cell);
    }
};
DESCRIBE(UpdateExpectationSpecialSpot, ExpectationTask, FIELDS(specialSpots, symbolMask))

}

}
