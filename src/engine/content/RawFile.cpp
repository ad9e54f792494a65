/*
 * Describes the raw file as an asset without fields or operations.
 */
#include "engine/content/RawFile.h"

namespace Engine {

DESCRIBE(RawFile, Asset)

}
