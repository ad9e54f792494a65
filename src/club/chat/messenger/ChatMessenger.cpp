/*
 * Runs a long poll while the session is alive and hands the lines it brings to the joined channels
 * by channel id. Login starts it; from then on an answer or an error schedules the next request
 * through nextPoll, and a system reset stops it and drops the channels. Outgoing lines take
 * another path: they are numbered and kept as local copies first, then posted, and the callbacks
 * mark them as sent or failed before the caller is told. Both paths share uniqueID, which server
 * ids and times push up, so that a local line is numbered above what has been seen.
 */
#include "club/chat/messenger/ChatMessenger.h"

#include "analytics/AEUtils.h"
#include "app/errors/GlobalErrorHandler.h"
#include "app/popup/CommonPopups.h"
#include "core/settings/ApplicationSettings.h"
#include "core/text/StringTableUtils.h"
#include "net/KorvaneClientAPI.h"
#include "state/PlayerRecord.h"
#include "state/social/Chat.h"
#include "state/social/IgnoredUsers.h"
#include "views/PopupView.h"
#include "wire/messages/Session.h"

namespace Korvane::Chat {

using namespace BlackboardQueryUtils;
using namespace ClientModels;

namespace {

constexpr StateValue<bool> IsSessionAlive{"/sessionAlive"};
constexpr float PAUSE_AFTER_ERROR = 5;
// So that a server which doesn't hold an empty poll isn't asked in every frame.
constexpr double SHORTEST_EMPTY_POLL = 1;

template <class Request>
Request MakePost(const ChatMessageData& line) {
    // The type comes from the class of the data and not from poll.type, so the two sent fields
    // can't disagree.
    const ChatPoll& poll = line.chatPoll;
    // A welcome line is made without data, so trying to send one ends here, before a request goes
    // out.
    if (!poll.data) throw std::invalid_argument("ChatPoll Data is Null");
    return {.channelId = poll.channelId,
            .type = ChatPollExtension::GetChatType(poll),
            .data = poll.data,
            .contextId = line.contextID,
            .requestId = poll.requestId};
}

void LogFailure(std::string_view what, const KorvaneHTTPError& error) {
    if (ApplicationSettings::LogTest())
        Log::Info("{} Fail [Error Code : {}] \nErrorInfo: {}", what, static_cast<int>(error.errorCode), error.error);
}

}

ChatMessenger::ChatMessenger() {
    Listen("OnSystemEvent", {{"FinishedLogin", [this](const EventData&) { RequestChatPollRecursive(); }},
                             {"SystemReset", [this](const EventData&) { ResetMessenger(); }}});
}

// A leaving channel can't be joined again, since its isLeaving is not reset. It is forgotten,
// which also stops its pending farewell, and a fresh one takes its place.
ChatMessengerChannel& ChatMessenger::ConnectChannel(const std::string& channelID) {
    ChatMessengerChannel* channel = GetChatMessengerChannel(channelID);
    if (channel && channel->IsLeaving()) Forget(*std::exchange(channel, nullptr));
    if (!channel) {
        channel = channelList.emplace_back(&sceneObject->Add<ChatMessengerChannel>());
        channel->channelID = channelID;
    }
    // Does nothing on a channel that is joined or being joined, so connecting twice is harmless.
    channel->TryConnect();
    return *channel;
}

// The channel stays in the list as leaving until the server has confirmed, and a second call in
// that time returns early.
void ChatMessenger::DisconnectChannel(const std::string& channelID) {
    ChatMessengerChannel* const channel = GetChatMessengerChannel(channelID);
    if (!channel || channel->IsLeaving()) return;
    // Ends a join or a fetch that is still retrying; otherwise it could set the status back to
    // CONNECTED while the channel leaves.
    channel->StopRoutines();
    channel->TryDisconnect([this, channel] { Forget(*channel); });  // called by the channel, which it outlives
}

// Takes the channel out of the list before destroying it, so that a search by id can't come upon a
// dead one. The comparison is by address, because a leaving channel and its successor can have the
// same id.
void ChatMessenger::Forget(ChatMessengerChannel& channel) {
    std::erase_if(channelList, [&](const auto& each) { return each.Get() == &channel; });
    channel.StopRoutines();
    Destroy(channel);
}

// If the channel is already connected, the subscriber hears OnConnectedChannel before this
// returns.
void ChatMessenger::Subscribe(const std::string& channelID, IChatMessengerSubscriber& subscriber) {
    ConnectChannel(channelID).AddSubscriber(subscriber);
}

void ChatMessenger::Unsubscribe(const std::string& channelID, IChatMessengerSubscriber& subscriber) {
    if (ChatMessengerChannel* const channel = GetChatMessengerChannel(channelID)) channel->RemoveSubscriber(subscriber);
}

void ChatMessenger::UnsubscribeAll(IChatMessengerSubscriber& subscriber) {
    for (const auto& channel : channelList)
        if (channel) channel->RemoveSubscriber(subscriber);
}

// False also while a joined channel fetches older lines, since its status is ONGOING then.
bool ChatMessenger::IsConnected(const std::string& channelID) const {
    const ChatMessengerChannel* const channel = GetChatMessengerChannel(channelID);
    return channel && channel->GetStatus() == ChannelStatus::CONNECTED;
}

// Finds channels that are leaving too, which is why connecting and disconnecting both check
// IsLeaving.
ChatMessengerChannel* ChatMessenger::GetChatMessengerChannel(const std::string& channelID) const {
    for (const auto& channel : channelList)
        if (channel->channelID == channelID) return channel;
    return nullptr;
}

ChatLines ChatMessenger::GetChatDataList(const std::string& channelID) const {
    const ChatMessengerChannel* const channel = GetChatMessengerChannel(channelID);
    return channel ? channel->GetChatDataList() : ChatLines();
}

// The poll position goes back to -1 for the next session, but uniqueID keeps its value, so local
// ids go on rising.
void ChatMessenger::ResetMessenger() {
    lastReceivedID = -1;
    nextPoll.Stop();
    while (!channelList.empty()) {
        // Only once: a later try could undo what the next session has joined.
        KorvaneClientAPI::RequestUnsubscribeChat({.channelId = channelList.back()->channelID});
        // Shortens the list by one, which is what ends the loop. The reference is to the channel
        // itself and not to its place in the list, so it outlasts the erasure.
        Forget(*channelList.back());
    }
}

// Not a recursion on the stack: the answer or the error starts PollAfter, which calls this again.
// Once the session isn't alive the chain breaks here, and the next login has to start it anew.
void ChatMessenger::RequestChatPollRecursive() {
    if (!IsSessionAlive()) return;
    pollBeginTime = World::Current().clock.realTime;
    KorvaneClientAPI::ChatPollRequest({.lastReceivedId = lastReceivedID, .vipChatId = GetVipDMChatId()},
                                      Bind(this, &ChatMessenger::OnPollAnswer),
                                      Bind(this, &ChatMessenger::OnPollError));
}

void ChatMessenger::OnPollAnswer(const ChatPollResponse& response) {
    if (!IsSessionAlive()) return;
    const double held = World::Current().clock.realTime - pollBeginTime;
    // The time that the server held the poll counts towards the pause. An empty answer after 0.25
    // seconds waits another 0.75; one held for 30 seconds gives -29, which PollAfter raises to 0.
    // An answer with lines is followed up without a pause.
    nextPoll = PollAfter(response.dataList.empty() ? static_cast<float>(SHORTEST_EMPTY_POLL - held) : 0);
    // Ids are moments on the server's clock, so its time counts as an id that has been seen. With
    // uniqueID at 900 and a server time of 1000, the next local line gets 1001 and sorts after
    // what was delivered up to then.
    UpdateChatPollUniqueID(response.serverTime);
    UpdateVipDMChatId(response.vipChatId);
    Route(response.dataList);
}

// lastReceivedID is left as it was, so the poll after the pause asks from the same place and no
// line is skipped.
void ChatMessenger::OnPollError(const KorvaneHTTPError& error) {
    GlobalErrorHandler::TellIfOfSession(error);
    nextPoll = PollAfter(PAUSE_AFTER_ERROR);
}

Routine ChatMessenger::PollAfter(float seconds) {
    co_await RealSeconds(std::max(seconds, 0.0f));
    RequestChatPollRecursive();
}

void ChatMessenger::Route(const ChatPolls& dataList) {
    if (dataList.empty()) return;
    // Relies on the server sending the newest last. The position also moves past lines of channels
    // that aren't joined; those are dropped here, and joining such a channel later fetches its
    // recent lines separately.
    lastReceivedID = dataList[dataList.size() - 1].id;
    // Goes through a copy, because subscribers called from OnAddChatPolls may join or leave
    // channels and so change channelList.
    for (const auto& channel : std::vector(channelList)) {
        ChatPolls own;
        for (const ChatPoll& poll : dataList) {
            if (poll.channelId != channel->channelID) continue;
            UpdateChatPollUniqueID(poll.id);
            own.push_back(poll);
        }
        channel->OnAddChatPolls(own);
    }
}

// Numbers the line through ResendChatMessageData, so that a first sending gets its ids the same
// way as a repeated one. Nothing goes to the server until the line is passed to one of the send
// methods.
ChatLine ChatMessenger::MakeChatMessageData(const std::string& channelID, AnyMessage data) {
    ChatMessengerChannel* const channel = GetChatMessengerChannel(channelID);
    if (!channel) return nullptr;
    const auto line = std::make_shared<ChatMessageData>(
        ChatPoll{.channelId = channelID, .userId = GetMyUserId(), .profile = GetMyProfile()});
    ChatPollExtension::ApplyData(line->chatPoll, std::move(data));
    ResendChatMessageData(*line);
    channel->AddLocalCopy(line);
    return line;
}

void ChatMessenger::MakeWelcomChatMessageData(const std::string& channelID) {
    ChatMessengerChannel* const channel = GetChatMessengerChannel(channelID);
    if (!channel) return;
    // Gives -1 for a channel without lines, which leaves uniqueID unchanged.
    UpdateChatPollUniqueID(channel->GetLastReceivedChatPollID());
    // No request id is recorded for it, so no delivered line replaces it as an answer.
    const auto line = std::make_shared<ChatMessageData>(ChatPoll{.id = ++uniqueID, .channelId = channelID});
    line->isSystem = true;
    channel->AddLocalCopy(line);
}

void ChatMessenger::ResendChatMessageData(ChatMessageData& resendData) {
    if (const auto* const channel = GetChatMessengerChannel(resendData.chatPoll.channelId))
        UpdateChatPollUniqueID(channel->GetLastReceivedChatPollID());  // its history may be newer than the last poll
    // The new id is higher than those seen so far, which moves the line to the end. If uniqueID is
    // 500 and the channel's last line is 520, the line gets 521.
    resendData.chatPoll.id = resendData.chatPoll.requestId = ++uniqueID;
    // Earlier request ids are kept, since a sending that seemed to fail may still have reached the
    // server, and its delivered line must find this copy.
    resendData.requestIds.push_back(uniqueID);
    resendData.Post();
}

// The callbacks share ownership of the line, so it can still be marked after its channel has been
// forgotten.
void ChatMessenger::SendChatMessage(const ChatLine& chatData, Callback<void()> onEndAct) {
    const auto succeed = [chatData, onEndAct](const ChatPostMessageResponse&) {
        chatData->SendSuccess();
        onEndAct();
    };
    KorvaneClientAPI::PostChatMessageForChatServer(MakePost<ChatPostMessageRequestV1>(*chatData), succeed,
                                                   FailPost(chatData, onEndAct));
}

void ChatMessenger::SendChatMessageInGlobal(const ChatLine& chatData, Callback<void()> onEndAct) {
    const auto succeed = [chatData, onEndAct](const GlobalChatPostMessageResponse& response) {
        // Comes before onEndAct, so that the caller already finds the new speaker state when it is
        // told.
        UpdateGlobalChatSpeaker(response.speaker, response.serverTime);
        chatData->SendSuccess();
        onEndAct();
    };
    KorvaneClientAPI::PostChatMessageForLogicServer(MakePost<GlobalChatPostMessageRequestV1>(*chatData), succeed,
                                                    FailPost(chatData, onEndAct));
}

// The messenger may be gone by the time the request fails. The line is marked and the caller told
// even then; the ban popup alone needs the messenger.
HTTPErrorCallback ChatMessenger::FailPost(const ChatLine& chatData, Callback<void()> onEndAct) {
    return [self = Ref(this), chatData, onEndAct](const KorvaneHTTPError& error) {
        LogFailure("SendChatMessage", error);
        const auto* const ban = error.errorDetailInfo.As<ErrorDetailInfoBannedUser>();
        // Both the code and the details must speak of a ban, as the popup takes its end from the
        // details. Other errors go to the common handler.
        if (self && ban && error.errorCode == Error::BANNED_USER_ERROR)
            self->OpenChatBannedPopup(ban->isPermanent, ban->banEndTimestamp);
        else GlobalErrorHandler::TellIfOfSession(error);
        chatData->SendFailed();
        onEndAct();
    };
}

Routine ChatMessenger::OpenChatBannedPopup(bool isPermanent, int64_t banEndTimestamp) {
    using StringTableUtils::GetGlobalText;
    const Ref popup = MetaPopupUtils::OpenOKPopup();
    if (!popup) co_return;
    // A permanent ban is reported with an empty expiry in place of a timestamp.
    AEUtils::SendAE("client_banned_user_action",
                    {{"ban_type", "chat"}, {"expire_timestamp", isPermanent ? Value() : Value(banEndTimestamp)}});
    // Read once, so that the button's label and what its answer does stay in agreement however
    // long the popup is open. Without a support page the button just closes it.
    const bool hasSupport = GlobalErrorHandler::HasSupportPage();
    MetaPopupUtils::SetCommonOKPopupData(*popup, nullptr,
                                         isPermanent ? GetGlobalText("ERROR_BANNED_CHAT_PERMANENT")
                                                     : GetGlobalText("ERROR_BANNED_CHAT", {banEndTimestamp}),
                                         GetGlobalText(hasSupport ? "BUTTON_CUSTOMER_SUPPORT" : "BUTTON_OKAY"));
    const Value answer = co_await PopupView::AnswerOf(popup);
    if (hasSupport && answer.To<bool>()) OpenCustomerSupport();
}

void ChatMessenger::OpenCustomerSupport() { GlobalErrorHandler::OpenSupportPage(); }

void ChatMessenger::RequestMuteAsync(bool onOff, const std::string& userId, Callback<void()> onSuccessAct,
                                     HTTPErrorCallback onErrorAct) {
    const auto succeed = [onOff, userId, onSuccessAct](const ChatMuteResponse& response) {
        UpdateMuteUserList(response.muteUserIdList);
        // The server's list has just replaced the local one; this makes sure that the user is out
        // of it, even if the answer still names them.
        if (!onOff) RemoveMuteUserID(userId);
        onSuccessAct();
    };
    KorvaneClientAPI::RequestChatMute({.targetUserId = userId, .mute = onOff}, succeed,
                                      [onErrorAct](const KorvaneHTTPError& error) {
                                          LogFailure("Mute", error);
                                          onErrorAct(error);
                                      });
}

// The callback holds its own copy of the poll, since the caller's may be gone when the answer
// comes.
void ChatMessenger::RequestReportAsync(const ChatPoll& chatPoll, Callback<void()> onSuccessAct,
                                       HTTPErrorCallback onErrorAct) {
    const auto succeed = [self = Ref(this), chatPoll, onSuccessAct](const ChatReportResponse& response) {
        // The messenger guards its own table alone; the mute list is shared state and is updated
        // without it.
        if (self) self->reportTable.insert(chatPoll.id);
        UpdateMuteUserList(response.muteUserIdList);
        // Who was reported is muted locally, whether or not the server's list already has them.
        AppendMuteUserList(chatPoll.userId);
        onSuccessAct();
    };
    KorvaneClientAPI::ReportChatMessage({.targetUserId = chatPoll.userId,
                                         .channelId = chatPoll.channelId,
                                         .type = chatPoll.type,
                                         .data = chatPoll.data},
                                        succeed, [onErrorAct](const KorvaneHTTPError& error) {
                                            LogFailure("Report", error);
                                            onErrorAct(error);
                                        });
}

void ChatMessenger::SetReportable(int64_t chatPollID, bool onOff) {
    if (onOff) reportableTable.insert(chatPollID);
    else reportableTable.erase(chatPollID);
}

bool ChatMessenger::IsMute(const std::string& userId) const { return IsMuteUserId(userId); }

// Sends an event with the user's id and makes no request itself, so the blocking is up to whoever
// listens.
void ChatMessenger::BlockUser(const std::string& userId) { EventSender::SendGlobalMetaEvent({"OnBlock", 0, userId}); }

DESCRIBE(ChatMessenger, ChannelBehaviour, OPERATIONS(MakeWelcomChatMessageData, BlockUser, OpenCustomerSupport))

}
