#pragma once

#include "engine/describe/Describe.h"

namespace Engine {

// How a node or task stands. Optional is a result that the parent passes over.
enum class Status { Failure, Success, Running, Resting, Error, Optional };
ENUM_NAMES(Status, Failure, Success, Running, Resting, Error, Optional)

}
