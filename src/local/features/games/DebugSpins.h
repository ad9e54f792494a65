#pragma once

#include "local/Feature.h"

namespace Korvane::Local {

// What a tester has chosen and not played. Who plays without the developers' option gets none of it.
void ForgetDebugSpins(Call& call);

}
