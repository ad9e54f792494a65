#pragma once

#include "engine/describe/Shared.h"
#include "slot/engine/records/SymbolAttribute.h"

namespace RedoDoror {

// Places one cell in a symbol that covers several. The pivot is its bottom left cell, and the offsets lead there: one
// row above the pivot the row offset is 1, one column right of it the column offset is -1.
struct SymbolLink {
    RECORD(SymbolLink)

    int columnCount = 1, columnOffset = 0;
    int rowCount = 1, rowOffset = 0;

    bool isPivot() const { return columnOffset == 0 && rowOffset == 0; }
    bool unitSymbol() const { return columnCount + rowCount == 2; }
    void Reset() { *this = {}; }
};

// A second symbol that a symbol carries.
struct SubSymbolInfo {
    RECORD(SubSymbolInfo)
    int symbol = 0;
};

// One symbol of a strip, a deck or a reel. Symbols may share a link, so that a change to it resizes them all.
struct SymbolInfo {
    RECORD(SymbolInfo)

    int symbol = 0;  // its place in the machine's tables
    int multiplier = 1;
    SymbolAttribute mask{};
    Shared<SymbolLink> link{SymbolLink()};
    Dictionary<std::string, Value> customData;
    Shared<SubSymbolInfo> subSymbol;

    bool Equals(const SymbolInfo& other) const { return symbol == other.symbol; }
    // Shares nothing with this one but the values in the custom data.
    Shared<SymbolInfo> Clone() const;
};

using SymbolList = List<Shared<SymbolInfo>>;

SymbolList CloneList1(const SymbolList& list);
List<SymbolList> CloneList2(const List<SymbolList>& lists);

}
