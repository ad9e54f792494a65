/*
 * Pairs a text key with a reference to a graph owner.
 */
#pragma once

#include "core/Namespaces.h"
#include "graph/GraphOwner.h"

namespace RedoDoror {

struct StringGraphOwnerPairVariable {
    RECORD(StringGraphOwnerPairVariable)

    std::string key;
    Ref<GraphOwner> value;
};

}
