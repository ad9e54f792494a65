/*
 * Answers whether the common meta-game can be played, and gives its event id and bundles, each
 * time from a fresh GetMetaGameEventInfo(true).
 */
#include "state/metagames/MetaGameUtils.h"

#include "wire/messages/Common.h"

namespace Korvane::MetaGameUtils {

using namespace BlackboardQueryUtils;

bool IsPlayingMetaGame() {
    return GetMetaGameEventInfo(true) && !IsLockedFeature(ClientModels::LockedFeatureType::META_GAME);
}

int GetEventID() {
    const EventRef event = GetMetaGameEventInfo(true);
    return event ? event->id : -1;
}

List<std::string> GetBundleNamesAll() {
    // Fetched once, so all four names belong to the same event.
    const EventRef event = GetMetaGameEventInfo(true);
    return {GetMetaBundleName(event, false), GetMetaBundleName(event, true), GetSharedMetaBundleName(event, false),
            GetSharedMetaBundleName(event, true)};
}

}
