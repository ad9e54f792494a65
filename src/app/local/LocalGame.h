#pragma once

#include "core/host/IMetaSystem.h"
#include "engine/content/RawFile.h"
#include "engine/object/Component.h"
#include "engine/time/Routine.h"

namespace RedoDoror {

// The app around a slot machine that is played without a server: it keeps the player's credit for as long as the scene
// is open, and chance decides where the reels stop.
//
// Its answers are those of the content protocol. Scatters on the reels give free spins, which are all decided together.
class LocalGame : public Component {
    OBJECT(LocalGame)

    int64_t credit = 0;        // what the player begins with
    Ref<RawFile> schemas;      // of the answers
    Ref<RawFile> description;  // the answer to who enters the game
    // The next places on the strips, before chance decides. With an empty one the spin fails.
    std::vector<List<int>> results;

    void OnCreate() override;

    Routine Spin(int64_t bet, IMetaSystem::Done success, IMetaSystem::Done failure);

private:
    List<int> NextResult();
    Json DecideFreeSpins(const List<int>& stops);
};

}
