/*
 * Turns tasks, events, pauses and the player's input into routines that look once a frame whether
 * they may go on. The waits for the player share AwaitOwn and differ in whether a press counts and
 * how long they last, by hand and in auto spin. Presses reach them through an EventWatch, which
 * hears only what is sent while it lives.
 */
#include "slot/machine/Awaiting.h"

#include "blackboard/BlackboardUtils.h"
#include "core/events/MessageDispatcher.h"
#include "core/spin/AutoSpinPatience.h"
#include "engine/object/World.h"
#include "graph/Blackboard.h"
#include "slot/machine/MachineEvents.h"

namespace ZaruDovido::Slot {

Routine RunTask(Ref<Component> owner, Owned<ActionTask> task) {
    if (!task) co_return;
    // Stops the task however this routine ends: by success, by failure, or by being destroyed
    // while it waits.
    struct Stopper {
        ActionTask& task;
        ~Stopper() { task.Stop(); }
    } const stopper{*task};
    const Ref<Blackboard> board = Blackboard::Above(*owner->sceneObject);
    Status status;
    while ((status = task->Execute(owner, board)) == Status::Running) co_await NextFrame();
    if (status != Status::Success) throw std::runtime_error(task->info() + " has failed");
}

EventWatch::EventWatch(std::string_view channel, std::string name) : channel(channel), name(std::move(name)) {
    MessageDispatcher::Register(channel, Bind(this, &EventWatch::Hear));
}

// The dispatcher was given a handler bound to this object, so it must be removed before the object
// goes.
EventWatch::~EventWatch() { MessageDispatcher::UnRegister(channel, Bind(this, &EventWatch::Hear)); }

void EventWatch::Hear(const EventData& event) {
    // A later event replaces an earlier one.
    if (event.name == name) heard = event;
}

DESCRIBE(EventWatch, Object)

SpinButtonRest::SpinButtonRest() { MachineEvents::SendContentEvent("RestSpinButton", true); }
SpinButtonRest::~SpinButtonRest() { MachineEvents::SendContentEvent("RestSpinButton", false); }

Task<EventData> NextEvent(Ref<Component>, std::string channel, std::string name) {
    // What was sent before this line is missed, and of several in one frame the last is returned.
    EventWatch watch(channel, std::move(name));
    while (!watch.heard) co_await NextFrame();
    co_return *watch.heard;
}

std::shared_ptr<EventWatch> Patience::WatchSpinButton() {
    return std::make_shared<EventWatch>(MachineEvents::SPIN_BUTTON, MachineEvents::SPIN_BUTTON);
}

namespace {

// The patience is a copy because PauseUnlessPressed pauses on a temporary one, whose watch has to
// outlive that call.
Task<bool> PauseWith(Ref<Component>, Patience patience, float seconds, float least) {
    const Clock& clock = World::Current().clock;
    // The end is chosen anew in each frame: with 1.2 seconds and a least of 0.12, a press at 0.05
    // ends the pause at 0.12, and one at 0.5 ends it at the next check.
    const double begin = clock.time;
    while (clock.time < begin + (patience.IsOver() ? least : seconds)) co_await NextFrame();
    co_return patience.IsOver();
}

// A press does it for him, where one is watched.
Task<bool> AwaitOwn(Ref<Component>, std::function<bool()> hasDone, std::shared_ptr<EventWatch> press, float patience,
                    float autoSpinPatience) {
    const auto autoSpin = BlackboardUtils::FindVariable<bool>("./autoSpin");
    bool isAutoSpin = autoSpin.Or(false);
    // Asked before the press and the time, so one who finishes in the same frame as either still
    // gets true.
    for (float time = 0; !hasDone(); time += World::Current().clock.delta) {
        const bool wasAutoSpin = std::exchange(isAutoSpin, autoSpin.Or(false));
        if (isAutoSpin != wasAutoSpin) time = 0;  // it leaves him his time too
        // An infinite patience is never reached, which leaves the press, if one is watched, and
        // auto spin.
        if ((press && press->heard) || time >= (isAutoSpin ? autoSpinPatience : patience)) co_return false;
        co_await NextFrame();
    }
    co_return true;
}

}

Task<bool> Patience::Pause(Ref<Component> owner, float seconds, float least) const {
    return PauseWith(owner, *this, seconds, least);
}

Task<bool> PauseUnlessPressed(Ref<Component> owner, float seconds) { return Patience().Pause(owner, seconds); }

Task<bool> AwaitPlayer(Ref<Component> owner, std::function<bool()> hasDone, float patience) {
    return AwaitOwn(owner, std::move(hasDone), Patience::WatchSpinButton(), patience, AutoSpinPatience::PICK);
}

// In auto spin the shorter time holds, so a small patience isn't stretched, and an infinite one
// becomes READ.
Task<bool> AwaitReader(Ref<Component> owner, std::function<bool()> hasRead, float patience) {
    return AwaitOwn(owner, std::move(hasRead), Patience::WatchSpinButton(), patience,
                    std::min(patience, AutoSpinPatience::READ));
}

Task<bool> AwaitChoice(Ref<Component> owner, std::function<bool()> hasChosen) {
    // It lives in this routine, which therefore awaits the inner one instead of just handing it
    // on.
    const SpinButtonRest rest;
    co_return co_await AwaitOwn(owner, std::move(hasChosen), nullptr, INFINITY, AutoSpinPatience::CHOOSE);
}

Routine AwaitAll(Ref<Component>, std::vector<Routine> routines) {
    // They are under way already, so awaiting them in turn takes no longer than the slowest.
    for (const Routine& routine : routines) co_await routine;
}

Routine Glide(Ref<Component>, float seconds, std::function<void(float)> show) {
    for (float part = 0; part < 1;) {
        co_await NextFrame();
        // The cap makes the last call exactly 1, however long the frame was.
        part = std::min(1.0f, part + World::Current().clock.delta / seconds);
        // Slow at both ends: a quarter of the time shows about 0.16, half of it 0.5.
        show(part * part * (3 - 2 * part));
    }
}

}
