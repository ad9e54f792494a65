/*
 * Sends what a player wants done about friends to the server and turns the answer into changes of
 * the local state. Most calls go through Ask with a change wrapped by Changing, which makes the
 * change first and then sends CHANGED, so that listeners read the new state. Reject and Remove
 * share Part. Dismiss stays local and sends the event itself, and AddByCode gives back a text key
 * for the screen to show.
 */
#include "social/friends/FriendRequests.h"

#include "analytics/BiEventUtils.h"
#include "app/popup/Ask.h"
#include "engine/text/Trim.h"
#include "events/EventSender.h"
#include "net/KorvaneClientAPI.h"
#include "state/UserSync.h"
#include "state/social/FriendGifts.h"
#include "state/social/Friends.h"
#include "state/social/SuggestedUsers.h"
#include "wire/messages/Session.h"
#include "wire/messages/Social.h"

namespace Korvane::FriendRequests {

using namespace BlackboardQueryUtils;
using namespace ClientModels;

namespace {

// Add and Accept pass this as a refusal. AcceptAll only borrows its text, because there a full
// list comes as a flag in a good answer.
constexpr GlobalErrorHandler::Refusal LIST_IS_FULL{Error::FRIEND_COUNT_MAX_ERROR, "ERROR_EXCEED_MAX_FRIEND"};

void TellChange() { EventSender::SendGlobalMetaEvent({CHANGED}); }

// A change of the state, as what an answer does.
auto Changing(auto change) {
    // The choice is made at compile time: Part's change takes nothing and is called bare, while
    // Add's takes the answer to read friendInfo from it.
    return [change](const auto& answer) {
        if constexpr (std::invocable<decltype(change)>) change();
        else change(answer);
        TellChange();
    };
}

// The other may have been quicker, which comes to the same.
template <class Request>
Routine Part(Endpoint<Request, SimpleResponse> endpoint, std::string userId) {
    const auto forget = Changing([userId] { Unfriend(userId); });
    const Asking<SimpleResponse> how{
        .refusals = {{Error::TARGET_NOT_FRIEND_ERROR}, {Error::NO_FRIEND_REQUEST_INFO_ERROR}}, .apply = forget};
    if (const auto answer = co_await Ask(endpoint, {.targetUserId = userId}, how); !answer) forget(answer);
}

}

// The id is taken by value, since the routine goes on after the caller's string may be gone.
Routine Add(std::string userId) {
    const Asking<FriendAddResponse> how{
        .refusals = {LIST_IS_FULL, {Error::TARGET_ALREADY_FRIEND_ERROR, "ERROR_TARGET_ALREADY_FRIEND"}},
        .apply = Changing([](const FriendAddResponse& answer) { Befriend(answer.friendInfo); })};
    co_await Ask(KorvaneClientAPI::FriendAdd, {.targetUserId = userId}, how);
}

Task<std::string> AddByCode(std::string code) {
    code = Trim(code);
    // Blank input, or only spaces, ends here without a request.
    if (code.empty()) co_return "ERROR_NEED_INPUT_FRIEND_CODE";
    const Asking<FriendAddByCodeResponse> how{
        .explainsErrors = true,
        .apply = Changing([](const FriendAddByCodeResponse& answer) { Befriend(answer.friendInfo); })};
    const auto answer = co_await Ask(KorvaneClientAPI::FriendCodeAdd, {.targetFriendCode = code}, how);
    if (answer) co_return "";
    // The refusal may be null, which a std::string can't be made from, so a failure without a text
    // of its own falls back to the general key.
    const char* const refusal = GetFriendCodeRefusal(code, answer.error.errorCode);
    co_return refusal ? refusal : "ERROR_NOT_EXIST_FRIEND_CODE";
}

Routine Accept(std::string userId) {
    const Asking<FriendAcceptResponse> how{.refusals = {LIST_IS_FULL, {Error::NO_FRIEND_REQUEST_INFO_ERROR}},
                                           .apply = Changing([userId] {
                                               UpdateFriendItemAsAccepted(userId);
                                               UpdateCelebInfo();
                                           })};
    const auto answer = co_await Ask(KorvaneClientAPI::FriendAccept, {.targetUserId = userId}, how);
    // A full list or another failure leaves the request in the state, to be accepted later. Only
    // when the server no longer knows the request is it dropped here, and then the event has to be
    // sent by hand.
    if (answer || answer.error.errorCode != Error::NO_FRIEND_REQUEST_INFO_ERROR) co_return;
    Unfriend(userId);
    TellChange();
}

Routine Reject(std::string userId) { return Part(KorvaneClientAPI::FriendReject, std::move(userId)); }
Routine Remove(std::string userId) { return Part(KorvaneClientAPI::FriendRemove, std::move(userId)); }

Routine AcceptAll() {
    const Asking<FriendAcceptAllResponse> how{.refusals = {{Error::NO_FRIEND_REQUEST_INFO_ERROR}},
                                              .apply = Changing(AcceptAllFriends)};
    const auto answer = co_await Ask(KorvaneClientAPI::FriendAcceptAll, {}, how);
    if (answer && answer->isNormalFriendCountMax) GlobalErrorHandler::OpenAlertPopup(LIST_IS_FULL.text);
}

Routine RejectAll() { co_await Ask(KorvaneClientAPI::FriendRejectAll, {}, {.apply = Changing(RejectAllRequests)}); }

void Dismiss(const std::string& userId) {
    RemoveSuggest(userId);
    TellChange();
}

Task<bool> CollectGifts() {
    const auto collect = [](const FriendGiftCollectResponse& answer) {
        // ClearReceivedGifts does its work as an argument of this event and yields the number of
        // givers. Taking the event out would leave the gifts uncleared.
        AEUtils::SendAE(
            "client_friend_collect",
            {{"earn_coin", answer.earnCredit},
             {"received_friend_count", ClearReceivedGifts()},
             {"total_friend_count", static_cast<int>(GetFriendList(true).size())},
             {"vip_lounge_extra_reward", BiEventUtils::GetVipLoungeExtraReward(answer.earnCredit, "FRIENDS_BONUS")}});
        UpdateUserSyncInfo(answer.userSyncInfo, answer.serverTime);
        ApplyUserSyncInfo(true);
    };
    const auto answer = co_await Ask(KorvaneClientAPI::FriendGiftCollect, {}, {.apply = Changing(collect)});
    // False both for a failed request and for an answer that brought no coins.
    co_return answer && answer->earnCredit > 0;
}

Task<bool> SendGifts() {
    const auto answer = co_await Ask(KorvaneClientAPI::FriendGiftSend, {}, {.apply = Changing(StampSentGifts)});
    co_return answer && !answer->receiverUserIdList.empty();
}

Routine UpdateOnlineList() {
    // The answer replaces the whole list, so who has gone offline drops out.
    const auto keep = [](const FriendOnlineListResponse& answer) { ONLINE_FRIENDS.Set(answer.onlineFriendUserIdList); };
    co_await Ask(KorvaneClientAPI::FriendOnlineList, {},
                 {.explainsErrors = true, .showsLoading = false, .apply = Changing(keep)});
}

}
