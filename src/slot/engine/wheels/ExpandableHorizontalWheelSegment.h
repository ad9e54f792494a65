#pragma once

#include "slot/engine/wheels/LinearWheelSegment.h"

namespace RedoDoror {

// A prize that features can raise and widen. Its view shows the sum of both values on as many units as it covers.
class ExpandableHorizontalWheelSegment : public HorizontalWheelSegment {
    OBJECT(ExpandableHorizontalWheelSegment)

    static constexpr float MinSegmentWidth = 82;  // of a unit

    int segmentValue = 0;
    int additionalSegmentValue = 0;
    int jackpotSizeValue = 1;  // units that it covers

    float size() const override { return MinSegmentWidth * static_cast<float>(jackpotSizeValue); }
    // Where one of its units begins.
    float GetStopPosition(int unit) const { return lowerBoundPosition() + MinSegmentWidth * static_cast<float>(unit); }
    // The pointer doesn't select it.
    bool CheckWheelPointer(float pointerPosition) override { return Contains(pointerPosition); }
};

}
