/*
 * Freezes a symbol entry at what it shows now, or lets it follow its master again.
 */
#include "slot/engines2/output/OverridenSymbolEntity.h"

namespace RedoDoror::Zerad {

void OverridenSymbolEntity::MarkOverriden() {
    // An already overriden property keeps its own value here, since the getter runs before the
    // assignment.
    value = {GetValue(), true};
    attribute = {GetAttribute(), true};
    columnCount = {GetColumnCount(), true};
    rowCount = {GetRowCount(), true};
}

void OverridenSymbolEntity::ClearOverriden() {
    // The own values stay stored and still count where there is no master.
    value.isOverriden = attribute.isOverriden = columnCount.isOverriden = rowCount.isOverriden = false;
}

DESCRIBE_RECORD(OverridenSymbolEntity,
                FIELDS(master, columnOffset, rowOffset) +
                    FIELDS_AS((value, overridenValue), (attribute, overridenAttribute),
                              (multiplier, overridenMultiplier), (columnCount, overridenColumnCount),
                              (rowCount, overridenRowCount)))

}
