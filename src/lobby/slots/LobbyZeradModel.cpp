/*
 * Turns the lobby's state into the columns of the slot list. Slots are first joined with their
 * games and bonus messages into cells, then packed into long or double columns behind the banners.
 * The favourites are picked from the same cells and inserted last, since their place is counted
 * from the end of the banners.
 */
#include "lobby/slots/LobbyZeradModel.h"

#include <unordered_map>

#include "engine/base/Log.h"
#include "state/games/Games.h"
#include "state/games/SlotBanners.h"
#include "state/inbox/InAppMessages.h"
#include "wire/enums/Lobby.h"

namespace Korvane {

using namespace BlackboardQueryUtils;
using namespace ClientModels;

namespace {

using Columns = std::vector<LobbyZeradModel>;
using Cells = std::vector<LobbyZeradModel::Cell>;

Columns GetBannerColumns() {
    Columns columns;
    for (Blackboard* const group : GetSlotBannerGroupList()) {
        if (ReadValue<SlotBannerGroupType>(group, "slotBannerGroupType") != SlotBannerGroupType::PORTRAIT) continue;
        // A group without a valid notice gets no column, so the count of banner columns can be
        // lower than that of the groups.
        if (const auto notices = GetValidSlotBannerNoticeList(group); !notices.empty())
            columns.push_back({.itemType = LobbyZeradItemType::Banner_Portrait, .noticeList = notices});
    }
    return columns;
}

Cells GetMachineCells() {
    std::unordered_map<int, Blackboard*> games;
    for (Blackboard* const game : GameInfoList()) games.emplace(GetGameId(game), game);
    std::unordered_map<int, Blackboard*> messages;
    for (const auto& [gameId, message] : GetBonusIAMDict()) messages.emplace(gameId, message);

    Cells cells;
    for (Blackboard* const slot : SlotList()) {
        const int gameId = GetGameId(slot);
        // Looking up a missing key adds a null entry. An unknown game is therefore skipped here,
        // while a missing message simply stays null in the cell.
        if (games[gameId]) cells.push_back({slot, games[gameId], messages[gameId]});
        else Log::Warning("The lobby has a slot of the unknown game {}", gameId);
    }
    return cells;
}

Cells GetFavoriteCells(const Cells& machines) {
    Cells favorites;
    for (const int gameId : StateValue<List<int>>{"/favoriteSlotIdList"}()) {
        const auto cell =
            std::ranges::find(machines, gameId, [](const auto& each) { return GetGameId(each.slotInfo); });
        // Favourites keep the order of the player's list. One that isn't in the lobby, or has any
        // status but NONE, is passed over.
        if (cell != machines.end() && GetSlotStatus(cell->slotInfo) == SlotFlagStatusType::NONE)
            favorites.push_back(*cell);
    }
    return favorites;
}

}

std::vector<LobbyZeradModel> ArrangeSlotList() {
    Columns columns = GetBannerColumns();
    const size_t banners = columns.size();

    const Cells machines = GetMachineCells();
    bool hasRoom = false;  // in the last column, below a short tile
    for (const auto& cell : machines) {
        const bool isLong = ReadValue<bool>(cell.slotInfo, "flags/isLong");
        BlackboardUtils::SetOrCreateValue(cell.slotInfo, "isViewLong", isLong);
        // Short, long, short, short gives three columns: the first short one alone, the long one,
        // then the last two together. The lone one's second cell stays null, and its tile shows
        // nothing.
        if (hasRoom && !isLong) columns.back().cells[1] = cell;
        else columns.push_back({isLong ? LobbyZeradItemType::SlotSingle : LobbyZeradItemType::SlotDouble, {cell}});
        hasRoom = !hasRoom && !isLong;
    }

    const int place = StateValue<int>{"/favoriteSlotUiIndex", -1}();
    // Needs two favourites and uses the first two. With 2 banner columns and a place of 3 the
    // column goes to index 5, or to the end if there are fewer columns.
    if (const Cells favorites = GetFavoriteCells(machines); place >= 0 && favorites.size() >= 2)
        columns.insert(columns.begin() + std::min(banners + place, columns.size()),
                       {LobbyZeradItemType::FavoriteDouble, {favorites[0], favorites[1]}});
    return columns;
}

}
