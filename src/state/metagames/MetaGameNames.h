#pragma once

#include "state/metagames/MetaGames.h"
#include "wire/enums/Event.h"

// What the meta-games are called, and the bundles and templates that show them. Where an id tells games of one type
// apart, it is that of the event unless another is given. What a meta-game doesn't have is empty.
namespace Korvane::BlackboardQueryUtils {

std::string GetMetaGameEventName(MetaGameType type, int metaGameId = -1);
std::string GetMetaGameEventName(const EventRef& eventInfo);
// Also of an event that is over.
std::string GetMetaGameEventName(ClientModels::EventInfoType eventType, int metaGameId);
inline std::string GetMetaGameEventName() { return GetMetaGameEventName(GetMetaGameEventInfo(true)); }

// Each has a bundle for the game itself, and one that the lobby and the slot machines need.
std::string GetMetaBundleName(MetaGameType type, bool isContents, int metaGameId = -1);
std::string GetMetaBundleName(const EventRef& eventInfo, bool isContents);
inline std::string GetMetaBundleName(ClientModels::EventInfoType eventType, bool isContents, int metaGameId) {
    return GetMetaBundleName(EventInfoTypeToMetaGameType(eventType), isContents, metaGameId);
}
inline std::string GetMetaBundleName(bool isContents) {
    return GetMetaBundleName(GetMetaGameEventInfo(true), isContents);
}
// What all boss raids, or all collecting games, have in common.
std::string GetSharedMetaBundleName(const EventRef& eventInfo, bool isContents);
// Others that a game needs. None for most.
List<std::string> GetMetaExtraBundlesName(const EventRef& eventInfo, bool isContents);

std::string_view GetMetaGameInGameButtonName(MetaGameType type);
// The pictures of a season pass that its button shows, to be fetched before.
List<std::string> GetMetaGameCommonWebImageList(const EventRef& eventInfo);

// All that a button of the common meta-game needs to know.
struct MetaGamePassiveEvent {
    std::string bundleName, sharedBundleName;
    std::string iconAssetName;
    ClientModels::EventInfoType eventType = ClientModels::EventInfoType::UNKNOWN;
    int eventId = 0;
    int64_t endTimestamp = 0;
    bool enableShare = false;
    std::string eventName;
    List<std::string> bundles;
};
// Empty without an event.
MetaGamePassiveEvent DescribeMetaGameEvent(const EventRef& event, bool isInGame, bool isContents,
                                           bool withExtraBundles);
// The one that is on, of which requests tell the server from now on. Empty while they are locked, unless it is to be
// seen with its lock.
MetaGamePassiveEvent GetMetaGamePassiveEvent(bool isInGame, bool isContents, bool withLock);

}
