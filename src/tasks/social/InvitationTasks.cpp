/*
 * Lets graphs dismiss suggested friends, look up names, list the friends who are online, tell
 * where an invitation comes from and filter what a player writes.
 */
#include "core/text/StringTable.h"
#include "engine/base/Log.h"
#include "state/social/Friends.h"
#include "state/social/SuggestedUsers.h"
#include "tasks/MetaTask.h"
#include "wire/enums/Social.h"

// Whom the player may invite, and what he may write to them.
namespace Korvane::MetaTasks {

ACTION(DismissSuggestFriend, "Dismiss Suggested Friend {0}", Text userId) {
    RemoveSuggest(userId);
    UpdateCelebInfo();
};

ACTION(GetFriendNameById, "Get Friend name by Id", Text userId, Out<Text> saveAs) {
    saveAs = GetFriendNameById(userId);
};

ACTION(GetMyOnlineFriendList, "Get My Online Friend List", Out<BlackboardList> saveAs) {
    saveAs = GetMyOnlineFriendList();
};

ACTION(GetInviteFromType, "", At<Board> inviteInfo, Out<Text> fromType) {
    Blackboard* const invitation = inviteInfo.Or(nullptr);
    if (invitation)
        fromType =
            ReadValue<InviteType>(invitation, "inviteType") == InviteType::CLUB ? "club_member_invite" : "invite";
    // Without an invitation the action fails, and fromType keeps its old value.
    return invitation != nullptr;
};

ACTION(FilterBadWord, "{0} = filter({1})", Text valueA, Text valueB) {
    // valueA is the name of a board variable, which receives the filtered valueB. An empty text is
    // stored without filtering, and the action fails if the variable cannot be had.
    const auto variable = BlackboardUtils::GetOrCreateVariable<Text>(self.board, valueA);
    if (variable) variable.Set(valueB.empty() ? valueB : StringTable::BadWordFilter(valueB));
    else Log::Error("[Blackboard] Null variableA founded in {}in {}", valueA, self.board->GetName());
    return bool(variable);
};

}
