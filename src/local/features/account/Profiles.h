/*
 * Lets other features ask whether the player of a call has blocked a user.
 */
#pragma once

#include "local/Feature.h"

namespace Korvane::Local {

bool HasBlocked(Call& call, const std::string& userId);

}
