#pragma once

#include "engine/time/Routine.h"

namespace Engine {

// Whoever waits for a moment of the frame or of time.
class RoutineQueue {
public:
    void Add(RoutineState& state, unsigned wait, Wait what);
    // Frees the code of a routine that was stopped while it ran, and logs failures, once it is safe.
    void Retire(std::shared_ptr<RoutineState> state) { retired.push_back(std::move(state)); }

    // Settles who goes on in this frame: whoever starts to wait later in it waits for a later one, however short its
    // wait.
    void BeginFrame(double time, double realTime);
    void RunFrame() { Run(due); }
    void RunFixedStep() { Run(fixedStep); }
    void RunEndOfFrame();

private:
    struct Place {
        std::shared_ptr<RoutineState> state;
        unsigned wait;
    };
    struct TimedPlace : Place {
        double time;
        uint64_t order;  // of those due at the same time, the first to wait goes first
        bool operator<(const TimedPlace& other) const {
            return std::pair(other.time, other.order) < std::pair(time, order);
        }
    };
    void Run(std::vector<Place>& places);
    void TakeDue(std::vector<TimedPlace>& heap, double now);

    std::vector<Place> frame, due, fixedStep, endOfFrame, running;
    std::vector<TimedPlace> timed, realTimed;
    std::vector<std::shared_ptr<RoutineState>> retired;
    uint64_t orders = 0;
};

}
