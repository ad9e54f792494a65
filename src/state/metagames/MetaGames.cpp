/*
 * Translates between event types and meta-games, sorts the games into groups, and finds the events
 * behind them. Most pairs stand in COUNTERPARTS, which is read in both directions. Collecting
 * games take another way: they share one event type, and the id in the event's constraints is the
 * MetaGameType itself. Events come from PassiveEventManager on each call, so the answers follow
 * what is on at the moment.
 */
#include "state/metagames/MetaGames.h"

#include "state/metagames/MetaGameUtils.h"
#include "state/metagames/VipLounge.h"
#include "state/rules/TimeUtils.h"
#include "wire/messages/Event.h"

namespace Korvane::BlackboardQueryUtils {

using ClientModels::EventInfoType;

namespace {

// Searched from either side with the first match winning, so a value should appear only once in
// its column. Types without a row become NONE or UNKNOWN.
constexpr std::pair<EventInfoType, MetaGameType> COUNTERPARTS[] = {
    {EventInfoType::LUCKY_FIVE, MetaGameType::LUCKY_FIVE},
    {EventInfoType::SEASON_PASS, MetaGameType::SEASON_PASS},
    {EventInfoType::BOSS_RAIDERS, MetaGameType::BOSS_RAIDERS},
    {EventInfoType::POKER_MASTERS, MetaGameType::POKER_MASTERS},
    {EventInfoType::CLUB_ARENA, MetaGameType::CLUB_ARENA},
    {EventInfoType::VIP_LOUNGE, MetaGameType::VIP_LOUNGE},
    {EventInfoType::SEASON_PASS_V2, MetaGameType::SEASON_PASS_V2},
    {EventInfoType::MISSION_DEAL_GAME, MetaGameType::INGAME_MISSION_DEAL_GAME},
    {EventInfoType::MISSION_DEAL_USD_SPEND, MetaGameType::INGAME_MISSION_DEAL_USD_SPEND},
    {EventInfoType::MISSION_DEAL_GEM_SPEND, MetaGameType::INGAME_MISSION_DEAL_GEM_SPEND},
    {EventInfoType::SEASON_SYMBOL, MetaGameType::INGAME_MISSION_DEAL_SEASON},
    {EventInfoType::GEM_JACKPOT, MetaGameType::GEM_JACKPOT},
    {EventInfoType::LEVEL_UP_DASH, MetaGameType::LEVEL_UP_DASH},
    {EventInfoType::BUILD_DREAM_SEASON, MetaGameType::BUILD_DREAM_SEASON},
};

}

MetaGameType EventInfoTypeToMetaGameType(EventInfoType fromType) {
    if (fromType == EventInfoType::COLLECTING_GAME)
        return static_cast<MetaGameType>(GetMetaGameId(PassiveEventManager::GetActiveEventInfo(fromType)));
    for (const auto& [event, game] : COUNTERPARTS)
        if (event == fromType) return game;
    return MetaGameType::NONE;
}

EventInfoType MetaGameTypeToEventInfoType(MetaGameType fromType) {
    if (IsCollectingGame(fromType)) return EventInfoType::COLLECTING_GAME;
    for (const auto& [event, game] : COUNTERPARTS)
        if (game == fromType) return event;
    return EventInfoType::UNKNOWN;
}

bool IsCommonMetaGame(MetaGameType type) {
    // The same five kinds that GetMetaGameEventInfo searches; a change to one list concerns the
    // other.
    return IsCollectingGame(type) || type == MetaGameType::LUCKY_FIVE || type == MetaGameType::SEASON_PASS ||
           type == MetaGameType::BOSS_RAIDERS || type == MetaGameType::CLUB_ARENA;
}

bool IsCommonMetaGame(EventInfoType type) {
    const MetaGameType game = EventInfoTypeToMetaGameType(type);
    return IsCommonMetaGame(game) ||
           (game >= MetaGameType::INGAME_MISSION_DEAL_GAME && game <= MetaGameType::INGAME_MISSION_DEAL_SEASON);
}

bool IsShareEnabled(const EventRef& eventInfo) {
    return eventInfo && eventInfo->type == EventInfoType::COLLECTING_GAME;
}

bool IsVivoDizuAlwaysActive() {
    return StateValue<bool>{"/values/misc/ENABLE_SEASON_PASS_V2"}() &&
           IsActiveMetaGameEvent(EventInfoType::SEASON_PASS_V2);
}

bool IsMetaButtonForceLocked(MetaGameType type) {
    return (type == MetaGameType::VIP_LOUNGE || type == MetaGameType::BUILD_DREAM_SEASON) &&
           VipLounge::Utils::IsEnded();
}

bool OpensWithMetaGames(MetaGameType type) { return IsCommonMetaGame(type) || type == MetaGameType::GEM_JACKPOT; }

EventRef GetMetaGameEventInfo(bool allowInactive) {
    // The order is the priority: if a collecting game and a season pass are both found, the
    // collecting game is returned.
    for (const EventInfoType type :
         {EventInfoType::COLLECTING_GAME, EventInfoType::LUCKY_FIVE, EventInfoType::SEASON_PASS,
          EventInfoType::BOSS_RAIDERS, EventInfoType::CLUB_ARENA})
        if (const EventRef found = PassiveEventManager::GetActiveEventInfo(type, allowInactive)) return found;
    return {};
}

std::vector<EventRef> GetActiveEventInfoList(const List<EventInfoType>& types, bool allowInactive) {
    std::vector<EventRef> events;
    // Keeps the order of the given types, with at most one event for each; types without an event
    // leave no gap.
    for (const EventInfoType type : types)
        if (const EventRef found = PassiveEventManager::GetActiveEventInfo(type, allowInactive))
            events.push_back(found);
    return events;
}

int GetMetaGameId(const EventRef& eventInfo) {
    if (!eventInfo) return 0;
    const bool isRaid = eventInfo->type == EventInfoType::BOSS_RAIDERS;
    if (!isRaid && eventInfo->type != EventInfoType::COLLECTING_GAME) return 0;
    // The two types keep their id under different keys in the constraints.
    const int* const id = ClientModels::FindField<int>(eventInfo->constraints, isRaid ? "themeId" : "collectingGameId");
    // A missing field gives 0, the same as no event, so callers can take 0 as having no id.
    return id ? *id : 0;
}

List<int> GetEventIdList(EventInfoType type) {
    auto ids = List<int>::Empty();
    for (const EventRef& event : PassiveEventManager::GetActiveEventInfoList(type)) ids.push_back(event->id);
    return ids;
}

bool IsAvailablePassiveEvent(const EventRef& eventInfo) {
    return eventInfo && TimeUtils::IsAvailableTimestamp(eventInfo->startTimestamp, eventInfo->endTimestamp);
}

}
