#pragma once

#include "slot/engine/reels/movement/ActionReelMovement.h"

namespace RedoDoror {

// Scrolls down or up.
class VerticalReelMovement : public ActionReelMovement {
    OBJECT(VerticalReelMovement)

    // The place of the strip that the reel's first symbol shows once it stands.
    int GetTargetIndex() const;

    // Lets the result come in from above, or from below, and measures the way that is left to it.
    void UpdateFrontStopDisplacement();
    void UpdateBackStopDisplacement();
    // The way in rows and units, in addition to what is left, or instead.
    void UpdateDisplacement(int symbolCount, float offset);
    void ForceUpdateDisplacement(int symbolCount, float offset);

protected:
    void Move(float seconds) override;
    void UpdateEnds() override;
};

}
