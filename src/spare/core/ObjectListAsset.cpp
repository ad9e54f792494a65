/*
 * Describes the asset to content, with its list as the only field.
 */
#include "spare/core/ObjectListAsset.h"

namespace RedoDoror {

DESCRIBE(ObjectListAsset, Asset, FIELDS(value))

}
