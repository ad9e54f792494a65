#pragma once

#include "engine/object/SceneObject.h"
#include "engine/text/Date.h"
#include "state/PassiveEventManager.h"
#include "wire/messages/Event.h"

namespace Test {

// A clock that stands still, and the server's timed events. Needs a world.
struct TimedEvents {
    // Its id is the number of its type.
    void StartEvent(Korvane::ClientModels::EventInfoType type, int64_t end = 0,
                    Korvane::ClientModels::AnyMessage constraints = {}) {
        Korvane::ClientModels::EventInfo event;
        event.id = static_cast<int>(type);
        event.type = type;
        event.endTimestamp = end;
        event.constraints = std::move(constraints);
        Korvane::ClientModels::MessageList<Korvane::ClientModels::EventInfo> events;
        events.push_back(event);
        manager.AddEventInfoList(++serverTime, events);
    }

    const int64_t now = 1'800'000'000'000;
    Engine::HeldClock clock{now};
    Korvane::PassiveEventManager& manager = Engine::SceneObject::Create("Events").Add<Korvane::PassiveEventManager>();
    int64_t serverTime = 0;
};

}
