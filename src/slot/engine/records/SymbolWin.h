#pragma once

#include <optional>

#include "slot/engine/records/Cell.h"

namespace RedoDoror {

// One win of a spin.
struct SymbolWin {
    RECORD(SymbolWin)

    int64_t earnCredit = 0;
    int64_t multiplier = 1;
    std::optional<int> lineIndex = 0;  // of a pay line, from 1; other wins have none, or one below 1
    int symbolIndex = 0;               // of a mixed win, the place of what it pays
    List<Cell> cells = List<Cell>::Empty();
    int hitCount = 0;
    std::optional<int> wayCount = 1;
    int direction = 0;  // 1 from left to right, -1 from right to left

    bool IsOnLine() const { return lineIndex.value_or(0) > 0; }
    // Negative for the one to show first: more credits, then the lower line, then from left to right.
    int CompareTo(const SymbolWin& other) const;
};

}
