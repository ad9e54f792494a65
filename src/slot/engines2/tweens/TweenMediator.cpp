/*
 * Runs a tween as a routine that goes from segment to segment: set up, wait for the delay, start,
 * update once a frame until it is complete, then choose the next. The derived class does the work
 * on the values. Listeners may stop or restart the tween from within its events, so each run has a
 * number and goes on only while that is still the latest. A small controller at the end drives a
 * tween from a variable.
 */
#include "slot/engines2/tweens/TweenMediator.h"

#include "slot/engines2/mediators/Mediator.h"

namespace RedoDoror {

void TweenMediator::OnFirstFrame() {
    startCalled = true;
    OnEnable();
}

void TweenMediator::OnEnable() {
    // Being enabled before the first frame does nothing yet. OnFirstFrame calls this again once
    // playing is allowed.
    if (startCalled && enableAction == EnableAction::EnableBehaviour) Play();
}

void TweenMediator::Stop() {
    runHandle.Stop();
    // The new number ends a run that is just now in one of its own events. A tween that was never
    // played stays at 0, so it doesn't count as playing.
    if (runs > 0) ++runs;
}

void TweenMediator::SetPlayingOffset(float offset) {
    if (IsPlaying() || !target || !propertyInjector || !SetUpSegment()) return;
    StartSegment();
    // StartSegment sets playback to one end, so the offset has to come after it. The update then
    // adds the frame's time, which is 0 under Manual.
    playback = duration * offset;
    UpdateSegment();
}

void TweenMediator::Run(bool backwards) {
    runHandle.Stop();
    // When the direction changes, the step moves first. After Step mode has played 0 to 1, step is
    // at 1, and Rewind takes it back to 0 to play the same segment backwards.
    if (rewind != backwards) {
        rewind = backwards;
        UpdateStep();
    }
    const int run = ++runs;
    const Routine started = PlaySegments(run);
    // If an event has already stopped this run or begun another, the handle mustn't replace the
    // newer one.
    if (run == runs) runHandle = started;
}

Routine TweenMediator::PlaySegments(int run) {
    int instantSegments = 0;
    while (run == runs && SetUpSegment()) {
        const int64_t frame = World::Current().clock.frame;
        if (delay > 0) co_await Seconds(delay);
        if (run == runs) StartSegment();
        while (run == runs && !IsCompleteTween()) {
            co_await NextFrame();
            if (run == runs && !paused) UpdateSegment();
        }
        if (run == runs) onCompleteStep();
        if (run != runs || !GoesOn()) break;
        // A loop in which nothing takes time goes round once a frame.
        instantSegments = frame == World::Current().clock.frame ? instantSegments + 1 : 0;
        // With 3 points, the third segment in a row that ends in the frame it began in makes the
        // routine wait. Otherwise an endless loop of such segments would never let the frame
        // finish.
        if (instantSegments < StepCount()) continue;
        instantSegments = 0;
        co_await NextFrame();
    }
}

bool TweenMediator::SetUpSegment() {
    if (StepCount() == 0) return false;
    // The end of a sequence can leave nextStep at StepCount, and rewinding past the start can
    // leave step at -1. Both must be valid before the points are read.
    step = std::clamp(step, 0, StepCount() - 1);
    nextStep = std::clamp(nextStep, 0, StepCount() - 1);
    SetupTween();
    return true;
}

void TweenMediator::StartSegment() {
    // Playback counts from the earlier point in both directions, so a rewind begins at the full
    // duration and falls to 0.
    playback = rewind ? duration : 0;
    StartTween();
    onStart();
}

void TweenMediator::UpdateSegment() {
    UpdateTween();
    onUpdate();
}

bool TweenMediator::GoesOn() {
    if (playMode == TweenPlayMode::DoNothing) return false;
    // Step mode moves on here as well but then ends the run, so the next Play takes the following
    // segment.
    const bool hasEnded = UpdateStep();
    return playMode == TweenPlayMode::Loop || (playMode == TweenPlayMode::Sequence && !hasEnded);
}

// On to the next segment in its direction. Whether the sequence has ended with the last one.
bool TweenMediator::UpdateStep() {
    step = std::clamp(step + Direction(), -1, StepCount());
    const bool hasEnded = TurnAtEnd();
    nextStep = loopType == LoopType::Circle && step == StepCount() - 1 ? 0 : step + 1;
    if (hasEnded) onCompleteSequence();
    return hasEnded;
}

bool TweenMediator::TurnAtEnd() {
    // Four points have the segments 0 to 2, and Circle adds 3, from the last point to the first. A
    // PingPong that goes on to 3 turns round and starts at 2, so the segment it has just played
    // comes back.
    const int lastSegment = StepCount() - (loopType == LoopType::Circle ? 1 : 2);
    if (rewind ? step >= 0 : step <= lastSegment) return false;
    if (loopType == LoopType::None) return playMode == TweenPlayMode::Sequence;
    if (loopType == LoopType::PingPong) rewind = !rewind;
    step = rewind ? lastSegment : 0;
    return true;
}

void TweenMediator::SetPaused(bool value) {
    if (std::exchange(paused, value) != value) (value ? onPaused : onResumed)();
}

DESCRIBE(TweenMediator, Component,
         FIELDS(target, propertyInjector, enableAction, playMode, loopType, interruptMode, timeControl, resetMode, step,
                nextStep, onReset, onStart, onPaused, onResumed, onUpdate, onCompleteStep, onCompleteSequence),
         OPERATIONS(Play, Rewind, Stop, Pause, Resume, TogglePause, Reset, SetPlayingOffset))

// Plays the segment that ends at the point that a variable names.
class TweenManualStepController : public Mediator {
    OBJECT(TweenManualStepController)

    Ref<TweenMediator> mediator;
    Ref<VariableInt> step;
    EnableAction enableAction = EnableAction::DoNothing;
    bool allowZeroStep = false;  // else 0 resets the tween

    // A value of 3 sets the segment from point 2 to point 3. An allowed 0 sets -1 and 0, which
    // SetUpSegment clamps to the first point at both ends.
    void Apply() {
        if (step->value == 0 && !allowZeroStep) return mediator->Reset();
        mediator->step = step->value - 1;
        mediator->nextStep = step->value;
        mediator->Play();
    }

protected:
    void Subscribe() override { Watch(step); }
    void OnValueChanged(VariableAsset&) override { Apply(); }
    void OnBegin() override {
        if (enableAction == EnableAction::EnableBehaviour) Apply();
    }
};
DESCRIBE(TweenManualStepController, Mediator, FIELDS(mediator, step, enableAction, allowZeroStep), OPERATIONS(Apply))

}
