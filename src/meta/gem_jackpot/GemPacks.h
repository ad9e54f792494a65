#pragma once

#include "core/Namespaces.h"
#include "engine/object/SceneObject.h"
#include "engine/time/Routine.h"

namespace Korvane::GemPacks {

// Offers who lacks the gems for a spin a pack of them, in the size of his usual purchases. Without a fitting one it
// only says that gems are missing.
Routine Offer(Ref<SceneObject> caller);

}
