#pragma once

#include "engine/describe/Describe.h"
#include "state/PassiveEventManager.h"

namespace Korvane {

// The games around the slot machines. All below 100 are collecting games, and the number is the id of that game.
enum class MetaGameType {
    NONE,
    VIZAD_NIGHT,
    WORLD_TOUR,
    JOKERS_TABLE,
    RERORUZ_FURTUNE,
    BILLIONAIRE_BINGO,
    CLUB_KENO,
    SPORTS_LEAGUE,
    COOK,
    ROLLER_GHOSTER,
    LUCKY_FIVE = 100,
    SEASON_PASS,
    BOSS_RAIDERS,
    POKER_MASTERS,
    CLUB_ARENA,
    VIP_LOUNGE,
    SEASON_PASS_V2,
    INGAME_MISSION_DEAL_GAME,
    INGAME_MISSION_DEAL_USD_SPEND,
    INGAME_MISSION_DEAL_GEM_SPEND,
    INGAME_MISSION_DEAL_SEASON,
    GEM_JACKPOT,
    LEVEL_UP_DASH,
    BUILD_DREAM_SEASON,
    HIDDEN_OBJECTS,
    MERGE_CARD
};
ENUM_NAMES(MetaGameType, NONE, VIZAD_NIGHT, WORLD_TOUR, JOKERS_TABLE, RERORUZ_FURTUNE, BILLIONAIRE_BINGO, CLUB_KENO,
           SPORTS_LEAGUE, COOK, ROLLER_GHOSTER, LUCKY_FIVE, SEASON_PASS, BOSS_RAIDERS, POKER_MASTERS, CLUB_ARENA,
           VIP_LOUNGE, SEASON_PASS_V2, INGAME_MISSION_DEAL_GAME, INGAME_MISSION_DEAL_USD_SPEND,
           INGAME_MISSION_DEAL_GEM_SPEND, INGAME_MISSION_DEAL_SEASON, GEM_JACKPOT, LEVEL_UP_DASH, BUILD_DREAM_SEASON,
           HIDDEN_OBJECTS, MERGE_CARD)

// Which timed event of the server each meta-game is. Several of them are common ones: they share their screens and
// their state, and only one of them is on at a time.
namespace BlackboardQueryUtils {

// NONE and UNKNOWN for what has no counterpart, and for a collecting game while none is on.
MetaGameType EventInfoTypeToMetaGameType(ClientModels::EventInfoType fromType);
ClientModels::EventInfoType MetaGameTypeToEventInfoType(MetaGameType fromType);

constexpr bool IsCollectingGame(MetaGameType type) {
    return type > MetaGameType::NONE && type < MetaGameType::LUCKY_FIVE;
}
bool IsCommonMetaGame(MetaGameType type);
bool IsCommonMetaGame(ClientModels::EventInfoType type);  // the mission deals too
inline bool IsActiveMetaGameEvent(ClientModels::EventInfoType type) {
    return static_cast<bool>(PassiveEventManager::GetActiveEventInfo(type));
}
bool IsShareEnabled(const EventRef& eventInfo);
bool IsVivoDizuAlwaysActive();  // the season pass that goes on from one season to the next
bool IsMetaButtonForceLocked(MetaGameType type);
bool OpensWithMetaGames(MetaGameType type);  // others have a level of their own

// The event of the common meta-game.
EventRef GetMetaGameEventInfo(bool allowInactive);
inline EventRef GetMetaGameEventInfo(ClientModels::EventInfoType type, bool allowInactive) {
    return PassiveEventManager::GetActiveEventInfo(type, allowInactive);
}
// The events of those types that there are.
std::vector<EventRef> GetActiveEventInfoList(const List<ClientModels::EventInfoType>& types, bool allowInactive);
// The number that tells games of one type apart: of a collecting game its id, of a boss raid its theme, else 0.
int GetMetaGameId(const EventRef& eventInfo);

// The ids of the events of that type that are on.
List<int> GetEventIdList(ClientModels::EventInfoType type);
// Whether now is between its beginning and its end.
bool IsAvailablePassiveEvent(const EventRef& eventInfo);

}

}
