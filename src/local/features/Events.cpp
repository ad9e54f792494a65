#include "local/features/Events.h"

namespace Korvane::Local {

namespace {

constexpr int EVENT_IDS = 1000;

MessageList<EventInfo>& PersonalEvents(Call& call) {
    return call.player.Kept<EventResponse>("events/personal").ongoingEventList;
}

void AnswerEvents(Call& call, const EventRequest&, EventResponse& answer) {
    answer.ongoingEventList = GetRunningEvents(call);
}

void TellEvents(Call& call, LoginResponse& login) {
    login.ongoingEventTimestamp = call.now;
    login.ongoingEventList = GetRunningEvents(call);
}

const Feature EVENTS{{"/v0/main/event", AnswerEvents}, {TellEvents}};

}

MessageList<EventInfo> GetRunningEvents(Call& call) {
    MessageList<EventInfo> running;
    for (const Json& each : call.catalogue.GetEvents()) {
        auto event = FromJson<EventInfo>(each["info"]);
        if (const int64_t length = Whole(each["hours"]) * HOUR; length > 0) {
            const int64_t round = call.now / length;
            event.id += static_cast<int>(round % EVENT_IDS) * EVENT_IDS;
            event.startTimestamp = round * length;
            event.endTimestamp = event.startTimestamp + length;
        }
        running.push_back(std::move(event));
    }
    for (const EventInfo& event : PersonalEvents(call))
        if (call.now < event.endTimestamp) running.push_back(event);
    return running;
}

std::optional<EventInfo> FindEvent(Call& call, EventInfoType type) {
    for (const EventInfo& event : GetRunningEvents(call))
        if (event.type == type) return event;
    return {};
}

int64_t GetEventNumerator(Call& call, EventInfoType type) {
    const auto event = FindEvent(call, type);
    return event ? *FindField<int64_t>(event->constraints, "multiplierNumerator") : 100;
}

void StartEvent(Call& call, EventInfo event) {
    MessageList<EventInfo> kept;
    for (const EventInfo& each : PersonalEvents(call))
        if (call.now < each.endTimestamp) kept.push_back(each);
    const Json& misc = call.catalogue.GetAnswer("LoginResponse")["values"]["misc"];
    event.id = static_cast<int>(Whole(misc["PERSONAL_PASSIVE_EVENT_ID_OFFSET"]) + ++call.player.Number("events/count"));
    event.isPersonal = true;
    event.startTimestamp = call.now;
    kept.push_back(std::move(event));
    PersonalEvents(call) = kept;
}

}
