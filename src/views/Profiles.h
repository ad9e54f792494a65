#pragma once

#include "app/popup/MetaPopupUtils.h"

namespace Korvane {

// Opens a player's profile, the player's own too. `from` tells the analytics where that was: "chat", "metaGame".
// The caller hears "OnRefreshProfile" after a block, and "OnCalleeCallback" when it is closed.
SceneObject* OpenProfile(const std::string& userId, SceneObject* caller = nullptr, const std::string& from = {});

}
