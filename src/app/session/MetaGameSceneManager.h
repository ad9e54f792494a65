#pragma once

#include "state/metagames/MetaGames.h"

// Which meta-games are open, so that a crash report can tell where the player was.
namespace Korvane::MetaGameSceneManager {

void OnEnterScene(MetaGameType type);
void OnLoadingScene(MetaGameType type, bool isLoading, int progress, int progressMax);
void OnLeaveScene(MetaGameType type);

}
