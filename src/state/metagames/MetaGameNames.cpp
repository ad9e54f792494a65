/*
 * Turns a meta-game or its event into a display name, bundle names and the name of its in-game
 * button. FindName picks one column of the NAMES table, and GetId supplies the number that fills a
 * "{}" in it. The overloads that take an event pass its type and id on to those that take a type.
 * DescribeMetaGameEvent gathers the results for one event, and GetMetaGamePassiveEvent does so for
 * the one that is on and records its id in the state.
 */
#include "state/metagames/MetaGameNames.h"

#include <fmt/format.h>

#include <algorithm>

#include "core/text/StringTableUtils.h"
#include "engine/base/Log.h"
#include "engine/text/Utf8.h"
#include "state/Features.h"
#include "state/Lists.h"
#include "state/metagames/SeasonPass.h"
#include "wire/enums/Play.h"
#include "wire/messages/Common.h"

namespace Korvane::BlackboardQueryUtils {

using ClientModels::EventInfoType;
using StringTableUtils::GetGlobalText;
using enum MetaGameType;

namespace {

constexpr const char* COMMON_BUTTON = "Event Button In Game";

// Null is what nobody should ask for. "{}" is the id.
struct Names {
    MetaGameType type;
    const char* text;  // its key in the string table
    // These two columns are bundle names as such, not keys of the string table as text is.
    const char* contents;
    const char* common;
    const char* button;
};
// Boss raiders have no bundles here because GetMetaBundleName builds theirs before it turns to
// this table.
constexpr Names NAMES[] = {
    {LUCKY_FIVE, "LOBBY_EVENT_NAME_LUCKY_FIVE", "mglucky5contents0", "mglucky5common0", COMMON_BUTTON},
    {SEASON_PASS, "EPIC_PASS_NAME", "mgepicpasscontents", "mgepicpasscommon", COMMON_BUTTON},
    {BOSS_RAIDERS, "LOBBY_EVENT_NAME_BOSS_RAIDERS_{}", nullptr, nullptr, COMMON_BUTTON},
    {POKER_MASTERS, "POKER_MASTERS_META_NAME", "mgpokermasterscontents", "mgpokermasterscommon",
     "Vuzer Ozuzevi Event Button In Game"},
    {CLUB_ARENA, "CLUB_ARENA_NAME", "mgclubarenacontents", "mgclubarenacommon", COMMON_BUTTON},
    {VIP_LOUNGE, "VIP_LOUNGE_NAME", "mgviploungecontents", "mgviploungecommon", "Vip Lounge Event Button In Game"},
    {SEASON_PASS_V2, "EPIC_PASS_ALWAYS_NAME", "epicpassalways", "epicpassalways",
     "Vivo Dizu Always Event Button In Game"},
    {INGAME_MISSION_DEAL_GAME, "MISSION_DEAL_GAME_NAME", "", "", "Payment Challenge Game In Game Button"},
    {INGAME_MISSION_DEAL_USD_SPEND, "MISSION_DEAL_USD_NAME", "", "", "Payment Challenge Usd In Game Button"},
    {INGAME_MISSION_DEAL_GEM_SPEND, "MISSION_DEAL_GEM_NAME", "", "", "Payment Challenge Gem In Game Button"},
    {INGAME_MISSION_DEAL_SEASON, "MISSION_DEAL_SEASON_NAME", "", "", "Payment Challenge Season In Game Button"},
    {GEM_JACKPOT, "GEM_JACKPOT_NAME", "mggemjackpotcontents", "mggemjackpotcommon", "Gem Jackpot Event Button In Game"},
    {LEVEL_UP_DASH, nullptr, nullptr, nullptr, "Level Up Dash Event Button In Game"},
    {BUILD_DREAM_SEASON, "DOROD_OVUZUZ_META_NAME", "mgdorodovuzuzcontents{}", "mgdorodovuzuzcommon",
     "Dorod Ovuzuz Event Button In Game"},
    {HIDDEN_OBJECTS, "HIDDEN_OBJECTS_META_NAME", "mghiddenobjectscontents", "mghiddenobjectscommon",
     "Hidden Objects Event Button In Game"},
    {MERGE_CARD, "MERGE_CARD_META_NAME", nullptr, nullptr, nullptr},
};
// One row serves all collecting games, as only the id tells them apart. It stays out of NAMES
// since no single type could find it there.
constexpr Names COLLECTING_GAME{NONE, "LOBBY_EVENT_NAME_COLLECTABLE_{}", nullptr, nullptr, COMMON_BUTTON};

// The member pointer chooses the column, so one search and one error message serve the names, the
// bundles and the buttons.
const char* FindName(const char* operation, MetaGameType type, const char* Names::* name) {
    const Names* const listed = std::ranges::find(NAMES, type, &Names::type);
    const Names* const found = IsCollectingGame(type) ? &COLLECTING_GAME : listed == std::end(NAMES) ? nullptr : listed;
    // Only null counts as a failure. An empty string, as the mission deals have for their bundles,
    // is a valid answer and isn't logged.
    if (found && found->*name) return found->*name;
    Log::Error("BlackboardQueryUtilsMetaGameEvents.{} with {} failed. The type is undefined.", operation,
               Value(type).Text());
    // Never null, because callers build a std::string or a string_view from it.
    return "";
}

int GetId(MetaGameType type, int metaGameId) {
    // -1 means that no id was given; 0 is taken as an id.
    if (metaGameId != -1) return metaGameId;
    // The enum value of a collecting game is its id, which EventInfoTypeToMetaGameType relies on
    // in the other direction.
    if (IsCollectingGame(type)) return static_cast<int>(type);
    // Looks at inactive events too. The result is 0 for any type but boss raiders, or if no event
    // is known.
    return GetMetaGameId(PassiveEventManager::GetActiveEventInfo(MetaGameTypeToEventInfoType(type), true));
}

bool IsOfType(const EventRef& eventInfo, EventInfoType type) { return eventInfo && eventInfo->type == type; }

}

std::string GetMetaGameEventName(MetaGameType type, int metaGameId) {
    const std::string key = FindName("GetMetaGameEventName", type, &Names::text);
    // An id of 0 becomes 1, so boss raiders without a known event get the key
    // "LOBBY_EVENT_NAME_BOSS_RAIDERS_1".
    const int id = std::max(GetId(type, metaGameId), 1);  // that of an event which has just ended isn't known
    // The key is known only at run time, so fmt needs the runtime wrapper. A key without "{}"
    // simply ignores the id.
    return key.empty() ? "" : GetGlobalText(fmt::format(fmt::runtime(key), id));
}

std::string GetMetaGameEventName(EventInfoType eventType, int metaGameId) {
    // A given id names the collecting game directly. The conversion below would look for the
    // active event, which no longer helps once that game is over.
    const bool isCollecting = eventType == EventInfoType::COLLECTING_GAME && metaGameId > 0;
    return GetMetaGameEventName(
        isCollecting ? static_cast<MetaGameType>(metaGameId) : EventInfoTypeToMetaGameType(eventType), metaGameId);
}

std::string GetMetaGameEventName(const EventRef& eventInfo) {
    return eventInfo ? GetMetaGameEventName(eventInfo->type, GetMetaGameId(eventInfo)) : "";
}

std::string GetMetaBundleName(MetaGameType type, bool isContents, int metaGameId) {
    const int id = GetId(type, metaGameId);
    if (IsCollectingGame(type))
        return GetGlobalText(isContents ? "META_GAME_COLLECTING_GAME_ASSET_CONTENTS"
                                        : "META_GAME_COLLECTING_GAME_ASSET_COMMON") +
               std::to_string(id - 1);
    if (type == BOSS_RAIDERS)
        return GetGlobalText(isContents ? "BOSS_RAIDERS_ASSET_CONTENTS" : "BOSS_RAIDERS_ASSET_COMMON") +
               std::to_string(id);
    const char* const name = FindName("GetMetaBundleName", type, isContents ? &Names::contents : &Names::common);
    // Only a name with "{}" changes. The contents of BUILD_DREAM_SEASON, for which GetId finds 0
    // unless an id is given, become "mgdorodovuzuzcontents0".
    return fmt::format(fmt::runtime(name), id);
}

std::string GetMetaBundleName(const EventRef& eventInfo, bool isContents) {
    return eventInfo ? GetMetaBundleName(eventInfo->type, isContents, GetMetaGameId(eventInfo)) : "";
}

std::string GetSharedMetaBundleName(const EventRef& eventInfo, bool isContents) {
    if (IsOfType(eventInfo, EventInfoType::BOSS_RAIDERS))
        return GetGlobalText(isContents ? "BOSS_RAIDERS_ASSET_CONTENTS_SHARED" : "BOSS_RAIDERS_ASSET_COMMON_SHARED");
    if (IsOfType(eventInfo, EventInfoType::COLLECTING_GAME))
        return GetGlobalText(isContents ? "META_GAME_COLLECTING_GAME_ASSET_CONTENTS_SHARED"
                                        : "META_GAME_COLLECTING_GAME_ASSET_COMMON_SHARED");
    // DescribeMetaGameEvent leaves an empty name out of its list of bundles.
    return "";
}

List<std::string> GetMetaExtraBundlesName(const EventRef& eventInfo, bool isContents) {
    if (!IsOfType(eventInfo, EventInfoType::BOSS_RAIDERS) || !isContents) return {};
    // Theme 2 gives "mgbossraiderscharacter2".
    return {fmt::format("mgbossraiderscharacter{}", GetMetaGameId(eventInfo))};
}

std::string_view GetMetaGameInGameButtonName(MetaGameType type) {
    // The view points at a string literal, so it stays valid for the whole run.
    return FindName("GetMetaGameInGameButtonName", type, &Names::button);
}

List<std::string> GetMetaGameCommonWebImageList(const EventRef& eventInfo) {
    const bool isAlwaysOn = IsOfType(eventInfo, EventInfoType::SEASON_PASS_V2);
    if (!isAlwaysOn && !IsOfType(eventInfo, EventInfoType::SEASON_PASS)) return {};
    // The two passes keep their data in separate nodes, and the first picture has a different key
    // in each.
    Blackboard* const info = isAlwaysOn ? VivoDizuUtilsV2::VivoDizuInfo() : VivoDizuUtils::VivoDizuInfo();
    List<std::string> images;
    for (const char* const key :
         {isAlwaysOn ? "tabIconImageUrl" : "iconBigImageUrl", "pointIconImageUrl", "backgroundImageUrl"})
        if (const auto url = ReadValue<std::string>(info, key); !url.empty()) images.push_back(url);
    return images;
}

MetaGamePassiveEvent DescribeMetaGameEvent(const EventRef& event, bool isInGame, bool isContents,
                                           bool withExtraBundles) {
    if (!event) return {};
    // Designated initializers must keep the order in which the struct declares its fields.
    MetaGamePassiveEvent found{.bundleName = GetMetaBundleName(event, isContents),
                               .sharedBundleName = GetSharedMetaBundleName(event, isContents),
                               .iconAssetName = isInGame ? "In Game Button Scene" : "Lobby Button Scene",
                               .eventType = event->type,
                               .eventId = event->id,
                               .endTimestamp = event->endTimestamp,
                               .enableShare = IsShareEnabled(event),
                               .eventName = GetMetaGameEventName(event)};
    // The event's own bundle comes first, then the shared one, then the extras.
    found.bundles.push_back(found.bundleName);
    if (!found.sharedBundleName.empty()) found.bundles.push_back(found.sharedBundleName);
    if (withExtraBundles)
        for (const std::string& extra : GetMetaExtraBundlesName(event, isContents)) found.bundles.push_back(extra);
    return found;
}

MetaGamePassiveEvent GetMetaGamePassiveEvent(bool isInGame, bool isContents, bool withLock) {
    // With withLock set, the lock isn't even asked about and the event is described as usual.
    const bool isHidden = !withLock && IsLockedFeature(ClientModels::LockedFeatureType::META_GAME);
    MetaGamePassiveEvent found =
        DescribeMetaGameEvent(isHidden ? EventRef() : GetMetaGameEventInfo(false), isInGame, isContents, false);
    found.eventName = ToUpper(found.eventName);
    // Written in any case: while the games are locked or none is on, the default id 0 replaces the
    // earlier one.
    StateValue<int>{"/metaGameEventID"}.Set(found.eventId);
    return found;
}

}
