#pragma once

#include <functional>

#include "core/singleton/WeakComponentSingleton.h"
#include "engine/base/Dictionary.h"
#include "engine/time/Routine.h"
#include "graph/EventData.h"
#include "wire/codec/AnyMessage.h"
#include "wire/messages/Forward.h"

namespace Korvane {

using EventRef = ClientModels::Nested<ClientModels::EventInfo>;
// 0 without one.
int IdOf(const EventRef& event);
int64_t EndOf(const EventRef& event);

// The timed events that the server runs: multipliers, sales, boosters, seasons. Each answer of the server tells which
// are on, and what they bring is asked for when one is new. An ended one is still known for a day.
//
// It tells of those that begin and end on the channel "OnPassiveEvent", of an end at its very moment: whoever shows
// what an event brings shows it anew then. All questions can be asked without a manager too, and are answered as if
// nothing were on.
class PassiveEventManager : public WeakComponentSingleton<PassiveEventManager> {
    OBJECT(PassiveEventManager)

    static constexpr const char* ON_PASSIVE_EVENT = "OnPassiveEvent";
    static constexpr const char* START_PASSIVE_EVENT = "StartPassive";      // with its type
    static constexpr const char* REFRESH_PASSIVE_EVENT = "RefreshPassive";  // with the id of one that has ended

    static bool IsActive(const EventRef& eventInfo);
    static int GetActiveEventID(ClientModels::EventInfoType evtType);
    static EventRef GetActiveEventInfo(ClientModels::EventInfoType evtType, bool allowInactive = false);
    static std::vector<EventRef> GetActiveEventInfoList(ClientModels::EventInfoType evtType);
    static EventRef GetEventInfoFromID(int eventID, bool allowInactive = false);
    // The sale or the multiplier of a game's bonuses, for gems or coins.
    static EventRef GetBonusEventInfo(int gameId);
    static EventRef GetCoinBonusEventInfo(int gameId);
    // What multiplies a shop.
    static EventRef GetPassiveEvent(ClientModels::ShopType shopType);

    // What an event multiplies by, in the forms of NumberUtils. One time for whatever doesn't.
    static int64_t GetEventInfoMultiplierNumerator(const EventRef& eventInfo);
    // The same for one with which something was promised: that is kept, though the event may have ended.
    static int64_t GetPromisedNumerator(const EventRef& eventInfo);
    static double GetEventInfoViewMultiplier(const EventRef& eventInfo);
    static int64_t GetEventInfoViewPercent(const EventRef& eventInfo);
    static int64_t GetEventInfoViewAddPercent(const EventRef& eventInfo);
    // The place in a list of products that an event is about.
    static int GetEventInfoIndex(const EventRef& eventInfo);

    // What the login tells in full, and what other answers list. Nothing that is older than what is known.
    void AddEventInfoList(int64_t serverTimestamp, const ClientModels::MessageList<ClientModels::EventInfo>& events);
    void UpdateEventInfoList(int64_t serverTimestamp, const ClientModels::MessageList<ClientModels::EventInfo>& events);
    void UpdateEventIDList(int64_t serverTimestamp, const List<int>& eventIDList);
    void UpdateEventCommon(const ClientModels::CommonResponse& common, int64_t serverTime);
    void Clear();

    void OnCreate() override;
    void OnEnable() override { EndInTime(); }
    void OnDestroy() override;

private:
    static const OrderedMap<int, EventRef>& GetEvents();
    static EventRef FindInactive(const std::function<bool(const ClientModels::EventInfo&)>& fits);
    void UpdateEventInfo(const ClientModels::EventInfo& info);
    Routine EndInTime();
    void End(int id);
    void AddInactiveEvent(const EventRef& ended);
    void OnSystemEvent(const EventData& event);

    OrderedMap<int, EventRef> activeEvents;  // none while it isn't known yet what the event brings
    std::vector<EventRef> inactiveEvents;    // the first that ended first
    int64_t lastIDServerTimestamp = 0;
    int64_t lastInfoServerTimestamp = 0;
};

}
