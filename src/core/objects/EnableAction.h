#pragma once

#include "core/Namespaces.h"
#include "engine/describe/Describe.h"

namespace RedoDoror {

// Whether a component does its work by itself when it is enabled.
enum class EnableAction { EnableBehaviour, DoNothing };
ENUM_NAMES(EnableAction, EnableBehaviour, DoNothing)

}
