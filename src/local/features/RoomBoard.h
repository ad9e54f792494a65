#pragma once

#include "local/Feature.h"

namespace Korvane::Local {

// One of those who sit in the player's room plays on, where that has a board that all fill together.
void PlayOnInRoom(Call& call, const std::string& userId);

}
