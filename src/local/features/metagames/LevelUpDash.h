#pragma once

#include "local/Feature.h"

namespace Korvane::Local {

// What a purchase during the dash multiplies experience by, in percent; 100 once that is over.
int64_t GetDashBoost(Call& call);

}
