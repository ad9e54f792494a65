#pragma once

#include "slot/engine/reels/movement/ActionReelMovement.h"

namespace RedoDoror {

// Scrolls down only. The result comes in by itself once the reel has a next index.
class DefaultReelMovement : public ActionReelMovement {
    OBJECT(DefaultReelMovement)

    bool locked = false;    // to its next index
    bool freeMove = false;  // also while it stands, without new symbols

    // Measures the way that is left to the result.
    void UpdateStopDisplacement();
    void UpdateManualDisplacement(int count);

protected:
    void Move(float seconds) override;
    void UpdateEnds() override;
    bool IsResting() const override { return IsStopped() && !freeMove; }

private:
    int srcPatchCount = 0;  // symbols that still come as the strip has them
    int dstPatchCount = 0;  // rows by which the lowest symbol of the result is longer than the reel
};

}
