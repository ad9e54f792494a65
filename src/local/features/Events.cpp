/*
 * Works out which timed events run at a given moment. Events of the catalogue are not stored:
 * their round, id and times are computed from the clock, so each request gets the same answer for
 * the same moment. A player's own events are kept with him and are read beside them. CheckEvents
 * tests the catalogue's events by the rules that the computing relies on; the lookups themselves
 * don't check them again.
 */
#include "local/features/Events.h"

#include "wire/enums/Event.h"

namespace Korvane::Local {

namespace {

// The room for ids within one round. The part below 1000 names the event, the thousands name its
// round.
constexpr int EVENT_IDS = 1000;
constexpr int64_t SHOWN_AFTER_END = MINUTE;

MessageList<EventInfo>& PersonalEvents(Call& call) {
    return call.player.Kept<EventResponse>("events/personal").ongoingEventList;
}

// One of the catalogue. Without a length it has only one round.
struct HouseEvent {
    // Refers into the catalogue, so a HouseEvent must not outlive it.
    const Json& info;
    int64_t length;

    // The round that runs at that moment.
    EventInfo Describe(int64_t moment) const {
        auto event = FromJson<EventInfo>(info);
        // Without a length the event stays as the catalogue has it, with its own id and times.
        if (length <= 0) return event;
        const int64_t round = moment / length;
        // Event 7 has the id 1007 in round 20001, since 20001 % 1000 = 1, and 2007 in the next.
        // Ids come round again after 1000 rounds; the remainder keeps them below 1,000,000.
        event.id += static_cast<int>(round % EVENT_IDS) * EVENT_IDS;
        event.startTimestamp = round * length;
        event.endTimestamp = event.startTimestamp + length;
        return event;
    }
};

[[noreturn]] void Refuse(const Json& info, std::string_view why) {
    throw std::runtime_error(fmt::format("the event {} {}", info.Write(), why));
}

// Catches the reader's error to throw it again with the event's text, so that one sees which entry
// is meant.
EventInfo ReadEvent(const Json& info) try {
    return FromJson<EventInfo>(info);
} catch (const std::runtime_error& failure) {
    Refuse(info, fmt::format("can't be read: {}", failure.what()));
}

void CheckEvent(const Json& info) {
    const EventInfo event = ReadEvent(info);
    // An id of 1000 or more would run into the thousands that Describe adds for the round.
    if (event.id <= 0 || event.id >= EVENT_IDS) Refuse(info, fmt::format("needs an id below {}", EVENT_IDS));
    using enum EventInfoType;
    constexpr EventInfoType ONLY_REPORTED[] = {
        MISSION_DEAL_GAME, MISSION_DEAL_USD_SPEND, MISSION_DEAL_GEM_SPEND, SEASON_SYMBOL, SEASON_PASS, SEASON_PASS_V2};
    // These types pass without a look at their constraints.
    if (std::ranges::count(ONLY_REPORTED, event.type) > 0) return;
    const auto& members = EventInfo::TABLE.Find("constraints")->Of<UnionTable>();
    const MessageTable* const terms = members.Find(static_cast<int32_t>(event.type));
    if (!terms) Refuse(info, "has no type");
    for (const FieldTable& field : terms->fields) {
        const bool isNumber = field.kind == FieldKind::Int32 || field.kind == FieldKind::Int64;
        // Only numbers are demanded. A field of another kind may be absent without being reported
        // here.
        if (isNumber && info["constraints"][field.name].IsNull())
            Refuse(info, fmt::format("lacks \"{}\" in its \"constraints\"", field.name));
    }
}

// Who looks for one of them needn't have all described, as nearly every feature does in each turn.
std::vector<HouseEvent> ListHouseEvents(const Call& call, int64_t moment) {
    std::vector<HouseEvent> running;
    for (const Json& each : call.catalogue.GetEvents()) running.push_back({each["info"], Whole(each["hours"]) * HOUR});
    const Json& promotions = call.catalogue["promotions"];
    // Anything but a plain true, also a missing entry, leaves out all the rotas.
    if (promotions["isOn"] != Json(true)) return running;
    for (const Json& rota : promotions["rotas"].Items()) {
        const int64_t length = Whole(rota["hours"]) * HOUR;
        const Json::List& turns = rota["turns"].Items();
        // Has to come before the next step, which divides by the length and by the number of
        // turns.
        if (length <= 0 || turns.empty())
            throw std::runtime_error("a rota of promotions.json has no hours or no turns");
        // With three turns of 24 hours, day 20001 takes turn 20001 % 3 = 0 and the next day turn
        // 1. A turn that is no object is a pause, in which this rota has nothing to offer.
        if (const Json& turn = turns[moment / length % std::ssize(turns)]; turn.Is<Json::Object>())
            running.push_back({turn, length});
    }
    return running;
}

MessageList<EventInfo> GetEventsAt(Call& call, int64_t moment) {
    MessageList<EventInfo> running;
    for (const HouseEvent& event : ListHouseEvents(call, moment)) running.push_back(event.Describe(moment));
    // An event is over at its endTimestamp itself, not only after it.
    for (const EventInfo& event : PersonalEvents(call))
        if (moment < event.endTimestamp) running.push_back(event);
    return running;
}

// In hundredths: 100 leaves an amount as it is, 150 makes it half as much again. The type has to
// have a "multiplierNumerator" in its constraints, since the field is used without asking whether
// it was found.
int64_t GetNumerator(const std::optional<EventInfo>& event) {
    return event ? *FindField<int64_t>(event->constraints, "multiplierNumerator") : 100;
}

void AnswerEvents(Call& call, const EventRequest&, EventResponse& answer) {
    answer.ongoingEventList = GetRunningEvents(call);
}

void TellEvents(Call& call, LoginResponse& login) {
    login.ongoingEventTimestamp = call.ordinal;
    login.ongoingEventList = GetRunningEvents(call);
}

const Feature EVENTS{{"/v0/main/event", AnswerEvents}, {TellEvents}};

}

void CheckEvents(const Catalogue& catalogue) {
    std::map<int64_t, const Json*> known;
    const auto check = [&](const Json& info) {
        CheckEvent(info);
        // emplace leaves the first entry for an id in place and returns it. The same event may
        // therefore stand in several turns of a rota, as long as it is written alike each time.
        const Json& first = *known.emplace(Whole(info["id"]), &info).first->second;
        if (first != info) Refuse(info, "has the id of another one: " + first.Write());
    };
    for (const Json& each : catalogue.GetEvents()) check(each["info"]);
    if (catalogue["promotions"]["isOn"] != Json(true)) return;
    // Looks at all turns, not just the one that is on, so a mistake shows before its day comes.
    for (const Json& rota : catalogue["promotions"]["rotas"].Items())
        for (const Json& turn : rota["turns"].Items())
            if (turn.Is<Json::Object>()) check(turn);
}

MessageList<EventInfo> GetRunningEvents(Call& call) { return GetEventsAt(call, call.now); }

std::optional<EventInfo> FindEvent(Call& call, EventInfoType type) {
    const std::string_view name = NameOf(type);
    // Compares the type's name in the catalogue and describes just the one that fits. The
    // catalogue's events go before the player's own.
    for (const HouseEvent& event : ListHouseEvents(call, call.now))
        if (event.info["type"].Text() == name) return event.Describe(call.now);
    for (const EventInfo& event : PersonalEvents(call))
        if (event.type == type && call.now < event.endTimestamp) return event;
    return {};
}

int64_t GetEventNumerator(Call& call, EventInfoType type) { return GetNumerator(FindEvent(call, type)); }

MessageList<EventInfo> GetShownEvents(Call& call) {
    MessageList<EventInfo> shown = GetRunningEvents(call);
    // Adds what ran a minute ago and isn't in the list yet. Just after a change of round both are
    // there, as 2007 and 1007, because each round has its own id; an event that still runs isn't
    // doubled.
    for (const EventInfo& event : GetEventsAt(call, call.now - SHOWN_AFTER_END))
        if (std::ranges::count(shown, event.id, &EventInfo::id) == 0) shown.push_back(event);
    return shown;
}

std::optional<EventInfo> FindShownEvent(Call& call, EventInfoType type, int id) {
    // 0 is no error: the request names no event. For other ids the type has to match as well, so
    // an event can't be used for something of another kind.
    if (id == 0) return {};
    for (const EventInfo& event : GetShownEvents(call))
        if (event.id == id && event.type == type) return event;
    throw Refusal{Error::INVALID_PURCHASE_ERROR};
}

int64_t GetShownNumerator(Call& call, EventInfoType type, int id) {
    return GetNumerator(FindShownEvent(call, type, id));
}

void StartEvent(Call& call, EventInfo event) {
    // Events that have ended are dropped here, so the kept list doesn't grow without end.
    MessageList<EventInfo> kept;
    for (const EventInfo& each : PersonalEvents(call))
        if (call.now < each.endTimestamp) kept.push_back(each);
    const Json& misc = call.catalogue.GetAnswer("LoginResponse")["values"]["misc"];
    // The count goes up with each event and isn't reset, so no two of a player's own share an id.
    // The caller's id, start and isPersonal are overwritten; type, end and constraints are his to
    // set.
    event.id = static_cast<int>(Whole(misc["PERSONAL_PASSIVE_EVENT_ID_OFFSET"]) + ++call.player.Number("events/count"));
    event.isPersonal = true;
    event.startTimestamp = call.now;
    kept.push_back(std::move(event));
    // Replaces the list, so a pointer from FindOwnEvent must not be used after this.
    PersonalEvents(call) = kept;
}

EventInfo* FindOwnEvent(Call& call, const std::function<bool(const EventInfo&)>& fits) {
    // The loop goes by reference, so the pointer leads to the kept event and not to a copy.
    for (EventInfo& event : PersonalEvents(call))
        if (call.now < event.endTimestamp && fits(event)) return &event;
    return nullptr;
}

}
