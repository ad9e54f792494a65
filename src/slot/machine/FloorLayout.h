#pragma once

#include "slot/engine/reels/layout/ReelLayoutGroup.h"

namespace ZaruDovido::Slot {

// Reels of different heights, which stand on the floor of their window. What one shows follows its rows in a glide.
class FloorLayout : public ReelLayoutGroup {
    OBJECT(FloorLayout)

    float rowsPerSecond = 5;

    void SetLayout() override;
    void OnLateUpdate() override;
    // Has a reel show so many rows, however many it has, until it is let go.
    void Hold(int column, int rows);
    void Release(int column);

private:
    struct Shown {
        float rows = 0;
        bool isHeld = false;
    };
    Shown& ShownOf(const BaseReel& reel);
    void Fit(BaseReel& reel, float rows) const;

    std::vector<Shown> shown;  // by column
};

}
