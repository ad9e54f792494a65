#pragma once

#include "slot/engine/records/SymbolInfo.h"

namespace RedoDoror {

// Links that the symbols of the strips share. An entry is one stack, from its pivot upwards: rewriting its links
// resizes the stack wherever it stands.
struct SymbolRefLinkTable {
    RECORD(SymbolRefLinkTable)

    using Stack = List<Shared<SymbolLink>>;

    List<Stack> linkTable = List<Stack>::Empty();

    // As many stacks of one row each.
    void Initialize(int linkTableCount);
    void CreateSymbolRefLink(int rowCount) { InsertSymbolRefLink(static_cast<int>(linkTable.size()), rowCount); }
    void InsertSymbolRefLink(int linkIndex, int rowCount);

    int GetSymbolRefLinkCount(int linkIndex) const { return static_cast<int>(linkTable.at(linkIndex).size()); }
    const Shared<SymbolLink>& GetSymbolRefLink(int linkIndex, int rowOffset) const {
        return linkTable.at(linkIndex).at(rowOffset);
    }
};

}
