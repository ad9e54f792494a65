/*
 * Describes GraphElement as an Object, with no fields listed.
 */
#include "graph/GraphElement.h"

namespace Engine {

DESCRIBE(GraphElement, Object)

}
