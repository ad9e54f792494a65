#pragma once

#include "engine/object/SceneObject.h"
#include "engine/time/Routine.h"
#include "graph/Blackboard.h"

namespace Korvane {

// Redeems a card of the collecting game, and opens it. The info is the blackboard of the popup before, or of who begins
// a run: it says which "_scratcherId", how many are left, and what was won until now. False where it can't be played.
Task<bool> OpenScratcher(Ref<Blackboard> info, Ref<SceneObject> caller);

}
