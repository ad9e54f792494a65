#pragma once

#include "local/rounds/Deal.h"

// Twists by which what has landed in earlier spins bends a later one. docs/content.md lists them.
namespace Korvane::Local::Rounds {

// The frames that are kept for each bet.
void TellFrames(Table table, Json& answer);

}
