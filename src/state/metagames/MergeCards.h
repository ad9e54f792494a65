#pragma once

#include "blackboard/BlackboardTree.h"
#include "engine/files/Preferences.h"
#include "state/PassiveEventManager.h"
#include "state/StateValue.h"
#include "wire/enums/Event.h"
#include "wire/enums/Season.h"

// The album of cards that can be merged. Packs of them come as rewards. Cards are known by their indices.
namespace Korvane::MergeCardUtils {

using BlackboardQueryUtils::StateValue;

inline constexpr StateValue<ClientModels::MergeCardAlbumMode> Mode{"/mergeCardAlbumLobbyInfo/mode",
                                                                   ClientModels::MergeCardAlbumMode::UNKNOWN};
// It is open all the time, or while its event is on.
inline EventRef GetAlbumEvent() {
    if (Mode() != ClientModels::MergeCardAlbumMode::PASSIVE) return {};
    return PassiveEventManager::GetActiveEventInfo(ClientModels::EventInfoType::MERGE_CARD_ALBUM);
}
inline bool IsMergeCardAlbumActive() { return Mode() == ClientModels::MergeCardAlbumMode::ACTIVE || GetAlbumEvent(); }

// Set while a pack is being opened: if the game ends then, the player is told where the cards are.
inline constexpr const char* CARD_PACK_OPEN_KEY = "MERGE_CARD_ALBUM_CARD_PACK_OPEN";
inline bool SaveCardPackOpen() { return Preferences::Current().GetInt(CARD_PACK_OPEN_KEY) == 1; }
inline void SetSaveCardPackOpen(bool isOpen) { Preferences::Current().SetInt(CARD_PACK_OPEN_KEY, isOpen); }

inline constexpr StateValue<int> InventoryCardCount{"/mergeCardAlbumLobbyInfo/inventoryCardCount"};
void AddCardCount(int addCount);
inline constexpr StateValue<int> InventorySize{"/mergeCardAlbumLobbyInfo/inventorySize"};

// What only the album's own answers tell.
inline constexpr StateValue<Ref<Blackboard>> MergeCardAlbumInfo{"/mergeCardAlbumLobbyInfo"};
inline constexpr StateValue<BlackboardList> AlbumInfoList{"/mergeCardAlbumLobbyInfo/albumInfoList"};
inline constexpr StateValue<List<int>> InventoryCardList{"/mergeCardAlbumLobbyInfo/inventoryCardList"};
inline constexpr StateValue<List<int>> CollectedCardList{"/mergeCardAlbumLobbyInfo/collectedCardList"};
inline constexpr StateValue<int> TotalStar{"/mergeCardAlbumLobbyInfo/totalStar"};
inline constexpr StateValue<int> InventoryGemNeed{"/mergeCardAlbumLobbyInfo/expandInventoryGemNeed"};
constexpr int MERGE_CARD_INVENTORY_NONE_EXPAND_GEM = -1;  // that price once it can't grow
inline constexpr StateValue<bool> CollectAllEnabled{"/mergeCardAlbumLobbyInfo/collectAllEnabled"};
int64_t NextVideoAdsClaimTimestamp();

bool IsCollectedCard(int cardIndex);
bool IsCollectibleAllCard();    // any of the inventory
bool IsMergeCardAllPossible();  // there are three equal ones
bool HasAcquirableCollectReward(Blackboard* album);

// The device remembers what the player has seen: how many cards, how many copies of each, and the albums' stars.
inline constexpr const char* SEEN_COUNT_KEY = "MERGE_CARD_INVENTORY_COUNT";
void SaveInventoryCardList();
// As if he had seen all but those that a merge has added.
void SaveInventoryCardList(const ClientModels::MergeCardAlbumMergeAllCardsResponse& merged);
bool IsNewCard(int cardIndex);  // he has neither seen it there nor collected it
// For each card of the inventory, whether it is a copy beyond those.
List<bool> GetSaveCardNewBadge();
void SaveCollectedCardAlbums();
// For each album, whether it has more stars than those.
List<bool> GetSaveAlbumNewBadge();
// Whether a reward is ready, for the lobby, which doesn't know the albums.
void UpdateSaveAlbumRewardAcquirable();
// Whether there is anything for him in the album.
bool HasNews();

}
