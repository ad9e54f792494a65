#pragma once

#include "engine/motion/curve/Curve.h"
#include "slot/engine/wheels/LinearWheelSegment.h"

namespace RedoDoror {

// A bonus wheel that is laid out as a strip. Its segments scroll past a pointer, come in again at the other end, and
// stop with the desired one under the pointer.
class AnimationLinearWheel : public Component {
    OBJECT(AnimationLinearWheel)

    // How its speed changes over the time of a spin. At once at full speed, then evenly slower.
    Curve curve{{0, 0, 0, 25}, {0.04f, 1, 25, -1.041666f}, {1, 0, -1.041666f, 0}};
    float animationTime = 5;  // of a spin, in seconds
    bool upward = true;       // or to the right
    float wheelPointerPosition = 0;
    float minimumSpinCount = 0;                        // whole turns before it stops
    float desiredDistance = 0;                         // of a spin
    std::vector<Ref<LinearWheelSegment>> segmentList;  // in their order along the axis
    SceneEvent<> onSpinLinearWheel, onStoppedLinearWheel;
    SceneEvent<int> onChangedSegment;  // with the one under the pointer

    void OnCreate() override { UpdateWheelRectInfo(); }
    void OnEnable() override { SetCalled(Moment::Update, simulation); }
    void OnUpdate() override;

    bool IsSpinning() const { return simulation; }
    // Where the next spin stops.
    void SetDesiredSegment(int segmentIndex);
    // Spins as far as is desired.
    void Simulation();
    // Halts a spin, or lets it go on.
    void SetSimulationState(bool moves);
    // Ends a spin where it is.
    virtual void StopWheel();
    void ResetWheel(bool resetPosition, bool resetSelection, bool invokeOnResetWheel);
    // Measures the segments anew.
    void UpdateWheelRectInfo();
    // The one under the pointer, the last of several. Segments hear that the pointer has come or gone.
    int GetCurrentSegment();
    // Throws std::out_of_range when there is none.
    SceneObject* GetSegmentGameObject(int segmentIndex) const { return segmentList.at(segmentIndex)->sceneObject; }

protected:
    float direction() const { return upward ? 1.0f : -1.0f; }
    // The time since the last frame. After a long one the wheel is late. It doesn't jump.
    static float GetFrameTime();
    // How far a spin has led by that time.
    float GetDistance(float time) const;
    virtual void MoveWheelSegments(float displacement);
    void UpdateCurrentSegment();

    float totalWheelLength = 0, wheelTopBorder = 0, wheelBottomBorder = 0;
    float simulationTime = 0;
    float spinDistance = 0;  // what was desired when the spin began

private:
    // Whether another one has come under the pointer, wherever it stands in the list.
    bool PassPointer();

    bool simulation = false;
    int lastSegmentIndex = 0;
    Ref<LinearWheelSegment> lastSegment;
};

}
