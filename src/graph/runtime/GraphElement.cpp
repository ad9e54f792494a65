/*
 * Describes GraphElement as an Object without fields of its own.
 */
#include "graph/runtime/GraphElement.h"

namespace Engine {

DESCRIBE(GraphElement, Object)

}
