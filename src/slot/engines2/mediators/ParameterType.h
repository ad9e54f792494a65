/*
 * Lists the kinds of animator parameter under fixed numbers that aren't consecutive.
 */
#pragma once

#include "core/Namespaces.h"
#include "engine/describe/Describe.h"

namespace RedoDoror {

enum class AnimatorParameterType { Float = 1, Int = 3, Bool = 4, Trigger = 9 };
ENUM_NAMES(AnimatorParameterType, Float, Int, Bool, Trigger)

}
