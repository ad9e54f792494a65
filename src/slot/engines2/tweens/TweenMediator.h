#pragma once

#include "core/objects/EnableAction.h"
#include "engine/object/SceneEvent.h"
#include "slot/engines2/tweens/PropertyStrategy.h"
#include "slot/engines2/tweens/TimeControl.h"
#include "slot/engines2/tweens/TweenStrategy.h"

namespace RedoDoror {

// What follows a segment: nothing, nothing until it is played again, the rest of the sequence, or that for ever.
enum class TweenPlayMode { DoNothing, Step, Sequence, Loop };
// How it goes on from the last point: not at all, from the first, to the first, or backwards.
enum class LoopType { None, Loop, Circle, PingPong };
// Whether a segment begins at its point, or where the property is.
enum class TweenInterruptMode { Reset, Blend };
enum class TweenResetMode { DoNothing, SetFrom, SetTo };
ENUM_NAMES(TweenPlayMode, DoNothing, Step, Sequence, Loop)
ENUM_NAMES(LoopType, None, Loop, Circle, PingPong)
ENUM_NAMES(TweenInterruptMode, Reset, Blend)
ENUM_NAMES(TweenResetMode, DoNothing, SetFrom, SetTo)

// Moves a property of a component through a sequence of points. This is the course from segment to segment; the points
// and their values are up to the class for their type, such as TweenVector3. It costs nothing while it doesn't run.
class TweenMediator : public Component {
    OBJECT(TweenMediator)

    Ref<Component> target;
    Ref<PropertyStrategy> propertyInjector;
    EnableAction enableAction = EnableAction::EnableBehaviour;
    TweenPlayMode playMode = TweenPlayMode::DoNothing;
    LoopType loopType = LoopType::None;
    TweenInterruptMode interruptMode = TweenInterruptMode::Reset;
    TimeControl timeControl = TimeControl::DeltaTime;
    TweenResetMode resetMode = TweenResetMode::SetFrom;
    // The points of the segment. Its time and strategy are those of the first, in both directions.
    int step = 0;
    int nextStep = 1;
    SceneEvent<> onReset, onStart, onPaused, onResumed, onUpdate, onCompleteStep, onCompleteSequence;

    void OnFirstFrame() override;
    void OnEnable() override;
    void OnDisable() override { Reset(); }

    void Play() { Run(false); }
    void Rewind() { Run(true); }
    void Stop();
    void Pause() { SetPaused(true); }
    void Resume() { SetPaused(false); }
    void TogglePause() { SetPaused(!paused); }
    virtual void Reset() = 0;

    // Both count a run that has ended or was stopped.
    bool IsPlaying() const { return runs > 0 && !paused; }
    bool IsPaused() const { return runs > 0 && paused; }
    int Direction() const { return rewind ? -1 : 1; }
    virtual int StepCount() const = 0;

    // Where it is in its segment, from 0 to 1. Can't be set while it is playing.
    float GetPlayingOffset() const { return duration == 0 ? 0 : playback / duration; }
    void SetPlayingOffset(float offset);

protected:
    // Takes duration, delay and strategy from the point at step.
    virtual void SetupTween() = 0;
    virtual void StartTween() = 0;
    virtual void UpdateTween() = 0;
    virtual bool IsCompleteTween() const = 0;

    float playback = 0;  // seconds into the segment
    float duration = 1;
    float delay = 0;
    bool rewind = false;

private:
    void Run(bool backwards);
    Routine PlaySegments(int run);
    bool SetUpSegment();
    void StartSegment();
    void UpdateSegment();
    bool GoesOn();
    bool UpdateStep();
    bool TurnAtEnd();
    void SetPaused(bool value);

    SoleRoutine runHandle;
    int runs = 0;  // tells a run that one of its own events has stopped or replaced it
    bool paused = false;
    bool startCalled = false;
};

}
