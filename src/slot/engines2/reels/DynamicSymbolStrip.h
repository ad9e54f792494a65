#pragma once

#include "slot/engines2/output/SymbolStrip.h"
#include "slot/engines2/reels/SymbolInstance.h"

namespace RedoDoror::Zerad {

// The two ends of what a reel shows: its top, and its bottom.
enum class ReelEnd { Front, Back };

// The piece of a strip that is on a reel now, from its top row down. It grows and shrinks at both ends, and follows the
// strip unless a patch leads it elsewhere.
class DynamicSymbolStrip {
public:
    struct Row {
        OverridenSymbolEntity entry;
        Ref<SymbolInstance> instance;  // the same in all cells of a large symbol
    };

    // With the one entry at that index.
    DynamicSymbolStrip(SymbolStrip& source, int index) : source(&source), rows{{source.GetSymbol(index)}} {}

    int Count() const { return static_cast<int>(rows.size()); }
    Row& operator[](int row) { return rows[row]; }
    const Row& operator[](int row) const { return rows[row]; }
    Row& At(ReelEnd end) { return end == ReelEnd::Front ? rows.front() : rows.back(); }

    // A further row of a tall symbol comes with that one's instance, any other row without one.
    void Push(ReelEnd end);
    Row Pop(ReelEnd end);

    // After that many more rows at that end, the strip goes on from the index. It holds until it is cleared, so the
    // reel may swing back and forth over the seam.
    void SetPatch(ReelEnd end, int rowsBefore, int index) { patch = {end, -rowsBefore, index}; }
    void ClearPatch() { patch.reset(); }

private:
    struct Patch {
        ReelEnd end;
        int distance;  // rows beyond the seam; below 0 before it
        int index;
    };

    Row Next(ReelEnd end);

    Ref<SymbolStrip> source;
    std::vector<Row> rows;
    std::optional<Patch> patch;
};

}
