/*
 * Fills the table with stacks of links, each link knowing the height of its stack and its own
 * distance from the pivot.
 */
#include "slot/engine/records/SymbolRefLinkTable.h"

namespace RedoDoror {

void SymbolRefLinkTable::Initialize(int linkTableCount) {
    linkTable.clear();
    for (int i = 0; i < linkTableCount; ++i) CreateSymbolRefLink(1);
}

void SymbolRefLinkTable::InsertSymbolRefLink(int linkIndex, int rowCount) {
    Stack stack = Stack::Empty();
    // A stack of 3 gets the row offsets 0, 1 and 2.
    for (int i = 0; i < rowCount; ++i) stack.push_back(Shared(SymbolLink{.rowCount = rowCount, .rowOffset = i}));
    // An index equal to the size is allowed and appends, which CreateSymbolRefLink relies on.
    if (linkIndex < 0 || linkIndex > static_cast<int>(linkTable.size())) throw std::out_of_range("no such link");
    linkTable->insert(linkTable.begin() + linkIndex, stack);
}

DESCRIBE_RECORD(SymbolRefLinkTable, FIELDS(linkTable))

}
