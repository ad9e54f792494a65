/*
 * Reads friends, requests, gifts and suggestions from the shared state and hands them to graphs as
 * lists, counts and flags. SetFriendsBB gathers the values of several lists in one run, while
 * smaller tasks answer single questions. SetFriendSuggestList works the other way and passes
 * entries on to the cells of a layout. GetFriendList(true) gives the friends, GetFriendList(false)
 * the requests.
 */
#include "state/social/FriendGifts.h"
#include "state/social/Friends.h"
#include "state/social/SuggestedUsers.h"
#include "tasks/MetaTask.h"
#include "ui/context/ContextElement.h"

namespace Korvane::MetaTasks {

namespace TasksCondition {

CONDITION(CheckSendableCredit, "Check sendable credit") {
    // A board without the timestamp makes the condition false, so a gift is not offered before the
    // cell has its data.
    const auto lastSent = BlackboardUtils::FindVariable<int64_t>(self.board, "cellInfo/lastSendGiftTimestamp");
    return lastSent && CanSendGift(*lastSent);
};

}

namespace TaskActions {

// The sums of coins have 64 bits: a high level multiplies them beyond 32.
ACTION(SetFriendsBB, "Set Friends BB", Out<BlackboardList> saveAsOnlineFriends,
       Out<BlackboardList> saveAsOfflineFriends, Out<BlackboardList> saveAsRecommandFriends,
       Out<BlackboardList> saveAsRequestFriends, Out<int> receivedGiftCounts, Out<int64_t> collectableCredits,
       Out<int> sendableGiftCounts, Out<int64_t> sendableCredits, Out<int> requestedFriends) {
    auto online = BlackboardList::Empty(), offline = BlackboardList::Empty();
    for (Blackboard* const other : GetFriendList(true))
        (ONLINE_FRIENDS().Contains(ReadValue<Text>(other, "userId")) ? online : offline).push_back(other);
    // The counts and the sums of coins below come from the same two gift lists, so that a number
    // and its amount agree.
    const BlackboardList requests = GetFriendList(false), givers = GetGiftGivers(), receivers = GetGiftReceivers();
    saveAsOnlineFriends = online;
    saveAsOfflineFriends = offline;
    saveAsRequestFriends = requests;
    saveAsRecommandFriends = GetRecommendationList();
    requestedFriends = static_cast<int>(requests.size());
    receivedGiftCounts = static_cast<int>(givers.size());
    collectableCredits = GetCollectableCredits(givers);
    sendableGiftCounts = static_cast<int>(receivers.size());
    sendableCredits = GetSendableCredits(receivers);
};

ACTION(CheckMyFriend, "Check My Friend", Text userId, Out<bool> saveAs, Out<FriendType> saveType) {
    Blackboard* const found = GetFriendInfo(userId, GetFriendList(true));
    saveAs = found != nullptr;
    // For a stranger saveType keeps its old value, so it only means something when saveAs is true.
    if (found) saveType = found->GetValue<FriendType>("type");
};

ACTION(CheckFriendRequest, "Check Friend Request", Text userId, Out<bool> saveAs) {
    saveAs = IsContainsUser(userId, GetFriendList(false));
};

ACTION(GetFriendRequest, "", Out<int> saveAs) { saveAs = static_cast<int>(GetFriendList(false).size()); };
ACTION(GetFriendCollect, "", Out<int> saveAs) { saveAs = GetFriendCollect(); };
ACTION(GetFriendCoinRequest, "", Out<int> saveAs) { saveAs = GetFriendCoinRequest(); };

ACTION(GetChallengeFriendRecommendationList, "", Out<BlackboardList> saveAsList, Out<int> saveAsCount) {
    saveAsCount = static_cast<int>((saveAsList = GetChallengeFriendRecommendationList()).size());
};

// The badge of the invitation link gives way to that of gifts.
ACTION(GetFriendInviteLinkVersion, "", int friendCollectCount, Out<bool> saveAs, Out<Text> saveAsString) {
    // With 2 gifts to collect the badge is off and the text stays as it was. With 0 the state
    // decides on the badge, and the text is cleared.
    saveAs = friendCollectCount < 1 && GetFriendInviteLinkVersion();
    if (friendCollectCount < 1) saveAsString = "";
};

ACTION(SetFriendInviteLinkVersion, "") { SetFriendInviteLinkVersion(); };

ACTION(SetFriendSuggestList, "Set {0} to {1}", At<BlackboardList> encourageList, Ref<ContextElement> layout) {
    // An unset list leaves the cells as they are, whereas an empty one hides them all.
    if (!encourageList || encourageList->IsNone()) return;
    size_t index = 0;
    for (const auto& cell : layout->sceneObject->GetChildren()) {
        if (index >= encourageList->size()) {
            cell->SetActive(false);
        } else if (Blackboard* const board = Blackboard::Of(*cell)) {
            BlackboardUtils::SetOrCreateValue(board, "caller", self.sceneObject);
            BlackboardUtils::SetOrCreateValue(board, "info", (*encourageList)[index]);
        }
        // A cell without a board is counted too, so a cell's position always matches that of its
        // entry. Entries beyond the number of cells are not shown.
        ++index;
    }
};

}

}
