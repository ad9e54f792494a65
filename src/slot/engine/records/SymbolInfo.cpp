/*
 * Copies symbols singly, by list and by list of lists, keeping none lists and null entries as they
 * are.
 */
#include "slot/engine/records/SymbolInfo.h"

namespace RedoDoror {

Shared<SymbolInfo> SymbolInfo::Clone() const {
    Shared<SymbolInfo> clone(*this);
    // The plain copy above still points to the same link and sub-symbol. With a link of its own,
    // the clone no longer follows when the shared stack is resized.
    if (link) clone->link = Shared(SymbolLink(*link));
    if (subSymbol) clone->subSymbol = Shared(SubSymbolInfo(*subSymbol));
    clone->customData = customData.Copy();
    return clone;
}

SymbolList CloneList1(const SymbolList& list) {
    // None stays none and does not become an empty list, so callers can still tell the two apart.
    if (list.IsNone()) return {};
    std::vector<Shared<SymbolInfo>> clones;
    clones.reserve(list.size());
    for (const auto& symbol : list) clones.push_back(symbol ? symbol->Clone() : symbol);
    return SymbolList(std::move(clones));
}

List<SymbolList> CloneList2(const List<SymbolList>& lists) {
    if (lists.IsNone()) return {};
    auto clones = List<SymbolList>::Empty();
    for (const SymbolList& list : lists) clones.push_back(CloneList1(list));
    return clones;
}

DESCRIBE_RECORD(SymbolLink, FIELDS(columnCount, columnOffset, rowCount, rowOffset))
DESCRIBE_RECORD(SubSymbolInfo, FIELDS(symbol))
DESCRIBE_RECORD(SymbolInfo, FIELDS(symbol, multiplier, mask, link, customData, subSymbol))
REGISTER_TYPE(Shared<SymbolInfo>)
REGISTER_TYPE(SymbolAttribute)

}
