#pragma once

#include "state/Lists.h"
#include "state/StateValue.h"
#include "wire/codec/AnyMessage.h"
#include "wire/messages/Forward.h"

// The games that there are, "/gameInfoList", and their slots in the lobby, "/slotList". Both come with the lobby. What
// isn't listed has no title, an UNKNOWN type and status, and no restriction.
namespace Korvane::BlackboardQueryUtils {

inline constexpr StateValue<BlackboardList> GameInfoList{"/gameInfoList"};
inline constexpr StateValue<BlackboardList> SlotList{"/slotList"};

inline int GetGameId(Blackboard* slot) { return ReadValue<int>(slot, "gameId"); }
inline Blackboard* GetGameInfo(int gameId) { return FindElement(GameInfoList(), "gameId", gameId); }
std::string GetGameTitle(int gameID);
std::string GetMetaGameTitle(int gameID);  // of the string table
ClientModels::GameType GetGameType(int gameID);
ClientModels::Orientation GetGameOrientation(int gameID);
ClientModels::GameUnlockStatus GetGameUnlockStatus(int gameId);
int GetGameMinLevelRestriction(int gameId);
void SetGameInfoStatusUnlocked(int gameId);
void UpdateUnlockGameStatus(const ClientModels::GameInfo& gameInfo, const ClientModels::Slot& slotInfo);

inline Blackboard* GetSlotInfoBB(int gameId) { return FindElement(SlotList(), "gameId", gameId); }
// The game's slot among those of early access, if it has one, else that of the lobby.
Blackboard* GetSlotInfoBB(int gameId, bool& isEarlyAccess);
void UpdateSlotInfo(int gameId, const ClientModels::Nested<ClientModels::Slot>& slot);
// UNKNOWN for a slot without flags.
ClientModels::SlotFlagStatusType GetSlotStatus(Blackboard* slot);
ClientModels::SlotFlagTagType GetSlotFlagTagType(int gameId);
ClientModels::SlotFlagTagType GetSlotDisplayFlagTagType(int gameId, bool isFavorite);
bool IsPlayableSlot(int gameID);

// Its place in the list, and on the screen, where the two favorite games share a cell. -1 when it has none.
int GetSlotListIndex(int gameId);
int GetSlotDisplayIndex(int game_id, bool isFavorite);

// The slots that the levels after the first one, up to the other, have opened.
BlackboardList GetUnlockSlotInfoList(int beforeLevel, int currentLevel);
// Another game that can be played at that level, or -1.
int GetRandomGameID(int ignoreGameID, int level);

// Pictures of the games. What the first lobby since the login has told holds until the next login.
enum class LobbySlotImageType { SMALL, BIG };
void ClearGameAndSlotInfos();
void UpdateGameAndSlotInfoFromLobby();
std::string GetGameWebImageURL(int gameID, LobbySlotImageType imageType);

// The slot that an advertisement has promised: it opens, and comes first in the lobby unless it is featured there.
void SetReceiveUAFeaturedSlot(const ClientModels::Nested<ClientModels::Slot>& recvSlot);
bool SetInsertUAFeaturedZerad(const ClientModels::Nested<ClientModels::Slot>& insertSlot);

std::string GetWinText(const std::string& winType);
inline constexpr StateValue<bool> IsBuyABonusEventPercentText{"/values/misc/ENABLE_SHOW_PERCENTAGE_BUY_A_BONUS"};

}
