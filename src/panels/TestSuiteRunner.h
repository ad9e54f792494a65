#pragma once

#include "engine/time/Routine.h"

namespace Korvane {

// Plays all that the machines can be made to bring, one after the other, without a tester. At the end a list tells what
// has gone wrong. It takes the lobby for its beginning.
Engine::Routine TestMachines(std::vector<std::string> titles);

}
