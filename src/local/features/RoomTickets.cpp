/*
 * Tells the table who sits beside the player, on entering and again at each look around the room,
 * and at each look lets one of the room's players, drawn by chance, try to earn a ticket. Both
 * work on the room in the answer and do nothing without one.
 */
#include "local/features/News.h"
#include "local/features/Seat.h"
#include "local/rounds/Community.h"
#include "local/rounds/Tickets.h"

// Who sits in a room whose players play together, and the tickets that they earn between the player's turns.
namespace Korvane::Local {

namespace {

constexpr size_t MOST_NEIGHBOURS = 4;

void SeatAll(Call& call, const Room& room) {
    Json::List userIds;
    for (const UserInfoRoom& each : room.players)
        if (each.userId != call.player.me.userId && userIds.size() < MOST_NEIGHBOURS) userIds.emplace_back(each.userId);
    // An empty list isn't passed on, so the neighbours seated before stay.
    if (!userIds.empty()) Rounds::SeatNeighbours(TableOf(call, static_cast<int>(Seat(call))), std::move(userIds));
}

void SeatAtFirst(Call& call, RoomEnterResponseV4& answer) {
    if (answer.room) SeatAll(call, *answer.room);
}

void PlayOn(Call& call, RoomMetaInfoResponse& answer) {
    // The draw below takes a remainder by the number of players, so there must be one.
    if (Seat(call) == 0 || !answer.room || answer.room->players.empty()) return;
    SeatAll(call, *answer.room);
    const auto& players = answer.room->players;
    const std::string userId = players[call.chance() % players.size()].userId;
    if (Rounds::EarnTicket(TableOf(call, static_cast<int>(Seat(call)))))
        Announce(call, PollType::COMMUNITY_GAME_TICKET_EARN,
                 PollDataCommunityGameTicketEarn{.userId = userId, .ticketCount = 1});
}

const Feature ROOM_TICKETS{{SeatAtFirst}, {PlayOn}};

}

}
