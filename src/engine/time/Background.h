#pragma once

#include <functional>

#include "engine/time/Routine.h"

namespace Engine {

// Does a job beside the frames: reading, digests, decoding. The job touches no engine object, and runs to its end even
// when nobody waits any more. Jobs start in their order, a few at a time.
void RunInBackground(std::function<void()> job);
// The same for a routine that waits for it. What the job throws reaches the routine.
Routine InBackground(std::function<void()> job);

}
