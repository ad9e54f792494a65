/*
 * Gives a test a held clock and an event manager, and lets it start timed events by type without a
 * server.
 */
#pragma once

#include "app/events/PassiveEventManager.h"
#include "engine/object/SceneObject.h"
#include "engine/text/Date.h"
#include "wire/messages/Event.h"

namespace Test {

// The timed events of the server, at a time that stands still. Needs a world.
struct RunningEvents {
    void StartEvent(Korvane::ClientModels::EventInfoType type, int64_t end,
                    Korvane::ClientModels::AnyMessage constraints = {}) {
        Korvane::ClientModels::EventInfo event;
        // The type doubles as the id, so starting a type twice hands over the same id again.
        event.id = static_cast<int>(type);
        event.type = type;
        event.endTimestamp = end;
        event.constraints = std::move(constraints);
        Korvane::ClientModels::MessageList<Korvane::ClientModels::EventInfo> events;
        events.push_back(event);
        // Rising times make each list newer than the one before.
        manager.AddEventInfoList(++serverTime, events);
    }

    const int64_t now = 1'800'000'000'000;
    Engine::HeldClock clock{now};
    Korvane::PassiveEventManager& manager = Engine::SceneObject::Create("Events").Add<Korvane::PassiveEventManager>();
    int64_t serverTime = 0;
};

}
