#pragma once

#include "core/pools/ObjectPool.h"
#include "slot/engine/wheels/AnimationLinearWheel.h"
#include "slot/engine/wheels/ExpandableHorizontalWheelSegment.h"

namespace RedoDoror {

enum class ExpandableWheelFeatureType { IncreaseValue, ExpandJackpot };
ENUM_NAMES(ExpandableWheelFeatureType, IncreaseValue, ExpandJackpot)

struct ExpandableWheelData {
    List<int> SegmentValuesList;
    List<int> JackpotIndexesList;   // which of the segments are jackpots
    int StopSegmentIndex = 0;       // in the order of the values
    int JackpotOffsetPosition = 0;  // the unit of that segment to stop on
};

// A horizontal wheel that is made from a list of values. It scrolls evenly until it is told to stop, then glides until
// the chosen unit begins at 0. Meanwhile features can raise its values and widen its jackpots.
class ExpandableAnimationLinearWheel : public AnimationLinearWheel {
    OBJECT(ExpandableAnimationLinearWheel)

    static constexpr float SegmentYPosition = -169.1f;
    static constexpr int MaxJackpotSize = 7;  // steps by which jackpots widen
    static constexpr int SegmentValueIncreaseFactor = 2;

    Ref<Rectangle> panelTransform;  // above the segments
    Ref<ObjectPool> segmentPool;
    float firstPosition = 0;  // where they begin; below 0 some show before the pointer
    float wheelSpeed = 1500;  // how far it scrolls in its animation time
    Curve regularSpeedCurve = Curve::Constant(1);
    float stopAnimationTime = 5;  // that the way to the stop would take at full speed, in seconds
    Curve stopCurve;              // how the speed changes over that way; 0 at its end

    void OnUpdate() override;

    void Initialize(const ExpandableWheelData& data);
    void StartSpin();
    void StopSpin();
    // Only StopSpin ends its scrolling, and nothing its way to the stop.
    void StopWheel() override;
    // Of the next spin.
    void SetWheelPath(float distance, const Curve& speed);
    void ActivateFeature(ExpandableWheelFeatureType type);
    void IncreaseSectorValues();
    // By a unit; or all are one unit wide again.
    void ExpandJackpotWidth(bool reset);

    using AnimationLinearWheel::GetSegmentGameObject;
    // The first one there; none where there is none.
    SceneObject* GetSegmentGameObject(float position) const;

protected:
    void MoveWheelSegments(float displacement) override;

private:
    using Segment = ExpandableHorizontalWheelSegment;
    enum class Motion { None, Loop, Glide };

    Segment& MakeSegment();
    // Puts each segment after the one before it, however wide that has become.
    void Arrange(float displacement);
    void Loop();
    void Glide();

    Motion motion = Motion::None;
    std::vector<Ref<Segment>> segments;  // in the order of the values
    std::vector<Ref<Segment>> jackpots;
    int stopSegmentIndex = 0, jackpotOffsetPosition = 0;
    int currentJackpotSize = 0;  // steps so far
    float distanceTraveled = 0;  // since it was told to stop
};

}
