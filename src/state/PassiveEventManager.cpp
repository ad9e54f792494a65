/*
 * Keeps activeEvents by id, with empty entries until their details arrive, and inactiveEvents
 * sorted by end. The common part of a server answer goes through UpdateEventCommon to
 * UpdateEventIDList, which ends what is no longer listed, makes entries for new ids and asks for
 * their details; UpdateEventInfoList then fills these and announces them. EndInTime runs beside
 * this and ends events by the clock. Both ways of ending go through End, which moves an event from
 * one store to the other. Queries by type check IsActive, so an event past its end doesn't count
 * even before End has run.
 */
#include "state/PassiveEventManager.h"

#include <algorithm>

#include "core/events/MessageDispatcher.h"
#include "engine/describe/Describe.h"
#include "net/KorvaneClientAPI.h"
#include "net/KorvaneHTTP.h"
#include "state/Changes.h"
#include "state/rules/NumberUtils.h"
#include "state/rules/TimeUtils.h"
#include "wire/enums/Lobby.h"
#include "wire/messages/Common.h"
#include "wire/messages/Event.h"

namespace Korvane {

using namespace ClientModels;

namespace {

EventRef FindForGame(int gameId, EventInfoType sale, EventInfoType multiply) {
    // The order matters: when a game has both, its sale is returned and its multiplier isn't.
    for (const EventInfoType type : {sale, multiply})
        for (const EventRef& event : PassiveEventManager::GetActiveEventInfoList(type))
            if (const int* const game = FindField<int>(event->constraints, "gameId"); game && *game == gameId)
                return event;
    return {};
}

// GetEvents returns a reference, so without a manager it needs an empty map that outlives the
// call.
const OrderedMap<int, EventRef> NO_EVENTS;

}

int IdOf(const EventRef& event) { return event ? event->id : 0; }
int64_t EndOf(const EventRef& event) { return event ? event->endTimestamp : 0; }

bool PassiveEventManager::IsActive(const EventRef& eventInfo) {
    // An end of 0 means that the event has no end. Only the end is checked, not a start.
    return eventInfo && (eventInfo->endTimestamp == 0 || eventInfo->endTimestamp > TimeUtils::GetTimeStamp());
}

const OrderedMap<int, EventRef>& PassiveEventManager::GetEvents() {
    return Instance() ? Instance()->activeEvents : NO_EVENTS;
}

int PassiveEventManager::GetActiveEventID(EventInfoType evtType) { return IdOf(GetActiveEventInfo(evtType)); }

EventRef PassiveEventManager::GetActiveEventInfo(EventInfoType evtType, bool allowInactive) {
    if (evtType == EventInfoType::UNKNOWN) return {};
    // Entries can still be empty here; IsActive is false for them and must come before the type is
    // read.
    for (const auto& [_, event] : GetEvents())
        if (IsActive(event) && event->type == evtType) return event;
    return allowInactive ? FindInactive([evtType](const EventInfo& event) { return event.type == evtType; })
                         : EventRef();
}

std::vector<EventRef> PassiveEventManager::GetActiveEventInfoList(EventInfoType evtType) {
    std::vector<EventRef> found;
    for (const auto& [_, event] : GetEvents())
        if (evtType != EventInfoType::UNKNOWN && IsActive(event) && event->type == evtType) found.push_back(event);
    return found;
}

EventRef PassiveEventManager::GetEventInfoFromID(int eventID, bool allowInactive) {
    const EventRef* const found = GetEvents().Find(eventID);
    // An entry without details counts as not found. The end isn't checked, so an event just past
    // its end can still be returned until End removes it.
    if (found && *found) return *found;
    return allowInactive ? FindInactive([eventID](const EventInfo& event) { return event.id == eventID; }) : EventRef();
}

EventRef PassiveEventManager::FindInactive(const std::function<bool(const EventInfo&)>& fits) {
    if (Instance())
        for (const EventRef& event : Instance()->inactiveEvents)
            if (fits(*event)) return event;
    return {};
}

EventRef PassiveEventManager::GetBonusEventInfo(int gameId) {
    return FindForGame(gameId, EventInfoType::BONUS_SALE, EventInfoType::BONUS_MULTIPLY);
}

EventRef PassiveEventManager::GetCoinBonusEventInfo(int gameId) {
    return FindForGame(gameId, EventInfoType::COIN_BONUS_SALE, EventInfoType::COIN_BONUS_MULTIPLY);
}

EventRef PassiveEventManager::GetPassiveEvent(ShopType shopType) {
    switch (shopType) {
    case ShopType::COIN:
    case ShopType::COIN_WITH_META_GAME:
    case ShopType::COIN_WITH_BOSS_RAIDERS:
    case ShopType::COIN_WITH_CLUB_ARENA: return GetActiveEventInfo(EventInfoType::COIN_SHOP_EVENT_MULTIPLY);
    case ShopType::GEM:
    case ShopType::GEM_WITH_META_GAME:
    case ShopType::GEM_WITH_BOSS_RAIDERS:
    case ShopType::GEM_WITH_CLUB_ARENA: return GetActiveEventInfo(EventInfoType::GEM_SHOP_EVENT_MULTIPLY);
    case ShopType::TIER_UP: return GetActiveEventInfo(EventInfoType::TIER_UP_SHOP_EVENT_MULTIPLY);
    default: return {};
    }
}

int64_t PassiveEventManager::GetEventInfoMultiplierNumerator(const EventRef& eventInfo) {
    return GetPromisedNumerator(IsActive(eventInfo) ? eventInfo : EventRef());
}

int64_t PassiveEventManager::GetPromisedNumerator(const EventRef& eventInfo) {
    // The first field that is there decides, so a multiplier goes before a sale. With neither, or
    // without an event, the global denominator stands for one time.
    if (eventInfo)
        for (const char* const field : {"multiplierNumerator", "saleNumerator"})
            if (const auto* const numerator = FindField<int64_t>(eventInfo->constraints, field)) return *numerator;
    return NumberUtils::GetGlobalDenominator();
}

double PassiveEventManager::GetEventInfoViewMultiplier(const EventRef& eventInfo) {
    if (!IsActive(eventInfo)) return 1;
    return NumberUtils::GetMultiplierFromNumerator(GetEventInfoMultiplierNumerator(eventInfo));
}

int64_t PassiveEventManager::GetEventInfoViewPercent(const EventRef& eventInfo) {
    if (!IsActive(eventInfo)) return 100;
    return NumberUtils::GetPercentFromNumerator(GetEventInfoMultiplierNumerator(eventInfo));
}

int64_t PassiveEventManager::GetEventInfoViewAddPercent(const EventRef& eventInfo) {
    if (!IsActive(eventInfo)) return 100;
    return NumberUtils::GetAdditionalPercent(GetEventInfoMultiplierNumerator(eventInfo));
}

int PassiveEventManager::GetEventInfoIndex(const EventRef& eventInfo) {
    if (IsActive(eventInfo))
        for (const char* const field : {"minMultiplierIndex", "productIndex"})
            if (const auto* const index = FindField<int>(eventInfo->constraints, field)) return *index;
    return 0;
}

void PassiveEventManager::AddEventInfoList(int64_t serverTimestamp, const MessageList<EventInfo>& events) {
    // UpdateEventInfo fills only ids that have an entry, so entries are made first. This needs the
    // same time check as UpdateEventInfoList, or an outdated list would leave empty entries
    // behind. It must also come before that call, which moves the time forward.
    if (serverTimestamp > lastInfoServerTimestamp)
        for (const EventInfo& event : events) activeEvents[event.id];
    UpdateEventInfoList(serverTimestamp, events);
}

void PassiveEventManager::UpdateEventInfoList(int64_t serverTimestamp, const MessageList<EventInfo>& events) {
    // An answer with the same time as the last one is dropped too.
    if (serverTimestamp <= lastInfoServerTimestamp) return;
    lastInfoServerTimestamp = serverTimestamp;
    for (const EventInfo& event : events) UpdateEventInfo(event);
}

void PassiveEventManager::UpdateEventInfo(const EventInfo& info) {
    EventRef* const place = activeEvents.Find(info.id);
    if (!place) return;  // it has ended meanwhile
    *place = info;
    // Sent each time details are taken, so listeners can get a start more than once for the same
    // event.
    MessageDispatcher::Dispatch(ON_PASSIVE_EVENT, {START_PASSIVE_EVENT, 0, info.type});
    Changes::Tell();
}

void PassiveEventManager::UpdateEventIDList(int64_t serverTimestamp, const List<int>& eventIDList) {
    // Ids and details have separate times. If ids of time 500 have been taken, details of time 500
    // must still get in; one shared time would drop them.
    if (serverTimestamp <= lastIDServerTimestamp) return;
    lastIDServerTimestamp = serverTimestamp;

    // End removes from activeEvents, so the ids are collected first and the map isn't changed
    // while it is walked.
    std::vector<int> ended;
    for (const auto& [id, event] : activeEvents)
        if (!eventIDList.Contains(id)) ended.push_back(id);
    for (const int id : ended) End(id);
    const int64_t oldest = TimeUtils::GetTimeStamp() - TimeUtils::ONE_DAY_MS;
    std::erase_if(inactiveEvents, [oldest](const EventRef& event) { return event->endTimestamp < oldest; });

    List<int> unknown;
    // Looking up a new id also makes its empty entry, which lets the details in later. An id whose
    // details haven't come is asked for again with the next newer list.
    for (const int id : eventIDList)
        if (!activeEvents[id]) unknown.push_back(id);
    if (unknown.empty()) return;
    KorvaneClientAPI::PassiveEventInfo({.eventIdList = unknown}, [](const EventResponse& response) {
        // The manager may be gone by the time the answer comes.
        if (Instance() && response.common)
            Instance()->UpdateEventInfoList(response.common->ongoingEventTimestamp, response.ongoingEventList);
    });
}

// The server tells of an end only with its next answer.
Routine PassiveEventManager::EndInTime() {
    constexpr int64_t LONGEST_WAIT = 1000;  // the clock may be set meanwhile
    while (true) {
        // The wait is cut to the nearest end: an event with 300 ms left gives 0.3 seconds, one
        // with 5000 ms left stays at the limit of 1 second. Empty entries and events without an
        // end don't shorten it.
        int64_t wait = LONGEST_WAIT;
        std::vector<int> ended;
        for (const auto& [id, event] : activeEvents)
            if (event && !IsActive(event)) ended.push_back(id);
            else if (EndOf(event) > 0) wait = std::min(wait, EndOf(event) - TimeUtils::GetTimeStamp());
        for (const int id : ended) End(id);
        co_await Seconds(static_cast<float>(wait) / 1000);
    }
}

void PassiveEventManager::End(int id) {
    const EventRef* const place = activeEvents.Find(id);
    if (!place) return;
    // The reference is copied because place points into the map and is of no use after the
    // removal. Removing comes before the message, so listeners that ask again no longer find the
    // event among the active ones.
    const EventRef event = *place;
    activeEvents.Remove(id);
    // An event whose details never came goes without a message and isn't kept.
    if (!event) return;
    AddInactiveEvent(event);
    MessageDispatcher::Dispatch(ON_PASSIVE_EVENT, {REFRESH_PASSIVE_EVENT, 0, id});
    Changes::Tell();
}

void PassiveEventManager::AddInactiveEvent(const EventRef& ended) {
    // Without an end there is nothing to sort by or to measure the day of keeping from.
    if (ended->endTimestamp == 0) return;
    // Keeps the list sorted: with ends at 100 and 300, one that ended at 200 goes between them.
    const auto isLater = [&](const EventRef& each) { return each->endTimestamp >= ended->endTimestamp; };
    inactiveEvents.insert(std::find_if(inactiveEvents.begin(), inactiveEvents.end(), isLater), ended);
}

void PassiveEventManager::UpdateEventCommon(const CommonResponse& common, int64_t) {
    UpdateEventIDList(common.ongoingEventTimestamp, common.ongoingEventIdList);
}

void PassiveEventManager::Clear() {
    activeEvents.clear();
    inactiveEvents.clear();
    // Back at 0, so that the first lists after a reset are taken even if their times are lower
    // than the last ones.
    lastIDServerTimestamp = lastInfoServerTimestamp = 0;
}

void PassiveEventManager::OnSystemEvent(const EventData& event) {
    if (event.name == "SystemReset") Clear();
}

void PassiveEventManager::OnCreate() {
    MessageDispatcher::Register("OnSystemEvent", Bind(this, &PassiveEventManager::OnSystemEvent));
    KorvaneHTTP::Instance()->commonHandler.Add(Bind(this, &PassiveEventManager::UpdateEventCommon));
}

void PassiveEventManager::OnDestroy() {
    MessageDispatcher::UnRegister("OnSystemEvent", Bind(this, &PassiveEventManager::OnSystemEvent));
    // The HTTP object may already be gone when this is destroyed.
    if (KorvaneHTTP::Instance())
        KorvaneHTTP::Instance()->commonHandler.Remove(Bind(this, &PassiveEventManager::UpdateEventCommon));
}

DESCRIBE(PassiveEventManager, Component)

}
