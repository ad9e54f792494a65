/*
 * Describes ObjectListAsset as an Asset with the field value.
 */
#include "core/variables/ObjectListAsset.h"

namespace RedoDoror {

DESCRIBE(ObjectListAsset, Asset, FIELDS(value))

}
