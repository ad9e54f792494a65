#pragma once

#include "state/PassiveEventManager.h"
#include "state/StateValue.h"

// The album of cards that can be merged. Packs of them come as rewards.
namespace Korvane::MergeCardUtils {

using BlackboardQueryUtils::StateValue;

inline constexpr StateValue<ClientModels::MergeCardAlbumMode> Mode{"/mergeCardAlbumLobbyInfo/mode",
                                                                   ClientModels::MergeCardAlbumMode::UNKNOWN};
// It is open all the time, or while its event is on.
inline bool IsMergeCardAlbumActive() {
    using enum ClientModels::MergeCardAlbumMode;
    return Mode() == ACTIVE || (Mode() == PASSIVE &&
                                PassiveEventManager::GetActiveEventInfo(ClientModels::EventInfoType::MERGE_CARD_ALBUM));
}

inline constexpr StateValue<int> InventoryCardCount{"/mergeCardAlbumLobbyInfo/inventoryCardCount"};
inline void AddCardCount(int addCount) { InventoryCardCount.Set(InventoryCardCount() + addCount); }

}
