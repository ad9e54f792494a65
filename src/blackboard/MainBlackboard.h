#pragma once

#include "core/singleton/WeakComponentSingleton.h"
#include "graph/BlackboardHolder.h"

namespace RedoDoror {

// Holds the state of the player's session, which paths that begin with "/" address.
class MainBlackboard : public WeakComponentSingleton<MainBlackboard> {
    OBJECT(MainBlackboard)

    Ref<BlackboardHolder> blackboard;

    // None when no scene with it is open.
    static Blackboard* Get();
};

}
