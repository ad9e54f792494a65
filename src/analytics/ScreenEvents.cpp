/*
 * Reports where the player goes in the app: entering events and metagames, clicking buttons and
 * icons, and the install with its campaign data. The senders turn their arguments into columns and
 * hand them to SendAE, several of them replacing empty texts and unset ids with null. The other
 * functions look up the active passive event and give its ids to callers that build their own
 * reports, such as the scratcher gift in the reward events.
 */
#include <ranges>

#include "analytics/BiEventUtils.h"
#include "state/metagames/MetaGames.h"
#include "wire/messages/Event.h"

namespace Korvane::BiEventUtils {

using namespace ClientModels;

namespace {

// "utm_source=a&gclid=b". Of two values for a key the first counts; nothing is unescaped.
Value GetReferrerData(std::string_view referrer, std::string_view key) {
    // An empty referrer has no parts, so the loop doesn't run and the result is an empty Value.
    for (const auto part : std::views::split(referrer, '&')) {
        const std::string_view pair(part.begin(), part.end());
        // The first '=' must stand right after the key, so "utm_sourcex=a" doesn't match
        // "utm_source". The last '=' must be the same one, so a pair whose value contains another
        // '=' is passed over. "gclid=" does match and gives an empty text, not an empty Value.
        if (pair.starts_with(key) && pair.find('=') == key.size() && pair.rfind('=') == key.size())
            return std::string(pair.substr(key.size() + 1));
    }
    return {};
}

}

void SendBiEventEnter(const std::string& enterType, const std::string& eventType, const std::string& contextId) {
    SendAE("client_event_enter", {{"enter_type", NullIfEmpty(enterType)},
                                  {"type", NullIfEmpty(eventType)},
                                  {"context_id", NullIfEmpty(contextId)}});
}

void SendBiClientClickButton(const std::string& buttonName, const std::string& contextId) {
    SendAE("client_click_button", {{"button_name", buttonName}, {"context_id", contextId}});
}

void SendClientInstall(const std::string& referrer) {
    Columns dict;
    // All six columns are set on every install; a key that the referrer lacks gets an empty Value.
    for (const char* const key : {"utm_source", "utm_medium", "utm_term", "utm_content", "utm_campaign", "gclid"})
        dict[key] = GetReferrerData(referrer, key);
    SendAE("client_install", dict);
}

void AppendCollectingGameEventData(Columns& dict) {
    const EventRef event = PassiveEventManager::GetActiveEventInfo(EventInfoType::COLLECTING_GAME, true);
    // Adds both columns or neither: there must be an event, and its constraints must be those of a
    // collecting game. The pointer leads into the event, so `event` has to stay in scope while it
    // is used.
    if (const auto* const game = event ? event->constraints.As<EventDataCollectingGame>() : nullptr)
        Append(dict,
               {{"collecting_game_id", game->collectingGameId}, {"collecting_game_name", game->collectingGameName}});
}

void AppendCollectingGameIds(Columns& dict) {
    const EventRef event = PassiveEventManager::GetActiveEventInfo(EventInfoType::COLLECTING_GAME, true);
    if (!event) return;
    const auto* const game = event->constraints.As<EventDataCollectingGame>();
    // Unlike AppendCollectingGameEventData, this reports the event even when its constraints are
    // of another type, with 0 as the game id.
    Append(dict, {{"collecting_game_event_id", event->id}, {"collecting_game_id", game ? game->collectingGameId : 0}});
}

MetaGamePassiveEventData GetMetaGamePassiveEventData(EventInfoType type, bool allowInactive) {
    const EventRef event = PassiveEventManager::GetActiveEventInfo(type, allowInactive);
    // Without an event the result is a default one, so callers need no null check of their own.
    if (!event) return {};
    return {LowerName(BlackboardQueryUtils::EventInfoTypeToMetaGameType(type)), event->id};
}

void SendClientEnterMeta(const std::string& metaType, const std::string& enterType, const std::string& metaSessionId,
                         int64_t passiveEventId, const std::string& metaDbId) {
    SendAE("client_enter_meta", {{"meta_type", metaType},
                                 {"enter_type", enterType},
                                 {"meta_session_id", metaSessionId},
                                 {"passive_event_id", NullUnless(passiveEventId >= 1, passiveEventId)},
                                 {"meta_db_id", NullIfEmpty(metaDbId)}});
}

void SendClientClickMetaIcon(const std::string& metaType, const std::string& placement, int64_t passiveEventId,
                             const std::string& metaDbId) {
    SendAE("client_click_meta_icon", {{"meta_type", metaType},
                                      {"placement", placement},
                                      {"passive_event_id", NullUnless(passiveEventId != 0, passiveEventId)},
                                      {"meta_db_id", NullIfEmpty(metaDbId)}});
}

void SendClientClickButtonInMeta(const std::string& metaType, const std::string& buttonName,
                                 const std::string& metaSessionId, int64_t passiveEventId, const std::string& pageName,
                                 const std::string& metaDbId) {
    SendAE("client_click_button_in_meta", {{"meta_type", metaType},
                                           {"button_name", buttonName},
                                           {"page_name", pageName},
                                           {"meta_session_id", metaSessionId},
                                           {"passive_event_id", NullUnless(passiveEventId >= 1, passiveEventId)},
                                           {"meta_db_id", NullIfEmpty(metaDbId)}});
}

}
