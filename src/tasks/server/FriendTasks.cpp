// The player's friends: requests, gifts, and who is online.

#include "app/requests/FriendRequests.h"
#include "engine/text/Trim.h"
#include "events/EventSender.h"
#include "state/social/Friends.h"
#include "tasks/server/Serve.h"
#include "wire/messages/Common.h"
#include "wire/messages/Social.h"

namespace Korvane::Tasks::Actions::ClientAPI {

namespace {

// Carries friend requests, gifts and the online list between the graphs and the server, and
// applies the answers to the local friend state. Calls without parameters are rows of a table, the
// others are actions. A request that no longer exists on the server is treated as settled and
// forgotten here too, so the lists don't keep dead entries. FriendCodeAdd is the one action that
// calls the server without Serve and reports by events.
int CountFriends() { return static_cast<int>(GetFriendList(true).size()); }

void CollectFriendGifts(const FriendGiftCollectResponse& answer, Blackboard* agent) {
    SetOrCreateValue(agent, "receivedGiftCounts", FriendRequests::CollectGifts(answer));
    SetOrCreateValue(agent, "collectableCredits", answer.earnCredit);
}

// clang-format off
const ServerTask FRIEND_TASKS[] = {
    {"FriendAcceptAll", "Accept all friend requests", KorvaneClientAPI::FriendAcceptAll, {}, {FriendRequests::AcceptAll},
        {.known = {{Error::NO_FRIEND_REQUEST_INFO_ERROR}}, .success = true}},
    {"FriendRejectAll", "Decline all friend requests", KorvaneClientAPI::FriendRejectAll, {},
        {FriendRequests::RejectAll}, TellAndSucceed},
    {"FriendGiftCollect", "Friend Gift Collect", KorvaneClientAPI::FriendGiftCollect, {},
        {CollectFriendGifts}},
    {"FriendOnlineList", "Request FriendOnlineList", KorvaneClientAPI::FriendOnlineList, {},
        {Anew("/friendOnlineList"), FriendRequests::KeepOnline}, Fail},
};
// clang-format on
const ServerTasks<FRIEND_TASKS> FRIEND_CLASSES;

// However a friend request ends, the player reads of it in `result`.
Otherwise SayRefusal(Out<Text> result) {
    // As a refusal also ends the task with success, a graph must read `result` to learn what
    // happened.
    return {.tells = false, .success = true, .first = [=](const KorvaneHTTPError& error) {
                result = FriendRequests::GetOutcome(error.errorCode);
            }};
}
// GetOutcome without an error code gives the text for success.
auto SaySuccess(Out<Text> result) {
    return [=] { result = FriendRequests::GetOutcome(); };
}

ACTION(FriendAdd, "Add friend {0} and {1} saves the result", Text userId, Out<Text> result) {
    // Without an id the task ends here and nothing is sent.
    if (userId.empty()) return EndWithout(self, "UserId");
    return Serve(self, KorvaneClientAPI::FriendAdd, {.targetUserId = userId}, {FriendRequests::Add, SaySuccess(result)},
                 SayRefusal(result));
};

ACTION(FriendAddList, "Request Add Friend List", List<Text> targetUserIdList, Text type,
       Out<int> savedBeforeFriendCount, Out<Text> result) {
    const auto add = [=](const FriendAddListResponse& answer) {
        // Counted before AddList changes anything: with 12 friends, the output is 12 even if the
        // answer brings 3 more.
        savedBeforeFriendCount = CountFriends();
        FriendRequests::AddList(answer);
    };
    return Serve(self, KorvaneClientAPI::FriendAddList, {.targetUserIdList = targetUserIdList, .type = type},
                 {add, SaySuccess(result)}, SayRefusal(result));
};

// The count is written only when a good answer comes, so after a refusal it keeps its earlier
// value.
ACTION(FriendAddEncourage, "Request Suggested Friends", List<Text> targetUserIdList, Out<int> savedBeforeFriendCount) {
    const auto add = [=](const FriendAddEncourageListResponse& answer) {
        savedBeforeFriendCount = CountFriends();
        FriendRequests::AddEncouraged(answer);
    };
    return Serve(self, KorvaneClientAPI::FriendAddEncourage, {.targetUserIdList = targetUserIdList},
                 {Into("/friendAddEncourageListResponse"), EarnCoins, add});
};

// It doesn't wait: the outcome comes as an event, a refusal with its key in "exceptionText".
ACTION(FriendCodeAdd, "Add friend by FriendCode {0}", Text friendCode) {
    // The object is captured by itself, because the answer comes after the action has returned.
    const auto tell = [object = self.sceneObject](const char* event) { EventSender::SendEvent(object, {event}); };
    // The key is stored before the event goes out, so whoever hears the event can read the reason
    // at once.
    const auto refuse = [=, agent = self.board](const char* key) {
        SetOrCreateValue(agent, "exceptionText", key);
        tell("OnExceptAddFriendCode");
    };
    // A code of blanks alone counts as empty.
    if (Trim(friendCode).empty()) return refuse("ERROR_NEED_INPUT_FRIEND_CODE");
    const auto add = [=, agent = self.board](const FriendAddByCodeResponse& answer) {
        if (agent)
            ClientAPI2Blackboard::SerializeChild(GetOrCreateBlackboard(agent, "addFriendCodeResponse"), "FriendInfo",
                                                 answer);
        // Has to be asked before Befriend, which would make every new friend look like an old one.
        // The answer is on the board by then in either case.
        if (answer.friendInfo && IsMyFriend(answer.friendInfo->userId)) return refuse("ERROR_TARGET_ALREADY_FRIEND");
        Befriend(answer.friendInfo);
        tell("OnSuccessAddFriendCode");
    };
    KorvaneClientAPI::FriendCodeAdd({.targetFriendCode = friendCode}, add, [=](const KorvaneHTTPError& error) {
        // Without a key the error has nothing to do with the code itself. It goes to the global
        // handler, and the event still lets the graph move on.
        if (const char* const key = GetFriendCodeRefusal(friendCode, error.errorCode)) return refuse(key);
        GlobalErrorHandler::GlobalError(error);
        tell("OnFailAddFriendCode");
    });
};

// `isSuccess` says that the request is settled, also when it was withdrawn.
ACTION(FriendAccept, "Accept friend request {0}", Text userId, Out<bool> isSuccess) {
    if (userId.empty()) return EndWithout(self, "UserId");
    // The request was withdrawn, so there is nobody left to accept.
    const auto forget = [=] {
        isSuccess = true;
        FriendRequests::Forget(userId);
    };
    // `first` clears isSuccess on a refusal and must run before the known case, whose forget sets
    // it to true again for a withdrawn request.
    return Serve(self, KorvaneClientAPI::FriendAccept, {.targetUserId = userId},
                 {Assign(isSuccess, true), [=] { FriendRequests::Accept(userId); }},
                 {.known = {{Error::NO_FRIEND_REQUEST_INFO_ERROR, forget}},
                  .refusals = FriendRequests::ACCEPTING,
                  .success = true,
                  .first = [=](const KorvaneHTTPError&) { isSuccess = false; }});
};

// Rejecting and removing both end in forgetting the user. If the server says that they are no
// friend, the goal is reached already, so the local entry goes as well. Other refusals also end
// with success, but leave the entry in place.
Task<bool> Part(const TaskCall& task, const auto& endpoint, const Text& userId) {
    if (userId.empty()) return EndWithout(task, "UserId");
    const auto forget = [=] { FriendRequests::Forget(userId); };
    return Serve(task, endpoint, {.targetUserId = userId}, {forget},
                 {.known = {{Error::TARGET_NOT_FRIEND_ERROR, forget}}, .success = true});
}
ACTION(FriendReject, "Reject friend request {0}", Text userId) {
    return Part(self, KorvaneClientAPI::FriendReject, userId);
};
ACTION(FriendRemove, "Remove friend request {0}", Text userId) {
    return Part(self, KorvaneClientAPI::FriendRemove, userId);
};

ACTION(FriendGiftSend, "Friend Gift Send") {
    // Stamped before the request and not after the answer, so the stamp stands even if the server
    // refuses. SendGifts runs only on a good answer, for which the task doesn't wait.
    FriendRequests::StampGifts();
    return Serve(self, KorvaneClientAPI::FriendGiftSend, {}, {FriendRequests::SendGifts}, {.waits = false});
};

}

}
