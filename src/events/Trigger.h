#pragma once

#include "core/math/ConditionChecker.h"
#include "engine/time/Routine.h"
#include "graph/MessageRouter.h"

namespace Korvane {

// Says whether something that a routine waits for has happened. Whoever makes it owns it.
//
//     EventTrigger closed(this, "OnClose");
//     TimerTrigger timeout(5);
//     co_await WaitUntilTrigger(&closed, &timeout);
//     if (closed.IsTrigger()) Take(closed.EventData);
class Trigger : public Object {
    OBJECT(Trigger)

    bool IsTrigger() const { return isTrigger; }
    // Looks again, for those that watch something.
    virtual void Update() {}
    // Ready to be used again.
    virtual void Reset() { isTrigger = false; }
    // A short text for diagnostic lines.
    virtual std::string Log() const { return {}; }

protected:
    Trigger() = default;
    bool isTrigger = false;
};

// Fires when an event of its name comes: on its channel from anywhere, or to the router of its scene object.
class EventTrigger : public Trigger {
public:
    EventTrigger(SceneObject* listener, std::string type, std::string eventName);
    EventTrigger(SceneObject* listener, std::string eventName);
    EventTrigger(Component* listener, std::string type, std::string eventName);
    EventTrigger(Component* listener, std::string eventName);
    ~EventTrigger() override;

    void TriggerEvent(const Engine::EventData& event);
    void Reset() override;
    std::string Log() const override { return eventName; }

    std::optional<Engine::EventData> EventData;  // the latest that matched

private:
    const std::string type;
    const std::string eventName;
    Ref<MessageRouter> router;
};

// Fires when any of several events has come. The first name of the list wins, whichever came first.
class EventsTrigger : public Trigger {
public:
    EventsTrigger(SceneObject* listener, std::string type, const std::vector<std::string>& eventNames);
    EventsTrigger(SceneObject* listener, const std::vector<std::string>& eventNames);
    EventsTrigger(Component* listener, std::string type, const std::vector<std::string>& eventNames);
    EventsTrigger(Component* listener, const std::vector<std::string>& eventNames);

    void Update() override;
    void Reset() override;
    std::string Log() const override;

    std::string triggerEvent;  // the name of the one that made it fire

private:
    std::vector<std::unique_ptr<EventTrigger>> triggerList;
};

// Fires when so many seconds of game time have passed since it was made or reset.
class TimerTrigger : public Trigger {
public:
    explicit TimerTrigger(float time);

    void Update() override;
    void Reset() override;
    void Reset(float newTime);
    std::string Log() const override { return "Timeout"; }

private:
    double startTime;
    float time;
};

// Fires when a predicate returns true, when asked.
class WaitUntilConditionTrigger : public Trigger {
public:
    explicit WaitUntilConditionTrigger(std::function<bool()> predicate) : predicate(std::move(predicate)) {}
    void Update() override { isTrigger = predicate(); }
    std::string Log() const override { return "Executed_Predicate"; }

private:
    std::function<bool()> predicate;
};

// Fires when a predicate returns false, when asked.
class WaitWhileConditionTrigger : public Trigger {
public:
    explicit WaitWhileConditionTrigger(std::function<bool()> predicate) : predicate(std::move(predicate)) {}
    void Update() override { isTrigger = !predicate(); }
    std::string Log() const override { return "Stoped_Predicate"; }

private:
    std::function<bool()> predicate;
};

class TriggerCondition {
public:
    template <std::derived_from<Trigger>... T>
    explicit TriggerCondition(T*... triggers) : TriggerCondition(TrueCase::ALL_TRUE, triggers...) {}
    template <std::derived_from<Trigger>... T>
    explicit TriggerCondition(TrueCase rule, T*... triggers) : rule(rule), triggers{Ref<Trigger>(triggers)...} {}

    bool Holds() const;
    void Update() const;
    // Resets all triggers.
    void Initialize() const;

private:
    TrueCase rule;
    std::vector<Ref<Trigger>> triggers;
};

// Waits until the condition holds: at once when it does already. Triggers stay as they are.
Routine WaitUntilTrigger(TriggerCondition condition);
template <std::derived_from<Trigger>... T>
Routine WaitUntilTrigger(T*... anyOf) {
    return WaitUntilTrigger(TriggerCondition(TrueCase::ANY_TRUE, anyOf...));
}
template <std::derived_from<Trigger>... T>
Routine WaitUntilTrigger(TrueCase rule, T*... triggers) {
    return WaitUntilTrigger(TriggerCondition(rule, triggers...));
}
// Waits until one of the conditions holds.
Routine WaitUntilTriggers(std::vector<TriggerCondition> conditions);

}
