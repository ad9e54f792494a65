#pragma once

#include <cmath>

#include "core/Namespaces.h"
#include "engine/time/Routine.h"
#include "graph/EventData.h"
#include "graph/tasks/ActionTask.h"

// What the routines of a machine wait for. Each wait ends with the activity of its owner.
namespace ZaruDovido::Slot {

// Runs a task that content has chosen on the owner, with the blackboard at or above it. One that ends at once has done
// so when this returns. Throws std::runtime_error to who awaits it when the task fails.
Routine RunTask(Ref<Component> owner, Owned<ActionTask> task);

// Notes an event of a channel for as long as it lives.
class EventWatch : public Object {
    OBJECT(EventWatch)

    EventWatch(std::string_view channel, std::string name);
    ~EventWatch() override;

    std::optional<EventData> heard;

private:
    void Hear(const EventData& event);

    const std::string channel, name;
};

// The player's patience with one part of a show, which copies share. A press of the spin button ends all of its pauses,
// those to come too.
class Patience {
public:
    bool IsOver() const { return press->heard.has_value(); }
    void End() const { press->heard.emplace(); }
    // Returns whether it is over. What is hurried still takes the least time.
    Task<bool> Pause(Ref<Component> owner, float seconds, float least = 0) const;

    static std::shared_ptr<EventWatch> WatchSpinButton();

private:
    std::shared_ptr<EventWatch> press = WatchSpinButton();
};

// For as long as it lives a press of the spin button would do nothing, so that isn't lit. Auto spin can still be ended.
class SpinButtonRest {
public:
    SpinButtonRest();
    SpinButtonRest(const SpinButtonRest&) = delete;
    SpinButtonRest& operator=(const SpinButtonRest&) = delete;
    ~SpinButtonRest();
};

Task<EventData> NextEvent(Ref<Component> owner, std::string channel, std::string name);
// A wait that the spin button cuts short. Returns whether it did.
Task<bool> PauseUnlessPressed(Ref<Component> owner, float seconds);
// Until the player has done what a feature asks of him. False when the machine is to do it for him: he has pressed the
// spin button, it spins by itself, or its patience is over.
Task<bool> AwaitPlayer(Ref<Component> owner, std::function<bool()> hasDone, float patience = INFINITY);
// The same for what he is to read, which auto spin leaves him the time for.
Task<bool> AwaitReader(Ref<Component> owner, std::function<bool()> hasRead, float patience = INFINITY);
// The same for a choice between what he can tell apart: only auto spin takes it from him.
Task<bool> AwaitChoice(Ref<Component> owner, std::function<bool()> hasChosen);
// Until all of them have ended.
Routine AwaitAll(Ref<Component> owner, std::vector<Routine> routines);
// Calls a function in each frame with how far it has come: gently from 0 to exactly 1.
Routine Glide(Ref<Component> owner, float seconds, std::function<void(float)> show);

}
