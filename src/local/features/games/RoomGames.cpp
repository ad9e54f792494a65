/*
 * Runs the community game of the room that the player sits in: it seats the others at the table,
 * lets them earn tickets and take spots, and tells the table's state on request. What the others
 * achieve reaches the player as announcements.
 */
#include "local/features/games/RoomGames.h"

#include "local/features/News.h"
#include "local/features/games/Seat.h"
#include "local/rounds/Community.h"

namespace Korvane::Local {

namespace {

constexpr int64_t LOOKS_TO_SPOT = 3;

// Callers check first that Seat is not 0, since TableOf refuses an id that is no machine's.
Rounds::Table TableOfRoom(Call& call) { return TableOf(call, static_cast<int>(Seat(call))); }

void TellStore(Call& call, const RoomStoreInfoRequest& request, RoomStoreInfoResponse& answer) {
    if (Seat(call) == 0) throw Refusal{Error::NOT_IN_ROOM_ERROR};
    answer.contents = Scrambled(call, Rounds::TellCommunity(TableOfRoom(call)), ReadContents(request.contents));
}

const Feature ROOM_GAMES{{"/v0/room/store_info", TellStore}};

}

void SeatInRoom(Call& call, const std::vector<std::string>& userIds) {
    if (Seat(call) != 0) Rounds::SeatPlayers(TableOfRoom(call), call.player.me.userId, userIds);
}

void PlayOnInRoom(Call& call, const std::string& userId) {
    if (Seat(call) == 0) return;
    const Rounds::Table table = TableOfRoom(call);
    if (Rounds::EarnTicket(table))
        Announce(call, PollType::COMMUNITY_GAME_TICKET_EARN,
                 PollDataCommunityGameTicketEarn{.userId = userId, .ticketCount = 1});
    // The count is kept with the player and isn't reset here on a change of room. With
    // LOOKS_TO_SPOT at 3, calls 3, 6 and 9 try for a spot and those between end here, after their
    // try for a ticket.
    if (++call.player.Number("rooms/looks") % LOOKS_TO_SPOT != 0) return;
    const Rounds::SpotTaking taking = Rounds::TakeSpot(table, userId);
    if (taking == Rounds::SpotTaking::NONE) return;
    Announce(call, PollType::CUSTOM_USER_IN_GAME_ACTION,
             PollDataCustomUserInGameAction{
                 .userId = userId,
                 .customUserInGameActionType = taking == Rounds::SpotTaking::BOARD_CLEARED
                                                   ? CustomUserInGameActionType::EMPTY_OUT_BOWL
                                                   : CustomUserInGameActionType::ACCUMULATE_BOWL});
}

}
