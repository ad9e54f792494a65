/*
 * Joins and leaves one channel and keeps its lines in two stores: what the server delivered, in a
 * map by id, and the local copies beside it. Lines from the poll and from the recent history go
 * through AddChatPolls, which drops repeats and retires the local copies they answer before
 * subscribers hear of the new ones. The status is ONGOING while a join, a fetch or a farewell
 * runs, and that keeps a second join or fetch from starting. The two stores are merged when the
 * list is read.
 */
#include "club/chat/messenger/ChatMessengerChannel.h"

#include <ranges>

#include "club/chat/messenger/ChatStrategyMeta.h"
#include "net/KorvaneClientAPI.h"
#include "state/social/IgnoredUsers.h"

namespace Korvane::Chat {

namespace {

// Asks again and again, with a pause, until the server has answered without an error.
template <class Request, class Response>
Task<Response> Insist(Endpoint<Request, Response> endpoint, std::type_identity_t<Request> request, float pause) {
    // Shared with the callbacks, because the routine may be stopped while a request is out, and a
    // late answer must still have somewhere to write.
    struct Outcome {
        std::optional<Response> response;
        bool hasFailed = false;
    };
    for (;;) {
        // Waiting first lets the caller finish: Subscribe adds its subscriber after the join has
        // begun, and still before it can end.
        co_await NextFrame();
        const auto outcome = std::make_shared<Outcome>();
        endpoint(
            request, [outcome](const Response& response) { outcome->response = response; },
            [outcome](const KorvaneHTTPError&) { outcome->hasFailed = true; });
        while (!outcome->response && !outcome->hasFailed) co_await NextFrame();
        if (outcome->response) co_return *outcome->response;
        co_await RealSeconds(pause);
    }
}

bool IsOfIgnoredUser(const ChatLine& line) { return BlackboardQueryUtils::IsIgnoreUserID(line->chatPoll.userId); }

}

// Goes through a copy, since a hook may add or remove subscribers.
void ChatMessengerChannel::Tell(auto hook, const auto&... arguments) const {
    for (IChatMessengerSubscriber* const subscriber : std::vector(subscribers))
        (subscriber->*hook)(channelID, arguments...);
}

Routine ChatMessengerChannel::TryConnect() {
    if (status != ChannelStatus::DISCONNECTED) co_return;
    // Set before the first wait, so that another call in the meantime returns at once.
    status = ChannelStatus::ONGOING;
    const ClientModels::ChatSubscribeRequest request{.channelId = channelID};
    co_await Insist(KorvaneClientAPI::RequestSubscribeChat, request, reconnectDelay);
    // On an empty channel this passes -1, which becomes 0 in the request and asks for the last
    // lines. FetchRecent also sets CONNECTED, so subscribers hear of these lines before they hear
    // of the connection.
    co_await FetchRecent(GetFirstReceivedChatPollID());
    Tell(&IChatMessengerSubscriber::OnConnectedChannel);
}

Routine ChatMessengerChannel::TryDisconnect(Callback<void()> successAct) {
    // A second call ends here without calling its successAct.
    if (std::exchange(isLeaving, true)) co_return;
    status = ChannelStatus::ONGOING;
    const ClientModels::ChatUnsubscribeRequest request{.channelId = channelID};
    co_await Insist(KorvaneClientAPI::RequestUnsubscribeChat, request, reconnectDelay);
    status = ChannelStatus::DISCONNECTED;
    Tell(&IChatMessengerSubscriber::OnDisconnectedChannel);
    // Must stay last: the callback from DisconnectChannel destroys this channel, so no member may
    // be used after it.
    successAct();
}

Routine ChatMessengerChannel::RequestRecent(int64_t receiveID) {
    if (status != ChannelStatus::CONNECTED) co_return;
    status = ChannelStatus::ONGOING;
    co_await FetchRecent(receiveID);
}

// The caller sets ONGOING beforehand, and this turns it into CONNECTED.
Routine ChatMessengerChannel::FetchRecent(int64_t receiveID) {
    const ClientModels::ChatRecentRequest request{.channelId = channelID,
                                                  .lastMessageId = std::max<int64_t>(receiveID, 0)};
    const auto recent = co_await Insist(KorvaneClientAPI::GetRecentChatMessages, request, reconnectDelay);
    // Comes before subscribers are told, so that one of them can ask for still older lines from
    // within its hook.
    status = ChannelStatus::CONNECTED;
    if (const ChatLines added = AddChatPolls(recent.dataList); !added.empty())
        Tell(&IChatMessengerSubscriber::OnAddRecentChatMessages, added);
}

void ChatMessengerChannel::AddSubscriber(IChatMessengerSubscriber& subscriber) {
    if (std::ranges::count(subscribers, &subscriber) == 0) subscribers.push_back(&subscriber);
    // Someone who comes after the join would otherwise miss the event.
    if (status == ChannelStatus::CONNECTED) subscriber.OnConnectedChannel(channelID);
}

void ChatMessengerChannel::OnAddChatPolls(const ChatPolls& pollList) {
    if (const ChatLines added = AddChatPolls(pollList); !added.empty())
        Tell(&IChatMessengerSubscriber::OnAddChatMessages, added);
}

ChatLines ChatMessengerChannel::AddChatPolls(const ChatPolls& pollList) {
    ChatLines added;
    for (const ChatPoll& poll : pollList) {
        // Lines of a kind that isn't shown are not stored, so they don't count as the first or
        // last received either.
        if (chatDataDict.contains(poll.id) || !ChatStrategyMeta::IsVisible(poll)) continue;
        added.push_back(chatDataDict[poll.id] = std::make_shared<ChatMessageData>(poll));
    }
    // Done before returning, as the callers announce the added lines next: a subscriber removes
    // the local copy first and doesn't show the line twice.
    DropAnsweredCopies(added);
    return added;
}

void ChatMessengerChannel::DropAnsweredCopies(const ChatLines& delivered) {
    ChatLines answered;
    for (const ChatLine& line : delivered) {
        if (!line->isMe) continue;  // others choose their request ids themselves
        // Matches a request id of whichever attempt got through. A copy sent as 521 and again as
        // 530 is retired by a delivered line with either; if both arrive, the second finds no copy
        // and simply stays.
        const auto copy = std::ranges::find_if(localCopies, [&](const ChatLine& local) {
            return std::ranges::count(local->requestIds, line->chatPoll.requestId) > 0;
        });
        if (copy == localCopies.end()) continue;
        // A line whose copy has already had a balloon doesn't count as new again.
        line->isNew = (*copy)->isNew;
        answered.push_back(*copy);
        localCopies.erase(copy);
    }
    if (!answered.empty()) Tell(&IChatMessengerSubscriber::OnRemoveRequestChatMessages, answered);
}

// The map is ordered by id, so its beginning is the oldest. A count above the number of lines
// empties the map and stops.
void ChatMessengerChannel::OnRemoveChatPolls(size_t count) {
    for (; count > 0 && !chatDataDict.empty(); --count) chatDataDict.erase(chatDataDict.begin());
}

ChatLines ChatMessengerChannel::GetChatDataList() const {
    ChatLines lines;
    for (const auto& [id, line] : chatDataDict)
        if (!IsOfIgnoredUser(line)) lines.push_back(line);
    // Each copy goes to its sorted place, after lines that rank equal. This needs the map's order
    // by id to agree with ComesBefore.
    for (const ChatLine& line : localCopies)
        lines.insert(std::ranges::upper_bound(lines, line, ChatStrategyMeta::ComesBefore), line);
    return lines;
}

// Searches from the newest back, among delivered lines; local copies are not considered.
ChatLine ChatMessengerChannel::GetGlobalTopbarChat() const {
    for (const auto& [id, line] : std::views::reverse(chatDataDict))
        if (ChatPollExtension::IsGlobalTopbarType(line->chatPoll) && !IsOfIgnoredUser(line)) return line;
    return nullptr;
}

DESCRIBE(ChatMessengerChannel, Component, FIELDS(channelID, reconnectDelay))

}
