/*
 * Implements triggers, flags that say that something has happened, and the routines that wait for
 * them. An EventTrigger is set by the event itself, while timers, predicates and EventsTrigger
 * find out only in Update, so whoever reads them must call that first. Reset clears the flag for
 * another round. TriggerCondition joins several triggers under a rule, and the wait routines check
 * and update it once a frame.
 */
#include "events/Trigger.h"

#include "core/events/MessageDispatcher.h"
#include "engine/base/Log.h"
#include "engine/object/World.h"
#include "events/EventBehaviour.h"

namespace Korvane {

EventTrigger::EventTrigger(SceneObject* listener, std::string channel, std::string name)
    : type(std::move(channel)), eventName(std::move(name)) {
    // Without a listener nothing is registered, so the trigger exists but no event reaches it.
    if (!listener) {
        Log::Error("EventTrigger initializing failure. listener is null.");
        return;
    }
    router = &MessageRouter::On(*listener);
    // Registered twice, as global events come through the dispatcher and those sent to the scene
    // object through its router. The destructor has to undo both with the same binding, or a call
    // would reach a dead trigger.
    MessageDispatcher::Register(type, Bind(this, &EventTrigger::TriggerEvent));
    router->Register(type, Bind(this, &EventTrigger::TriggerEvent));
}

EventTrigger::EventTrigger(SceneObject* listener, std::string name)
    : EventTrigger(listener, std::string(ON_CUSTOM_EVENT), std::move(name)) {}
EventTrigger::EventTrigger(Component* listener, std::string channel, std::string name)
    : EventTrigger(listener ? listener->sceneObject : nullptr, std::move(channel), std::move(name)) {}
EventTrigger::EventTrigger(Component* listener, std::string name)
    : EventTrigger(listener, std::string(ON_CUSTOM_EVENT), std::move(name)) {}

EventTrigger::~EventTrigger() {
    MessageDispatcher::UnRegister(type, Bind(this, &EventTrigger::TriggerEvent));
    // The router may have gone before the trigger, or never have been set.
    if (router) router->Unregister(type, Bind(this, &EventTrigger::TriggerEvent));
}

void EventTrigger::TriggerEvent(const Engine::EventData& event) {
    if (eventName != ANY_EVENT_NAME && event.name != eventName) return;
    isTrigger = true;
    // The flag and the data are set together and cleared together in Reset, so a fired trigger has
    // its event. A later match overwrites the earlier one.
    EventData = event;
}

void EventTrigger::Reset() {
    Trigger::Reset();
    EventData.reset();
}

EventsTrigger::EventsTrigger(SceneObject* listener, std::string type, const std::vector<std::string>& eventNames) {
    for (const std::string& name : eventNames)
        triggerList.push_back(std::make_unique<EventTrigger>(listener, type, name));
}

EventsTrigger::EventsTrigger(SceneObject* listener, const std::vector<std::string>& eventNames)
    : EventsTrigger(listener, std::string(ON_CUSTOM_EVENT), eventNames) {}
EventsTrigger::EventsTrigger(Component* listener, std::string type, const std::vector<std::string>& eventNames)
    : EventsTrigger(listener ? listener->sceneObject : nullptr, std::move(type), eventNames) {}
EventsTrigger::EventsTrigger(Component* listener, const std::vector<std::string>& eventNames)
    : EventsTrigger(listener, std::string(ON_CUSTOM_EVENT), eventNames) {}

void EventsTrigger::Update() {
    const auto fired =
        std::find_if(triggerList.begin(), triggerList.end(), [](const auto& each) { return each->IsTrigger(); });
    // The flag follows the inner triggers at each Update. Reset must clear those too, or the next
    // Update would fire again from the old event.
    isTrigger = fired != triggerList.end();
    triggerEvent = isTrigger ? (*fired)->EventData->name : "";
}

void EventsTrigger::Reset() {
    Trigger::Reset();
    for (const auto& each : triggerList) each->Reset();
}

// Gives the name that fired, or before that the whole list, such as "OnClose, OnBack".
std::string EventsTrigger::Log() const {
    if (!triggerEvent.empty()) return triggerEvent;
    std::string names;
    for (const auto& each : triggerList) names += (names.empty() ? "" : ", ") + each->Log();
    return names;
}

TimerTrigger::TimerTrigger(float time) : startTime(World::Current().clock.time), time(time) {}

// A timer of 5 made at time 12 fires at the first Update at 17 or later.
void TimerTrigger::Update() { isTrigger = World::Current().clock.time - startTime >= time; }

void TimerTrigger::Reset() {
    Trigger::Reset();
    startTime = World::Current().clock.time;
}

void TimerTrigger::Reset(float newTime) {
    time = newTime;
    Reset();
}

bool TriggerCondition::Holds() const {
    // A trigger that is gone counts as not fired. Only the flags are read here; Update has to
    // refresh them.
    return Korvane::Holds(rule, triggers, [](Trigger* trigger) { return trigger && trigger->IsTrigger(); });
}

void TriggerCondition::Update() const {
    for (Trigger* trigger : triggers)
        if (trigger) trigger->Update();
}

void TriggerCondition::Initialize() const {
    for (Trigger* trigger : triggers)
        if (trigger) trigger->Reset();
}

Routine WaitUntilTrigger(TriggerCondition condition) {
    // The flags are checked before they are updated, so what Update finds is seen one frame later:
    // even a new TimerTrigger(0) waits for a frame. Triggers that had fired before the call end
    // the wait at once.
    while (!condition.Holds()) {
        condition.Update();
        co_await NextFrame();
    }
}

Routine WaitUntilTriggers(std::vector<TriggerCondition> conditions) {
    while (std::none_of(conditions.begin(), conditions.end(), [](const auto& each) { return each.Holds(); })) {
        // All conditions are updated in each round, and the check for one that holds follows in
        // the next frame.
        for (const TriggerCondition& condition : conditions) condition.Update();
        co_await NextFrame();
    }
}

DESCRIBE(Trigger, Object)

}
