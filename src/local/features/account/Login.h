#pragma once

#include "local/Feature.h"

namespace Korvane::Local {

// The one path that needs no session: it opens one.
constexpr const char* LOGIN_PATH = "/v1/main/login";

// Makes the player of a new save file.
void Register(Call& call);

}
