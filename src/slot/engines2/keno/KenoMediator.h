#pragma once

#include "core/Namespaces.h"
#include "engine/content/Asset.h"
#include "engine/object/Callback.h"

namespace RedoDoror::Keno {

class BallInstance;
class KenoInstance;
class SpotInstance;

enum class KenoState { Ready, Play, Wait };
ENUM_NAMES(KenoState, Ready, Play, Wait)

// How the views, tasks and commands of one keno game find it, and hear of it. Without a game it answers 0 and Ready.
class KenoMediator : public Asset {
    OBJECT(KenoMediator)

    Ref<KenoInstance> kenoInstance;

    Callbacks<KenoInstance&> onReady, onPlay, onStop, onWait;
    Callbacks<SpotInstance&> onPick, onUnpick, onPickFail, onCatch, onRelease;
    Callbacks<BallInstance&> onDrawn, onDrawing, onCatchBall, onReleaseBall;

    KenoState kenoState() const;
    int minPickCount() const;
    int maxPickCount() const;
    int pickCount() const;
    int hitCount() const;
    // Those of the ticket's grid, by their index.
    std::span<const Ref<SpotInstance>> GetSpots() const;
    // Null outside of it.
    SpotInstance* GetSpot(int index) const;
};

}
