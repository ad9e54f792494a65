#pragma once

#include "core/Namespaces.h"
#include "engine/object/SceneObject.h"
#include "engine/time/Routine.h"

namespace Korvane {

// Takes the player through the steps by which he proves his address and asks for the removal of his account. He may
// leave at each of them.
Routine DeleteAccount(Ref<SceneObject> caller);

}
