/*
 * Keeps waiting routines by what they wait for, in plain lists for moments of the frame and in
 * heaps for times. BeginFrame moves those whose turn has come into one list, which RunFrame then
 * resumes.
 */
#include "engine/time/RoutineQueue.h"

#include "engine/object/World.h"

namespace Engine {

void RoutineQueue::Add(RoutineState& state, unsigned wait, Wait what) {
    const Place place{state.shared_from_this(), wait};
    const auto addTimed = [&](std::vector<TimedPlace>& heap, double now) {
        heap.push_back({place, now + what.seconds, ++orders});
        std::push_heap(heap.begin(), heap.end());
    };
    switch (what.what) {
    case Wait::For::Frame: frame.push_back(place); break;
    case Wait::For::FixedStep: fixedStep.push_back(place); break;
    case Wait::For::EndOfFrame: endOfFrame.push_back(place); break;
    case Wait::For::Time: addTimed(timed, World::Current().clock.time); break;
    case Wait::For::RealTime: addTimed(realTimed, World::Current().clock.realTime); break;
    }
}

void RoutineQueue::BeginFrame(double time, double realTime) {
    due.swap(frame);
    TakeDue(timed, time);
    TakeDue(realTimed, realTime);
}

void RoutineQueue::RunEndOfFrame() {
    Run(endOfFrame);
    // Goes by index, since freeing a frame runs destructors, which could retire more.
    for (size_t i = 0; i < retired.size(); ++i) retired[i]->Report();
    retired.clear();
}

void RoutineQueue::Run(std::vector<Place>& places) {
    // Leaves the list empty, so a routine that waits again while this runs gets its place in the
    // next round.
    running.swap(places);
    for (size_t i = 0; i < running.size(); ++i) running[i].state->Resume(running[i].wait);
    running.clear();
}

// The comparison of TimedPlace is reversed, so the front of the heap is the earliest.
void RoutineQueue::TakeDue(std::vector<TimedPlace>& heap, double now) {
    while (!heap.empty() && heap.front().time <= now) {
        std::pop_heap(heap.begin(), heap.end());
        due.push_back(std::move(heap.back()));
        heap.pop_back();
    }
}

}
