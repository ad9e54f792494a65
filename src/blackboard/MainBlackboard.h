#pragma once

#include "core/Namespaces.h"
#include "graph/runtime/BlackboardHolder.h"

namespace RedoDoror {

// Holds the state of the player's session, which paths that begin with "/" address.
class MainBlackboard : public Component {
    OBJECT(MainBlackboard)

    Ref<BlackboardHolder> blackboard;

    // None when no scene with it is open.
    static Blackboard* Get();
};

}
