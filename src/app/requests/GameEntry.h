#pragma once

#include "state/games/GameEntry.h"

// The ways into a game from elsewhere than its tile.
namespace Korvane {

bool IsGameOpen(int gameId);
// Tells from which level on it is open, if it isn't yet.
void GoIntoGame(const EnterGame& way);

}
