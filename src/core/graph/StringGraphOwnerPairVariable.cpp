/*
 * Describes key and value as the fields of the record.
 */
#include "core/graph/StringGraphOwnerPairVariable.h"

namespace RedoDoror {

DESCRIBE_RECORD(StringGraphOwnerPairVariable, FIELDS(key, value))

}
