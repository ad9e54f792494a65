/*
 * Gives up to four other players of a room a fixed index, so that the same index means the same
 * player from one answer to the next. UpdateSeat takes in each room message and rewrites the
 * shared room id and seat list. The lookups turn an id into an index, or an index into the
 * player's record under "./room/players".
 */
#include "state/social/Seats.h"

#include <algorithm>
#include <array>

#include "state/Lists.h"
#include "state/PlayerRecord.h"
#include "state/social/Club.h"
#include "wire/messages/Play.h"
#include "wire/messages/Social.h"

namespace Korvane::BlackboardQueryUtils {

namespace {

constexpr int SEAT_COUNT = 4;

std::string roomId;
std::array<std::string, SEAT_COUNT> seatIdList;  // empty where a seat is free

void SetSeatUser(const std::string& userID) {
    // Whoever has a seat keeps it and can't get a second one.
    if (GetSeatIndex(userID) >= 0) return;
    const auto free = std::find(seatIdList.begin(), seatIdList.end(), "");
    if (free != seatIdList.end()) *free = userID;
}

}

void UpdateSeat(const ClientModels::Nested<ClientModels::Room>& room) {
    const std::string newRoom = room ? room->roomId : "";
    // Seats carry over only within one room; the id of another room empties them all.
    if (!room || newRoom != roomId) seatIdList.fill("");
    roomId = newRoom;
    if (!room) return;

    std::vector<std::string> others;
    for (const auto& player : room->players)
        if (player.userId != GetMyUserId()) others.push_back(player.userId);
    // Leavers go before newcomers are seated, so a seat can change hands within one update. With
    // A, B, C, D seated and A, C, D, E in the answer, E gets index 1.
    for (std::string& seat : seatIdList)
        if (std::find(others.begin(), others.end(), seat) == others.end()) seat.clear();
    for (const std::string& player : others) SetSeatUser(player);
}

int GetSeatIndex(const std::string& userID) {
    const auto seat = std::find(seatIdList.begin(), seatIdList.end(), userID);
    // Free seats hold an empty id, so an empty argument would otherwise match the first of them.
    return userID.empty() || seat == seatIdList.end() ? -1 : static_cast<int>(seat - seatIdList.begin());
}

// Searches the room's list and not the seats, so a player without a seat is found too.
Blackboard* GetSeatBlackboard(const std::string& findUserID) {
    return FindElement(StateValue<BlackboardList>{"./room/players"}(), "userId", findUserID);
}

Blackboard* GetSeatBlackboard(int index) {
    const bool isTaken = index >= 0 && index < SEAT_COUNT && !seatIdList[index].empty();
    return isTaken ? GetSeatBlackboard(seatIdList[index]) : nullptr;
}

bool IsRoomInClubMember() {
    for (int seat = 0; seat < SEAT_COUNT; ++seat)
        if (IsMyClubMember(ReadValue<int64_t>(GetSeatBlackboard(seat), "clubId"))) return true;
    return false;
}

}
