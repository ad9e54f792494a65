#include <fmt/format.h>

#include <set>

#include "blackboard/BlackboardTree.h"
#include "slot/tasks/expectations/ExpectationTask.h"

// Expectations of symbols that count only where they stand together.
namespace Korvane::Tasks::Actions::Contents {

namespace {

class ExpectationOfPlaces : public ExpectationTask {
    OBJECT(ExpectationOfPlaces)

    Parameter<int> column, row;
    Parameter<List<int>> visibleCounts;  // not needed by all
    Parameter<SymbolAttribute> symbolMask;
    Parameter<bool> ignoreExpectation;
    bool checkAll = false;  // else masks tells which columns take part
    List<bool> masks;

protected:
    bool TakesPart(int reel) const { return checkAll || masks.at(reel); }
    bool IsTarget(const SymbolInfo& symbol) const { return SymbolMask::HasAttribute(symbol, symbolMask); }
};
DESCRIBE(ExpectationOfPlaces, ExpectationTask,
         FIELDS(column, row, visibleCounts, symbolMask, ignoreExpectation, checkAll, masks))

// Follows the symbols along pay lines. Where lines cross, a cell is marked once.
class ExpectationOfLines : public ExpectationOfPlaces {
    OBJECT(ExpectationOfLines)

    Parameter<int> symbolCount, minimumSymbolCount;

protected:
    // By line: a blackboard whose "value" holds the row at which it crosses each reel.
    virtual BlackboardList GetLines() const = 0;
    virtual int MostOf(int /*reel*/) const { return 1; }
    virtual void Follow(const List<int>& line) = 0;

    void Update(Expectation&) override {
        hidden.assign(column + 1, 0);
        for (int reel = column - 1; reel >= 0; --reel)
            hidden[reel] = hidden[reel + 1] + (TakesPart(reel) ? MostOf(reel) : 0);
        marked.clear();
        for (const auto& line : GetLines()) Follow(line->GetValue<List<int>>(BlackboardUtils::LIST_WRAPPER_KEY));
    }

    // Whether the line can still have enough symbols when so many stand before that reel. If so, the reel may be
    // awaited.
    bool CanComplete(int reel, int found) const {
        if (hidden[reel] + found < symbolCount) return false;
        if (reel > 0 && !ignoreExpectation && found >= minimumSymbolCount)
            slot->expectation.expectations.at(reel) = true;
        return true;
    }
    void Mark(Cell cell) {
        if (marked.insert(cell.GetHashCode()).second)
            slot->expectation.expectationSpots.at(cell.column).push_back(cell);
    }

private:
    std::vector<int> hidden;  // the most symbols that each reel and those after it can add
    std::set<int> marked;
};
DESCRIBE(ExpectationOfLines, ExpectationOfPlaces, FIELDS(symbolCount, minimumSymbolCount))

// Anywhere on a line.
class UpdateExpectationSpotLine : public ExpectationOfLines {
    OBJECT(UpdateExpectationSpotLine)

    Parameter<BlackboardList> payLine;
    bool multipleSpot = false;  // a reel can add as many as it shows
    bool bidirectional = false;
    bool continuous = false;  // a reel without a symbol ends the line
    bool ignoreStopEffect = false;

    std::string info() const override {
        return fmt::format("UpdateExpectationSpotLine({0}, {1})", symbolMask.Text(), symbolCount.Text());
    }

protected:
    BlackboardList GetLines() const override { return payLine; }
    int MostOf(int reel) const override { return multipleSpot ? visibleCounts.Get().at(reel) : 1; }

    void Follow(const List<int>& line) override {
        int found = 0;
        for (int reel = 0, reels = column; reel < reels; ++reel) {
            if (!TakesPart(reel)) continue;
            if (!CanComplete(reel, found)) return;
            const int at = line.at(bidirectional ? reels - 1 - reel : reel);
            if (IsTarget(SymbolAt(reel, at))) {
                ++found;
                if (!ignoreStopEffect) Mark({reel, at});
            } else if (continuous) {
                return;
            }
        }
    }
};
DESCRIBE(UpdateExpectationSpotLine, ExpectationOfLines,
         FIELDS(payLine, multipleSpot, bidirectional, continuous, ignoreStopEffect))

// On neighbouring reels. Here an overlay counts as the symbol that it shows.
class UpdateExpectationSpotAdjacentLine : public ExpectationOfLines {
    OBJECT(UpdateExpectationSpotAdjacentLine)

    Parameter<BlackboardList> payLines;
    Parameter<bool> ignoreExpectationSpot;

    std::string info() const override {
        return fmt::format("UpdateExpectationSpotAdjacentLine({0}, {1})", symbolMask.Text(), symbolCount.Text());
    }

protected:
    BlackboardList GetLines() const override { return payLines; }

    void Follow(const List<int>& line) override {
        int found = 0;
        for (int reel = 0; reel < column; ++reel) {
            const bool canComplete = TakesPart(reel) && CanComplete(reel, found);
            const int at = line.at(reel);
            if (TakesPart(reel) && IsTarget(*slot->deck->GetSymbol(reel, at))) {
                ++found;
                if (canComplete && !ignoreExpectationSpot) Mark({reel, at});
            } else {
                found = 0;
            }
        }
    }
};
DESCRIBE(UpdateExpectationSpotAdjacentLine, ExpectationOfLines, FIELDS(payLines, ignoreExpectationSpot))

// One above the other on a reel.
class UpdateExpectationStack : public ExpectationOfPlaces {
    OBJECT(UpdateExpectationStack)

    bool allowCombination = false;  // different symbols make a stack too
    int stackingCount = 0;
    bool needAllSpots = true;      // else the lowest one lands with an effect
    bool continuous = false;       // a reel without a stack ends it
    Parameter<List<Cell>> saveAs;  // the lowest cell of each stack

    std::string info() const override {
        return fmt::format("UpdateExpectationStack({0}, {1})", symbolMask.Text(), stackingCount);
    }

protected:
    void Update(Expectation& expectation) override {
        List<Cell> lowest = List<Cell>::Empty();
        for (int reel = 0; reel < column; ++reel) {
            if (!TakesPart(reel)) continue;
            if (reel > 0 && !ignoreExpectation) expectation.expectations.at(reel) = true;
            const size_t before = lowest.size();
            for (int begin = 0, end = 0; begin < row; begin = end + 1) {
                end = FindEnd(reel, begin);
                if (end == begin || end - begin < stackingCount) continue;
                for (int at = needAllSpots ? begin : end - 1; at < end; ++at)
                    expectation.expectationSpots.at(reel).push_back({reel, at});
                lowest.push_back({reel, end - 1});
            }
            if (continuous && lowest.size() == before) break;
        }
        saveAs = lowest;
    }

private:
    // The first row that doesn't go on with the stack that begins there. It begins none itself.
    int FindEnd(int reel, int begin) const {
        const int first = SymbolAt(reel, begin).symbol;
        int end = begin;
        for (; end < row; ++end) {
            const SymbolInfo& symbol = SymbolAt(reel, end);
            if (!IsTarget(symbol) || (!allowCombination && symbol.symbol != first)) break;
        }
        return end;
    }
};
DESCRIBE(UpdateExpectationStack, ExpectationOfPlaces,
         FIELDS(allowCombination, stackingCount, needAllSpots, continuous, saveAs))

// On all rows of a reel.
class UpdateExpectationFullStackReel : public ExpectationTask {
    OBJECT(UpdateExpectationFullStackReel)

    Parameter<int> column, row;
    Parameter<int> minFullStackedReelCount;
    SymbolAttribute symbolMask{};
    bool checkSpecificReels = false;  // those of masks
    List<bool> masks;
    bool continuous = false;         // a reel that isn't full ends it
    bool ignoreExpectation = false;  // kept in content, not needed

    std::string info() const override {
        return fmt::format("UpdateExpectationFullStackReel({0})", TypeOf<SymbolAttribute>().Text(&symbolMask));
    }

protected:
    void Update(Expectation& expectation) override {
        int missing = minFullStackedReelCount;
        for (int reel = 0; reel < column; ++reel) {
            if (checkSpecificReels && !masks.at(reel)) continue;
            if (column - reel < missing) return;
            if (missing <= 1) expectation.expectations.at(reel) = true;
            if (IsFull(reel)) {
                for (int at = 0; at < row; ++at) expectation.expectationSpots.at(reel).push_back({reel, at});
                --missing;
            } else if (continuous) {
                return;
            }
        }
    }

private:
    bool IsFull(int reel) const {
        for (int at = 0; at < row; ++at)
            if (!SymbolMask::HasAttribute(SymbolAt(reel, at), symbolMask)) return false;
        return true;
    }
};
DESCRIBE(UpdateExpectationFullStackReel, ExpectationTask,
         FIELDS(column, row, minFullStackedReelCount, symbolMask, checkSpecificReels, masks, continuous,
                ignoreExpectation))

}

}
