#pragma once

#include "state/StateValue.h"

// The album of cards that can be merged. Packs of them come as rewards.
namespace Korvane::MergeCardUtils {

using BlackboardQueryUtils::StateValue;

inline constexpr StateValue<int> InventoryCardCount{"/mergeCardAlbumLobbyInfo/inventoryCardCount"};
inline void AddCardCount(int addCount) { InventoryCardCount.Set(InventoryCardCount() + addCount); }

}
