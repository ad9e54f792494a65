#pragma once

#include "state/Features.h"
#include "state/PassiveEventManager.h"
#include "state/PlayerRecord.h"
#include "state/metagames/MetaGames.h"

// What keeps the meta-games closed.
namespace Korvane::MetaGameUtils {

using BlackboardQueryUtils::StateValue;

inline constexpr StateValue<bool> IsMetaEventLevelLock{"/values/misc/ENABLE_META_EVENT_LEVEL_LOCK"};

// How many kinds of pieces a collecting game has.
constexpr int CollectingGamePieceTypeCount(MetaGameType type) { return type == MetaGameType::JOKERS_TABLE ? 16 : 20; }

inline int GetMetaUnlockedLevel() {
    return BlackboardQueryUtils::GetFeatureMinLevel(ClientModels::LockedFeatureType::META_GAME);
}
inline bool IsMetaGameLevelLocked() {
    return IsMetaEventLevelLock() &&
           (BlackboardQueryUtils::GetMyLevel() < GetMetaUnlockedLevel() ||
            BlackboardQueryUtils::IsLockedFeature(ClientModels::LockedFeatureType::META_GAME));
}
// Whether the season pass that is always on is indeed on.
inline bool IsVivoDizuAlwayslLock() {
    return StateValue<bool>{"/values/misc/ENABLE_SEASON_PASS_V2"}() &&
           PassiveEventManager::GetActiveEventInfo(ClientModels::EventInfoType::SEASON_PASS_V2);
}

}
