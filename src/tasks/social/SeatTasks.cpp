/*
 * Looks up the board or the index of a seat for graphs, and shows a player's profile with its
 * badges.
 */
#include "lobby/ingame/seats/SeatInfo.h"
#include "state/social/Seats.h"
#include "tasks/MetaTask.h"
#include "tasks/ViewTask.h"

// The other players at a machine.
namespace Korvane::MetaTasks {

ACTION(GetSeatBB, "{0} = Get Seat BB({1})", Out<Board> saveAs, int seatIndex) {
    saveAs = GetSeatBlackboard(seatIndex);
};

ACTION(GetSeatIndex, "{0} = Get Seat BB({1})", Out<int> saveAs, At<Text> valueA) {
    // An unset text is looked up as an empty one.
    saveAs = GetSeatIndex(valueA.Or(""));
};

ACTION(GetSeatInfoBB, "Get Seat Info BB(Update)", Board userProfileBB, ObjectRef badgeArea, List<ObjectRef> badgeList) {
    self.Kept<SeatInfo>().Show(RootOf(self), *userProfileBB, *badgeArea, {badgeList.begin(), badgeList.end()});
};

}
