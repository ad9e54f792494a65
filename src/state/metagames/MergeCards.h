#pragma once

#include "blackboard/BlackboardTree.h"
#include "engine/files/Preferences.h"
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

// Set while a pack is being opened: if the game ends then, the player is told where the cards are.
inline constexpr const char* CARD_PACK_OPEN_KEY = "MERGE_CARD_ALBUM_CARD_PACK_OPEN";
inline bool SaveCardPackOpen() { return Preferences::Current().GetInt(CARD_PACK_OPEN_KEY) == 1; }
inline void SetSaveCardPackOpen(bool isOpen) { Preferences::Current().SetInt(CARD_PACK_OPEN_KEY, isOpen); }

inline constexpr StateValue<int> InventoryCardCount{"/mergeCardAlbumLobbyInfo/inventoryCardCount"};
inline void AddCardCount(int addCount) { InventoryCardCount.Set(InventoryCardCount() + addCount); }

// What the album's screen has learnt of it. Cards are known by their indices.
inline constexpr StateValue<Ref<Blackboard>> MergeCardAlbumInfo{"/mergeCardAlbumLobbyInfo"};
inline constexpr StateValue<BlackboardList> AlbumInfoList{"/mergeCardAlbumLobbyInfo/albumInfoList"};
inline constexpr StateValue<BlackboardList> MergeInfoList{"/mergeCardAlbumLobbyInfo/mergeInfoList"};
inline constexpr StateValue<List<int>> InventoryCardList{"/mergeCardAlbumLobbyInfo/inventoryCardList"};
inline constexpr StateValue<List<int>> AddedCollectedCardList{"/mergeCardAlbumLobbyInfo/addedCollectedCardList"};
inline constexpr StateValue<int> InventorySize{"/mergeCardAlbumLobbyInfo/inventorySize"};
inline constexpr StateValue<int> InventoryGemNeed{"/mergeCardAlbumLobbyInfo/expandInventoryGemNeed"};
constexpr int MERGE_CARD_INVENTORY_NONE_EXPAND_GEM = -1;  // that price once it can't grow

// The device remembers how many copies of each card the player has seen.
void SaveInventoryCardList();
// For each card of the inventory, whether it is a copy beyond those.
List<bool> GetSaveCardNewBadge();

}
