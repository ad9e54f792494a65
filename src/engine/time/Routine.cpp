/*
 * Carries a coroutine from its start to the destruction of its frame. Join enters it in the list
 * of its component or of the world, Suspend leaves it with the queue or with the routine it
 * awaits, and Resume takes it on from there. Finish and Stop both take it off the list and wake
 * those waiting for it. The frame handle is null once the code is gone, which Resume and Stop
 * check first.
 */
#include "engine/time/Routine.h"

#include "engine/base/Log.h"
#include "engine/object/FailureHook.h"
#include "engine/object/Guard.h"
#include "engine/object/SceneObject.h"
#include "engine/object/World.h"

namespace Engine {

static bool IsCancellation(const std::exception_ptr& error) {
    try {
        std::rethrow_exception(error);
    } catch (const Cancelled&) {
        return true;
    } catch (...) {
        return false;
    }
}

RoutineState::~RoutineState() {
    if (frame) frame.destroy();  // one that was never started
}

bool RoutineState::Join(Component* component) {
    if (started || !frame) return false;
    // Set before the check below, so a refused routine can't be started later; whoever awaits it
    // gets Cancelled from Rethrow.
    started = true;
    owner = component;
    if (owner && !owner->sceneObject->IsActiveInScene()) {
        Log::Error("{}: a routine can't start on an inactive scene object", owner->Path());
        stopped = true;
        return false;
    }
    list = owner ? &owner->routines : &World::Current().routines;
    next = list->first;
    if (next) next->previous = this;
    list->first = this;
    inside = true;
    return true;
}

// Called while the promise is constructed, so nothing is resumed here: initial_suspend sees it
// running and lets the call go straight on.
void RoutineState::BeginInCall(Component* component) { Join(component); }

void RoutineState::Begin(Component* component) {
    const auto self = shared_from_this();
    if (Join(component)) frame.resume();
}

void RoutineState::Leave() {
    if (!list) return;
    (previous ? previous->next : list->first) = next;
    if (next) next->previous = previous;
    list = nullptr;
    previous = next = nullptr;
}

void RoutineState::Suspend(Wait wait) {
    inside = false;
    // Makes places from earlier waits stale: one kept with number 3 does nothing once this is 4.
    ++waits;
    // Stop couldn't destroy the frame while its code ran, so Report does it at the end of the
    // frame.
    if (stopped) World::Current().queue.Retire(shared_from_this());
    else World::Current().queue.Add(*this, waits, wait);
}

void RoutineState::Suspend(RoutineState& awaited) {
    inside = false;
    ++waits;
    if (stopped) World::Current().queue.Retire(shared_from_this());
    else awaited.waiting.push_back(shared_from_this());
}

void RoutineState::Resume(unsigned wait) {
    if (!frame || stopped || inside || wait != waits) return;
    // A destroyed object is there until the end of the frame, but its work has ended.
    if (owner && owner->sceneObject->IsDestroyed()) return Stop();
    const auto self = shared_from_this();
    inside = true;
    frame.resume();
}

void RoutineState::Stop() {
    if (stopped || !frame) return;
    const auto self = shared_from_this();
    stopped = true;
    Leave();
    // Whoever waits for it learns of it in the next frame, when no hook is in the middle of its work.
    for (const auto& state : std::exchange(waiting, {})) World::Current().queue.Add(*state, state->waits, NextFrame());
    // The handle is cleared first, so a destructor in the frame that calls Stop again finds
    // nothing to do.
    if (!inside) std::exchange(frame, nullptr).destroy();
}

void RoutineState::Fail(std::exception_ptr exception) {
    error = exception;
    // The path is taken now, since Report comes later, when the owner may be gone.
    failedIn = owner ? owner->Path() : "program";
    if (owner && onFailureIn && !IsCancellation(exception)) onFailureIn(*owner->sceneObject);
}

void RoutineState::Finish() {
    const auto self = shared_from_this();
    inside = false;
    Leave();
    std::exchange(frame, nullptr).destroy();
    // From here on only what this call holds is left.
    if (self->error && self->waiting.empty()) World::Current().queue.Retire(self);
    for (const auto& state : std::exchange(self->waiting, {})) state->Resume(state->waits);
}

void RoutineState::Rethrow() {
    // Keeps Report from logging it, even when the awaiter comes after the routine was retired.
    isHeard = true;
    if (error) std::rethrow_exception(error);
    if (stopped) throw Cancelled();
}

void RoutineState::Report() {
    if (frame && !inside) std::exchange(frame, nullptr).destroy();
    if (!error || isHeard) return;
    try {
        std::rethrow_exception(error);
    } catch (const Cancelled&) {
    } catch (...) {
        LogFailure(failedIn + ": a routine failed");
    }
}

// Reads the first anew each time, since stopping one unlinks it and may stop others through the
// destructors in its frame.
void RoutineList::StopAll() {
    while (first) first->Stop();
}

}
