/*
 * Brings the server's answers about friends into the player's state, and sends a few of the
 * requests itself. Where one friend or all requests are accepted, or an added friend's answer
 * arrives, ReadOnline follows, and its own answer goes to KeepOnline. AskToBeFriend sends its
 * request with Add as the step that applies the answer, then uses GetOutcome to word whatever
 * didn't end in friendship.
 */
#include "app/requests/FriendRequests.h"

#include "app/popup/Ask.h"
#include "blackboard/MainBlackboard.h"
#include "core/text/StringTableUtils.h"
#include "net/KorvaneClientAPI.h"
#include "state/Changes.h"
#include "state/PlayerRecord.h"
#include "state/UserSync.h"
#include "state/rules/TimeUtils.h"
#include "state/social/FriendGifts.h"
#include "state/social/Friends.h"
#include "state/social/InvitedUsers.h"
#include "state/social/SuggestedUsers.h"
#include "wire/messages/Common.h"
#include "wire/messages/Social.h"

namespace Korvane::FriendRequests {

using namespace BlackboardQueryUtils;
using namespace ClientModels;

void AcceptAll(const FriendAcceptAllResponse& answer) {
    AcceptAllFriends(answer);
    ReadOnline();
    // The limit doesn't void the answer: what it brought has been applied by now, and the popup
    // only adds why there may be no more.
    if (answer.isNormalFriendCountMax) GlobalErrorHandler::OpenAlertPopup("ERROR_EXCEED_MAX_FRIEND");
}

void RejectAll() { RejectAllRequests(); }

void ReadOnline() {
    Ask(KorvaneClientAPI::FriendOnlineList, {},
        {.unlisted = Unlisted::GoOn, .showsLoading = false, .apply = KeepOnline})
        .Start();
}

void KeepOnline(const FriendOnlineListResponse& answer) { SetOnlineFriends(answer.onlineFriendUserIdList); }

void Add(const FriendAddResponse& answer) {
    Befriend(answer.friendInfo);
    ReadOnline();
}

void AddList(const FriendAddListResponse& answer) {
    for (const auto& other : answer.friendInfoList) Befriend(other);
}

void AddEncouraged(const FriendAddEncourageListResponse& answer) {
    for (const auto& other : answer.friendInfoList) Befriend(other);
    // The list is read anew for each pass, as each removal moves the rest forward: with three
    // entries, index 0 is removed three times.
    while (!FriendEncourageList().empty())
        BlackboardUtils::RemoveAtBlackboardList(MainBlackboard::Get(), "friendEncourageList", 0);
}

void Accept(const std::string& userId) {
    UpdateFriendItemAsAccepted(userId);
    UpdateCelebInfo();
    ReadOnline();
}

void Forget(const std::string& userId) { Unfriend(userId); }

int CollectGifts(const FriendGiftCollectResponse& answer) {
    // Clearing the gifts is also what counts them, so the number is kept here until the coins have
    // been added.
    const int givers = ClearReceivedGifts();
    UpdateUserSyncInfo(answer.userSyncInfo, answer.serverTime);
    AddCoins(answer.earnCredit);
    return givers;
}

void StampGifts() {
    for (Blackboard* const other : GetGiftReceivers())
        BlackboardUtils::SetOrCreateValue(other, "lastSendGiftTimestamp", TimeUtils::GetTimeStamp());
    // Told once after the loop, not for each receiver.
    Changes::Tell();
}

void SendGifts(const FriendGiftSendResponse& answer) { StampSentGifts(answer); }

std::string GetOutcome(Error refusal) {
    using StringTableUtils::GetGlobalText;
    switch (refusal) {
    case Error::OK: return GetGlobalText("COMMON_ADD_FRIEND_OK");
    case Error::FRIEND_COUNT_MAX_ERROR: return GetGlobalText("ERROR_EXCEED_MAX_FRIEND");
    case Error::CANT_ADD_MYSELF_FRIEND_ERROR: return GetGlobalText("ERROR_CANT_ADD_MYSELF_FRIEND");
    case Error::TARGET_ALREADY_FRIEND_ERROR: return GetGlobalText("COMMON_ADD_FRIEND_TARGET_ALREADY_FRIEND_ERROR");
    default: return "<style=body>OTHER ERROR</style>";
    }
}

// The id is taken by value because the coroutine still needs it after the answer has come, when
// the caller's string may be gone.
Routine AskToBeFriend(std::string userId) {
    const auto answer = co_await Ask(KorvaneClientAPI::FriendAdd, {.targetUserId = userId},
                                     {.refusals = ADDING, .unlisted = Unlisted::GoOn, .apply = Add});
    // An answer that leaves him a friend needs no words. One that doesn't gets the text for OK,
    // and a refusal the text of its error code.
    if (answer && IsMyFriend(userId)) co_return;
    GlobalErrorHandler::OpenErrorOKPopup(GetOutcome(answer ? Error::OK : answer.error.errorCode),
                                         StringTableUtils::GetGlobalText("BUTTON_OK"), nullptr);
}

void InviteToMachine(const List<std::string>& userIds, InviteType type) {
    Ask(KorvaneClientAPI::Invite, {.targetUserIdList = userIds, .inviteType = type},
        {.unlisted = Unlisted::GoOn, .showsLoading = false})
        .Start();
    // Noted as soon as the request has been started, without waiting for its answer.
    KeepInvitedUsers(userIds);
}

}
