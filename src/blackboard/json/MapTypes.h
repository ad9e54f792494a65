#pragma once

#include "engine/describe/Type.h"

namespace RedoDoror {

// The dictionary that a map of a schema becomes; its key is of a plain kind. For an unusual pair of kinds that is a
// fault, and the values stand in it as any.
const Engine::Type& GetMapType(const Engine::Type& key, const Engine::Type& value);

}
