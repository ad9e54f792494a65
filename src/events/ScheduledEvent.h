#pragma once

#include "events/RoutineAction.h"

namespace Korvane {

// Runs an action after a delay in game time, once or again and again. Stopping keeps what is left of the delay.
class ScheduledEventInfo {
public:
    ScheduledEventInfo(Component* agent, RoutineAction action, float delay, bool repeat, bool dispatchOnRegister)
        : agent(agent),
          action(std::move(action)),
          delay(delay),
          repeat(repeat),
          remain(dispatchOnRegister ? 0 : delay) {}
    ~ScheduledEventInfo() { Stop(); }
    ScheduledEventInfo(const ScheduledEventInfo&) = delete;
    ScheduledEventInfo& operator=(const ScheduledEventInfo&) = delete;

    void Start();
    void Stop() { schedule.Stop(); }

    Component* RoutineOwner() const { return agent; }

private:
    Routine Run();
    bool Update();

    Component* const agent;
    const RoutineAction action;
    const float delay;
    const bool repeat;
    float remain;
    bool triggered = false;
    SoleRoutine schedule;
};

}
