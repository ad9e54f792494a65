#pragma once

#include "engine/describe/Describe.h"

namespace Engine {

// What a push does to a body: over the time of a step or at once, heavy bodies less or all the same.
enum class ForceMode { Force = 0, Impulse = 1, VelocityChange = 2, Acceleration = 5 };
ENUM_NAMES(ForceMode, Force, Impulse, VelocityChange, Acceleration)

// Whose axes a direction is given in: the world's, or those of the scene object itself.
enum class Space { World = 0, Self = 1 };
ENUM_NAMES(Space, World, Self)

}
