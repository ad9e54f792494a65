#pragma once

#include "engine/object/Callback.h"
#include "engine/time/Routine.h"

namespace Engine {

// For what a press means when it is held: calls that once it has lasted so long. Whoever is pressed begins it with the
// press and stops it with the release, which comes too once a popup has taken him from the player.
Routine TellWhenHeld(Ref<Component> pressed, float seconds, Callback<void()> onHeld);

}
