#include "local/features/Events.h"

namespace Korvane::Local {

namespace {

constexpr int EVENT_IDS = 1000;

MessageList<EventInfo>& PersonalEvents(Call& call) {
    return call.player.Kept<EventResponse>("events/personal").ongoingEventList;
}

// The round that runs now. An event without a length has only one.
EventInfo DescribeRound(const Call& call, const Json& info, int64_t length) {
    auto event = FromJson<EventInfo>(info);
    if (length <= 0) return event;
    const int64_t round = call.now / length;
    event.id += static_cast<int>(round % EVENT_IDS) * EVENT_IDS;
    event.startTimestamp = round * length;
    event.endTimestamp = event.startTimestamp + length;
    return event;
}

void AddPromotions(const Call& call, MessageList<EventInfo>& running) {
    const Json& promotions = call.catalogue["promotions"];
    if (promotions["isOn"] != Json(true)) return;
    for (const Json& rota : promotions["rotas"].Items()) {
        const int64_t length = Whole(rota["hours"]) * HOUR;
        const Json::List& turns = rota["turns"].Items();
        if (length <= 0 || turns.empty())
            throw std::runtime_error("a rota of promotions.json has no hours or no turns");
        if (const Json& turn = turns[call.now / length % std::ssize(turns)]; turn.Is<Json::Object>())
            running.push_back(DescribeRound(call, turn, length));
    }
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
    for (const Json& each : call.catalogue.GetEvents())
        running.push_back(DescribeRound(call, each["info"], Whole(each["hours"]) * HOUR));
    AddPromotions(call, running);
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

EventInfo* FindOwnEvent(Call& call, const std::function<bool(const EventInfo&)>& fits) {
    for (EventInfo& event : PersonalEvents(call))
        if (call.now < event.endTimestamp && fits(event)) return &event;
    return nullptr;
}

}
