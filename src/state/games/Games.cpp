/*
 * Looks up games and their lobby slots, and keeps both up to date when the server sends changes. A
 * game's info holds its level, type and unlock status, while its slot holds the flags for status,
 * tag and size; the two are matched by game id. Many queries need both, such as the choice of a
 * random game. A featured slot passes through unlocking, updating and insertion before the lobby
 * hears of it. Image addresses are kept apart from the blackboard, in a map that lasts until it is
 * cleared.
 */
#include "state/games/Games.h"

#include <array>

#include "blackboard/MainBlackboard.h"
#include "copiers/ClientAPI2Blackboard.h"
#include "core/text/StringTableUtils.h"
#include "engine/base/Random.h"
#include "engine/object/SceneObject.h"
#include "events/EventSender.h"
#include "state/games/EarlyAccess.h"
#include "wire/messages/Lobby.h"
#include "wire/messages/Play.h"

namespace Korvane::BlackboardQueryUtils {

using namespace BlackboardUtils;
using namespace ClientModels;
using StringTableUtils::GetGlobalText;

namespace {

// Index 0 has the short image and index 1 the long one, so the values of LobbySlotImageType must
// keep to that order.
OrderedMap<int, std::array<std::string, 2>> slotWebImageURL;  // by game and LobbySlotImageType

}

std::string GetGameTitle(int gameID) { return ReadValue<std::string>(GetGameInfo(gameID), "gameTitle"); }

// Comes from the string table, and so doesn't need the game's info, unlike GetGameTitle.
std::string GetMetaGameTitle(int gameID) { return GetGlobalText("GAME_TITLE_" + std::to_string(gameID)); }

GameType GetGameType(int gameID) { return ReadValue(GetGameInfo(gameID), "gameType", GameType::UNKNOWN); }

Orientation GetGameOrientation(int gameID) {
    return ReadValue(GetGameInfo(gameID), "orientation", Orientation::PORTRAIT);
}

GameUnlockStatus GetGameUnlockStatus(int gameId) {
    return ReadValue(GetGameInfo(gameId), "unlockStatus", GameUnlockStatus::UNKNOWN);
}

int GetGameMinLevelRestriction(int gameId) { return ReadValue<int>(GetGameInfo(gameId), "minLevel"); }

void SetGameInfoStatusUnlocked(int gameId) {
    Blackboard* const game = GetGameInfo(gameId);
    SetOrCreateValue(game, "unlockStatus", GameUnlockStatus::UNLOCKED);
    // GetUnlockSlotInfoList looks at both values, but GetRandomGameID goes by the level alone, so
    // the status by itself wouldn't open the game there.
    SetOrCreateValue(game, "minLevel", 1);
}

void UpdateUnlockGameStatus(const GameInfo& gameInfo, const Slot& slotInfo) {
    // Only what is already known gets updated; neither a game nor a slot is added. Of the slot,
    // just the flags are taken over.
    if (Blackboard* const game = GetGameInfo(gameInfo.gameId)) ClientAPI2Blackboard::Serialize(game, gameInfo);
    if (Blackboard* const flags = ReadValue<Ref<Blackboard>>(GetSlotInfoBB(slotInfo.gameId), "flags"))
        ClientAPI2Blackboard::Serialize(flags, slotInfo.flags);
}

Blackboard* GetSlotInfoBB(int gameId, bool& isEarlyAccess) {
    // The early access list comes first, so a game in both lists yields its early access slot. The
    // flag is written on each call, which lets callers pass an uninitialized one.
    Blackboard* const slot = GetEarlyAccessSlotInfo(gameId);
    isEarlyAccess = slot;
    return slot ? slot : GetSlotInfoBB(gameId);
}

void UpdateSlotInfo(int gameId, const Nested<Slot>& slot) {
    bool isEarlyAccess;
    if (Blackboard* const known = GetSlotInfoBB(gameId, isEarlyAccess)) ClientAPI2Blackboard::Serialize(known, slot);
}

SlotFlagStatusType GetSlotStatus(Blackboard* slot) {
    return ReadValue(slot, "flags/status", SlotFlagStatusType::UNKNOWN);
}

SlotFlagTagType GetSlotFlagTagType(int gameId) {
    return ReadValue(GetSlotInfoBB(gameId), "flags/tag", SlotFlagTagType::UNKNOWN);
}

SlotFlagTagType GetSlotDisplayFlagTagType(int gameId, bool isFavorite) {
    return isFavorite ? SlotFlagTagType::NONE : GetSlotFlagTagType(gameId);
}

bool IsPlayableSlot(int gameID) {
    bool isEarlyAccess;
    return GetSlotStatus(GetSlotInfoBB(gameID, isEarlyAccess)) == SlotFlagStatusType::NONE;
}

int GetSlotListIndex(int gameId) {
    Blackboard* const slot = GetSlotInfoBB(gameId);
    return slot ? SlotList().IndexOf(slot) : -1;
}

int GetSlotDisplayIndex(int game_id, bool isFavorite) {
    const int listIndex = GetSlotListIndex(game_id);
    const int cell = StateValue<int>{"/favoriteSlotUiIndex", -1}();
    const auto favorites = StateValue<List<int>>{"/favoriteSlotIdList"}();
    if (cell < 0 || favorites.size() < 2) return listIndex;
    // The first two favorites fill the cells from the given one on, and push the rest back by two.
    // With cell 4, index 3 stays, index 4 becomes 6, and the second favorite shows at 5. Without a
    // cell, or with fewer than two favorites, the list order holds.
    if (!isFavorite) return listIndex < cell ? listIndex : listIndex + 2;
    const int place = favorites.IndexOf(game_id);
    return place == 0 || place == 1 ? cell + place : listIndex;
}

BlackboardList GetUnlockSlotInfoList(int beforeLevel, int currentLevel) {
    auto unlocked = BlackboardList::Empty();
    for (Blackboard* const slot : SlotList()) {
        const int level = GetGameMinLevelRestriction(GetGameId(slot));
        const SlotFlagStatusType status = GetSlotStatus(slot);
        const bool isWaiting = status == SlotFlagStatusType::NONE || status == SlotFlagStatusType::EARLY_ACCESS;
        // The old level is excluded and the new one included: going from 5 to 8 returns games for
        // 6, 7 and 8. Games unlocked by other means are left out.
        if (isWaiting && beforeLevel < level && level <= currentLevel &&
            GetGameUnlockStatus(GetGameId(slot)) != GameUnlockStatus::UNLOCKED)
            unlocked.push_back(slot);
    }
    return unlocked;
}

int GetRandomGameID(int ignoreGameID, int level) {
    std::vector<int> games;
    for (Blackboard* const slot : SlotList()) {
        const int gameId = GetGameId(slot);
        if (gameId != ignoreGameID && GetSlotStatus(slot) == SlotFlagStatusType::NONE &&
            GetGameMinLevelRestriction(gameId) <= level)
            games.push_back(gameId);
    }
    return games.empty() ? -1 : games[Random::Range(0, static_cast<int>(games.size()))];
}

void ClearGameAndSlotInfos() { slotWebImageURL.clear(); }

void UpdateGameAndSlotInfoFromLobby() {
    for (Blackboard* const game : GameInfoList())
        if (!slotWebImageURL.Contains(GetGameId(game)))
            slotWebImageURL[GetGameId(game)] = {ReadValue<std::string>(game, "shortImageUrl"),
                                                ReadValue<std::string>(game, "longImageUrl")};
}

std::string GetGameWebImageURL(int gameID, LobbySlotImageType imageType) {
    const auto* const images = slotWebImageURL.Find(gameID);
    return images ? images->at(static_cast<size_t>(imageType)) : "";
}

void SetReceiveUAFeaturedSlot(const Nested<Slot>& recvSlot) {
    if (!recvSlot) return;
    SetGameInfoStatusUnlocked(recvSlot->gameId);
    UpdateSlotInfo(recvSlot->gameId, recvSlot);
    // The result doesn't matter here: the event below is sent even if the slot was already in
    // place. It comes last so that its receivers find the lists complete.
    SetInsertUAFeaturedZerad(recvSlot);
    EventSender::SendGlobalMetaEvent({"UpdateUAFeaturedSlot", 0, recvSlot});
}

bool SetInsertUAFeaturedZerad(const Nested<Slot>& insertSlot) {
    const auto slots = SlotList();
    if (!insertSlot || slots.empty() || GetGameId(slots[0]) == insertSlot->gameId) return false;
    // The featured slots are the long ones at the top.
    const auto isFeatured = [](Blackboard* slot) { return ReadValue<bool>(slot, "flags/isLong"); };
    const auto end = std::find_if_not(slots.begin(), slots.end(), isFeatured);
    const auto isOfGame = [&](Blackboard* slot) { return GetGameId(slot) == insertSlot->gameId; };
    // Nothing is inserted if the game is already among the featured slots, or if all slots are
    // featured. With none featured, the range before end is empty and the insertion goes ahead.
    if (end == slots.end() || std::any_of(slots.begin(), end, isOfGame)) return false;

    if (!insertSlot->flags) insertSlot->flags = SlotFlags();
    // Set before the slot is serialized, so that the stored entry counts as featured in the next
    // call. It changes the caller's own slot, which the event then carries.
    insertSlot->flags->isLong = true;
    Blackboard* const added = ClientAPI2Blackboard::SerializeToListEnd(MainBlackboard::Get(), "slotList", insertSlot);
    // The new entry was appended, and this moves it to the front while the others keep their
    // order: A B C N becomes N A B C. It relies on slots sharing its elements with the stored
    // list.
    std::rotate(slots.begin(), slots.end() - 1, slots.end());
    // Gives the scene object the same first place as the entry has in the list.
    added->sceneObject->SetIndex(0);
    return true;
}

std::string GetWinText(const std::string& winType) {
    // Two lookups: the format completed with the win type gives a key, and that key gives the
    // text.
    return GetGlobalText(GetGlobalText("WIN_TEXT_FORMAT", {winType}));
}

}
