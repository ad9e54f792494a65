/*
 * Changes symbols in place, so whatever refers to one sees its new properties, and tells listeners
 * about attribute and multiplier.
 */
#include "slot/engines2/output/SymbolEntity.h"

namespace RedoDoror::Zerad {

void SymbolEntity::SetAttribute(EntityAttribute newAttribute) {
    // The exchange stores the new value and returns the old one, so listeners already see the
    // change and hear nothing when the value stays the same.
    if (!isProtected && std::exchange(attribute, newAttribute) != newAttribute) onAttributeChanged(*this);
}

void SymbolEntity::SetMultiplier(int64_t newMultiplier) {
    if (!isProtected && std::exchange(multiplier, newMultiplier) != newMultiplier) onMultiplierChanged(*this);
}

void SymbolEntity::SetSize(int columns, int rows) {
    if (isProtected) return;
    columnCount = columns;
    rowCount = rows;
}

void SymbolEntity::Copy(const SymbolEntity& entity) {
    SetValue(entity.value);
    SetAttribute(entity.attribute);
    SetMultiplier(entity.multiplier);
    SetSize(entity.columnCount, entity.rowCount);
}

void SymbolRemap::Remap() const {
    // Pairs work on the shared symbols in turn: with 1 to 2 before 2 to 3, symbol 1 becomes the
    // former 2.
    for (const auto& [from, to] : remap) symbolList->value.at(from)->Copy(*symbolList->value.at(to));
}

DESCRIBE(SymbolEntity, VariableInt,
         FIELDS_AS((attribute, overridenAttribute), (multiplier, overridenMultiplier),
                   (columnCount, overridenColumnCount), (rowCount, overridenRowCount)))
DESCRIBE(SymbolEntityList, VariableListOf<Ref<SymbolEntity>>)
DESCRIBE(SymbolRemap, Asset, FIELDS(symbolList, remap))

}
