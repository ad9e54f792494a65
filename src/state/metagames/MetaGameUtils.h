#pragma once

#include "state/Features.h"
#include "state/PassiveEventManager.h"
#include "state/PlayerRecord.h"
#include "state/metagames/MetaGameNames.h"
#include "wire/enums/Play.h"

// Which meta-games are on, and what keeps them closed.
namespace Korvane::MetaGameUtils {

using BlackboardQueryUtils::StateValue;

inline constexpr StateValue<bool> IsMetaEventLevelLock{"/values/misc/ENABLE_META_EVENT_LEVEL_LOCK"};

// The common meta-game, also while it is known after its end.
bool IsPlayingMetaGame();
int GetEventID();  // -1 without one
// Its own bundles, then the shared ones: each first that for the lobby. Those that it doesn't have are empty.
List<std::string> GetBundleNamesAll();

inline bool IsPlayingCollectingGame() {
    return BlackboardQueryUtils::IsActiveMetaGameEvent(ClientModels::EventInfoType::COLLECTING_GAME);
}
inline bool IsPlayingLuckyFive() {
    return BlackboardQueryUtils::IsActiveMetaGameEvent(ClientModels::EventInfoType::LUCKY_FIVE);
}

// How many kinds of pieces a collecting game has.
constexpr int CollectingGamePieceTypeCount(MetaGameType type) { return type == MetaGameType::JOKERS_TABLE ? 16 : 20; }

// Who can't play them yet sees them only where the server wants them seen with their lock.
inline bool AreMetaGamesShown() {
    return IsMetaEventLevelLock() || !BlackboardQueryUtils::IsLockedFeature(ClientModels::LockedFeatureType::META_GAME);
}
inline int GetMetaUnlockedLevel() {
    return BlackboardQueryUtils::GetFeatureMinLevel(ClientModels::LockedFeatureType::META_GAME);
}
inline bool IsMetaGameLevelLocked() {
    return IsMetaEventLevelLock() &&
           (BlackboardQueryUtils::GetMyLevel() < GetMetaUnlockedLevel() ||
            BlackboardQueryUtils::IsLockedFeature(ClientModels::LockedFeatureType::META_GAME));
}
// At which they open for the player; 0 once they have.
inline int GetLockedLevel() { return IsMetaGameLevelLocked() ? GetMetaUnlockedLevel() : 0; }

}
