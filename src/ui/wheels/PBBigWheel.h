#pragma once

#include <optional>

#include "core/Namespaces.h"
#include "engine/object/Component.h"
#include "engine/object/SceneEvent.h"

namespace RedoDoror {

// How a wheel turns after a push. Speeds are in radians a second.
struct WheelPush {
    float spinForce = 10;  // the push
    float spinTime = 0.1f;
    float damping = 0.1f;         // the part of its speed that it loses in a second
    float drag = 0.1f;            // the speed that it loses in a second
    float sleepThreshold = 0.1f;  // the speed below which it is as good as still,
    float sleepTime = 0.1f;       // and how long it is until it rests
};

// A wheel at rest and what becomes of it, step by step.
class PushedWheel {
public:
    explicit PushedWheel(const WheelPush& push) : push(push) {}

    // False once it rests.
    bool Step(float seconds);
    float GetAngle() const { return angle; }  // since the push, in degrees

    // How far a push takes it.
    static float Simulate(const WheelPush& push);

private:
    WheelPush push;
    float velocity = 0, sleepingTime = 0, angle = 0;
};

// A wheel that spins freely, and still lands on its target: it searches for a push that leads there.
class PBBigWheel : public Component, public WheelPush {
    OBJECT(PBBigWheel)

    int target = 0;  // the segment to land on
    Vector3 axis{0, 0, 1};
    int segmentCount = 6;
    float safeFactor = 0.5f;  // the part of a segment, in its middle, that is good to land on
    int maximumSimulationCount = 10000;
    float simulationAccuracy = 0.1f;
    // The least push into each segment from the beginning of the first, and into the first two a turn further. Measured
    // with the first spin where content has none.
    std::vector<float> simulationTable;
    SceneEvent<> onSpin, onStopped;

    void OnEnable() override { SetTurning(!IsAsleep()); }
    void OnFixedStep() override;
    void OnUpdate() override;

    // Nothing without such a segment.
    void Spin();
    // With its own push, wherever that leads.
    void Test() { Start(*this); }
    void Approximate();
    float GetAngle() const;
    bool IsAsleep() const { return !wheel; }

private:
    WheelPush Push(float force) const;
    float FindPush() const;
    void Start(const WheelPush& push);
    void SetTurning(bool turns);
    void Show(float angle);

    std::optional<PushedWheel> wheel;  // while it turns
    Quaternion startRotation;
    float angleBefore = 0;  // the last step
};

}
