/*
 * Hands out colors by an index that goes round the table.
 */
#include "core/objects/ColorTableObject.h"

namespace RedoDoror {

Color ColorTableObject::GetColor(int index) const {
    // With 3 colors, 4 gives the second. An empty table skips the division by zero and lets at()
    // throw.
    return colors.at(colors.empty() ? 0 : index % static_cast<int>(colors.size()));
}

DESCRIBE(ColorTableObject, Asset, FIELDS(colors))

}
