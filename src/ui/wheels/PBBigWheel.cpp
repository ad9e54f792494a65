/*
 * Brings a wheel to rest on a chosen segment by picking the push beforehand. PushedWheel does the
 * motion in fixed steps, both in trial runs and in the real spin, so the two must use the same
 * step and settings to end alike. Approximate tabulates pushes by the segments they pass, FindPush
 * narrows two of them to one for the target, and Spin starts with it. Fixed steps then advance the
 * angle while updates draw it.
 */
#include "ui/wheels/PBBigWheel.h"

#include "engine/base/Log.h"
#include "engine/base/Random.h"
#include "engine/object/World.h"
#include "ui/wheels/WheelAngle.h"

namespace RedoDoror {

bool PushedWheel::Step(float seconds) {
    velocity *= 1 - seconds * push.damping;
    if (push.spinTime > 0) {
        push.spinTime -= seconds;
        velocity += seconds * push.spinForce;
    }
    const float speed = std::abs(velocity);
    sleepingTime = speed < push.sleepThreshold ? sleepingTime + seconds : 0;
    // Returns before the angle changes, so the angle of the step before is the final one.
    if (sleepingTime > push.sleepTime) return false;
    // Drag takes away no more than the speed, so it can halt the wheel but not turn it round.
    velocity -= std::copysign(std::min(seconds * push.drag, speed), velocity);
    angle += velocity * seconds / DEGREES;
    return true;
}

float PushedWheel::Simulate(const WheelPush& push) {
    // Settings may keep a wheel turning for ever.
    constexpr int MOST_STEPS = 100'000;
    PushedWheel wheel(push);
    for (int i = 0; i < MOST_STEPS && wheel.Step(World::Current().clock.fixedDelta); ++i) {}
    return wheel.angle;
}

WheelPush PBBigWheel::Push(float force) const {
    WheelPush push = *this;
    push.spinForce = force;
    return push;
}

float PBBigWheel::GetAngle() const { return GetWheelAngle(sceneObject->transform.rotation, axis); }

void PBBigWheel::Approximate() {
    if (damping == 0 || drag == 0 || sleepThreshold == 0)
        return Log::Warning("damping, drag, sleepThreshold could not be zero!!");
    const float width = 360 / static_cast<float>(segmentCount);
    float force = spinForce;
    const auto countPassed = [&] { return static_cast<int>(PushedWheel::Simulate(Push(force)) / width); };
    // The force is raised to the last segment of a turn and then to the first, so it ends as the
    // first one tried that enters a new turn.
    for (const int wanted : {segmentCount - 1, 0})
        for (int i = 0; i < maximumSimulationCount && countPassed() % segmentCount != wanted; ++i)
            force += simulationAccuracy;
    simulationTable.assign(1, force);
    const int first = countPassed(), size = segmentCount + 2;
    for (int i = 0; i < maximumSimulationCount && std::ssize(simulationTable) < size; ++i) {
        force += simulationAccuracy;
        // Entry i holds the first force tried that passes first + i segments. A force that skips a
        // segment fills both entries.
        simulationTable.resize(std::clamp<int>(countPassed() - first + 1, std::ssize(simulationTable), size), force);
    }
    simulationTable.resize(size, force);
}

float PBBigWheel::FindPush() const {
    const float width = 360 / static_cast<float>(segmentCount), angle = GetAngle();
    const int current = std::min(static_cast<int>(angle / width), segmentCount - 1);
    const float offset = angle - width * static_cast<float>(current);
    const int way = (target - current + segmentCount) % segmentCount;
    // Of 8 segments, from 6 to 2 way is 4 and place 3, so the pushes at 3 and 5 enclose the goal.
    // A way of 0 becomes a full turn with place 7.
    const int place = way == 0 ? segmentCount - 1 : way - 1;
    // With 8 segments and safeFactor 0.8 the wheel must end at least 4.5 degrees from either edge.
    const float margin = width * (1 - safeFactor) / 2;

    float least = simulationTable.at(place), most = simulationTable.at(place + 2), push = least;
    // The least push ends in the segment before the target. Whole turns count, or of two segments each would come both
    // before and after the other.
    const float begin = width * (std::floor(PushedWheel::Simulate(Push(least)) / width) + 1);
    for (int i = 0; i < maximumSimulationCount; ++i) {
        push = Random::Range(least, most);
        const float within = PushedWheel::Simulate(Push(push)) + offset - begin;
        if (within > width - margin) most = push;
        else if (within < margin) least = push;
        else break;
    }
    // After maximumSimulationCount misses this is the last push tried.
    return push;
}

void PBBigWheel::Spin() {
    if (target < 0 || target >= segmentCount) return;
    // A table of the right size is used again, so after changes to other settings of the push
    // Approximate has to be run anew.
    if (static_cast<int>(simulationTable.size()) != segmentCount + 2) Approximate();
    Start(Push(FindPush()));
    onSpin();
}

void PBBigWheel::Start(const WheelPush& push) {
    wheel.emplace(push);
    startRotation = sceneObject->transform.rotation;
    angleBefore = 0;
    SetTurning(true);
}

void PBBigWheel::SetTurning(bool turns) {
    SetCalled(Moment::FixedStep, turns);
    SetCalled(Moment::Update, turns);
}

void PBBigWheel::OnFixedStep() {
    angleBefore = wheel->GetAngle();
    if (wheel->Step(World::Current().clock.fixedDelta)) return;
    Show(angleBefore);
    wheel.reset();
    // OnUpdate reads the wheel, which is empty from here on, so its calls must end too.
    SetTurning(false);
    onStopped();
}

// Between the last two steps, to turn smoothly.
void PBBigWheel::OnUpdate() {
    const Clock& clock = World::Current().clock;
    const auto way = static_cast<float>((clock.time - clock.fixedTime) / clock.fixedDelta);
    Show(Lerp(angleBefore, wheel->GetAngle(), Clamp01(way)));
}

void PBBigWheel::Show(float angle) {
    sceneObject->transform.rotation = startRotation * Quaternion::Axis(axis, std::fmod(angle, 360.0f));
}

DESCRIBE(PBBigWheel, Component,
         FIELDS(target, axis, spinForce, spinTime, damping, drag, sleepThreshold, sleepTime, segmentCount, safeFactor,
                maximumSimulationCount, simulationAccuracy, simulationTable, onSpin, onStopped),
         OPERATIONS(Spin, Test, Approximate))

}
