#pragma once

#include "core/Namespaces.h"
#include "engine/time/Routine.h"
#include "graph/Blackboard.h"

namespace Korvane::IAMUtils {

// Ends when each has come or failed, and tells whether all have come.
Task<bool> FetchImagesOf(Ref<Blackboard> message);
// One that hasn't come with the lobby, and its images. False when it can't be shown.
Task<bool> FetchMessage(int iamId);

}
