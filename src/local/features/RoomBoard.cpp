/*
 * Connects the machine at which the player sits with the room around it. It answers requests for
 * the shared contents, gives the table the player's id when he enters, and lets a neighbour earn a
 * ticket or take a spot. The table holds the state of the game, while the client learns of a
 * neighbour's deeds through Announce. A seat of 0 means that there is no table to work on.
 */
#include "local/features/RoomBoard.h"

#include "local/features/News.h"
#include "local/features/Seat.h"
#include "local/rounds/Community.h"
#include "local/rounds/Tickets.h"

// The contents that the players of a room share.
namespace Korvane::Local {

namespace {

constexpr int64_t LOOKS_TO_SPOT = 3;

void TellStore(Call& call, const RoomStoreInfoRequest& request, RoomStoreInfoResponse& answer) {
    if (Seat(call) == 0) throw Refusal{Error::NOT_IN_ROOM_ERROR};
    const Rounds::Table table = TableOf(call, static_cast<int>(Seat(call)));
    answer.contents = Scrambled(call, Rounds::TellCommunity(table), ReadContents(request.contents));
}

void NamePlayer(Call& call, RoomEnterResponseV4&) {
    Rounds::SetPlayer(TableOf(call, static_cast<int>(Seat(call))), call.player.me.userId);
}

const Feature ROOM_BOARD{{"/v0/room/store_info", TellStore}, {NamePlayer}};

}

void SeatInRoom(Call& call, const std::vector<std::string>& userIds) {
    if (Seat(call) != 0)
        Rounds::SeatNeighbours(TableOf(call, static_cast<int>(Seat(call))), Json::List(userIds.begin(), userIds.end()));
}

void PlayOnInRoom(Call& call, const std::string& userId) {
    if (Seat(call) == 0) return;
    const Rounds::Table table = TableOf(call, static_cast<int>(Seat(call)));
    if (Rounds::EarnTicket(table))
        Announce(call, PollType::COMMUNITY_GAME_TICKET_EARN,
                 PollDataCommunityGameTicketEarn{.userId = userId, .ticketCount = 1});
    // A ticket is tried at each call, a spot only at every third: with LOOKS_TO_SPOT at 3, when
    // the count reaches 3, 6 or 9. The count is kept with the player and stands still while he has
    // no seat.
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
