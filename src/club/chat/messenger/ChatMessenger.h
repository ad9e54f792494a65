#pragma once

#include <unordered_set>

#include "club/chat/messenger/ChatMessengerChannel.h"
#include "core/events/ChannelBehaviour.h"
#include "core/singleton/WeakComponentSingleton.h"
#include "net/CallRequestContainer.h"

namespace Korvane::Chat {

// The client's one connection to the chat: the channels that it has joined, the long poll that fills them from the
// login on, and all that the player sends.
class ChatMessenger : public WeakComponentSingleton<ChatMessenger, ChannelBehaviour> {
    OBJECT(ChatMessenger)

    ChatMessenger();

    ChatMessengerChannel& ConnectChannel(const std::string& channelID);
    void DisconnectChannel(const std::string& channelID);
    void Subscribe(const std::string& channelID, IChatMessengerSubscriber& subscriber);
    // The channel stays joined.
    void Unsubscribe(const std::string& channelID, IChatMessengerSubscriber& subscriber);
    void UnsubscribeAll(IChatMessengerSubscriber& subscriber);
    bool IsConnected(const std::string& channelID) const;
    // Null for one that isn't joined.
    ChatMessengerChannel* GetChatMessengerChannel(const std::string& channelID) const;
    ChatLines GetChatDataList(const std::string& channelID) const;

    // The local copy of a line that the player is about to send. Null in a channel that isn't joined.
    ChatLine MakeChatMessageData(const std::string& channelID, ClientModels::AnyMessage data);
    void MakeWelcomChatMessageData(const std::string& channelID);
    // Makes one that has failed the newest, ready to be sent again.
    void ResendChatMessageData(ChatMessageData& resendData);
    // By the time the callback is called, the line says how it has ended. In a global channel it costs a speaker.
    void SendChatMessage(const ChatLine& chatData, Callback<void()> onEndAct);
    void SendChatMessageInGlobal(const ChatLine& chatData, Callback<void()> onEndAct);

    void RequestMuteAsync(bool onOff, const std::string& userId, Callback<void()> onSuccessAct = {},
                          HTTPErrorCallback onErrorAct = {});
    // Mutes who has sent it too.
    void RequestReportAsync(const ChatPoll& chatPoll, Callback<void()> onSuccessAct = {},
                            HTTPErrorCallback onErrorAct = {});
    // Whether a line shows its button for that.
    void SetReportable(int64_t chatPollID, bool onOff);
    bool IsReportable(int64_t chatPollID) const { return reportableTable.contains(chatPollID); }
    bool IsReported(int64_t chatPollID) const { return reportTable.contains(chatPollID); }
    bool IsMute(const std::string& userId) const;
    void BlockUser(const std::string& userId);
    void OpenCustomerSupport();

    void RequestChatPollRecursive();
    void ResetMessenger();

private:
    void OnPollAnswer(const ClientModels::ChatPollResponse& response);
    void OnPollError(const KorvaneHTTPError& error);
    Routine PollAfter(float seconds);
    void Route(const ChatPolls& dataList);
    void Forget(ChatMessengerChannel& channel);
    void UpdateChatPollUniqueID(int64_t id) { uniqueID = std::max(uniqueID, id); }

    HTTPErrorCallback FailPost(const ChatLine& chatData, Callback<void()> onEndAct);
    Routine OpenChatBannedPopup(bool isPermanent, int64_t banEndTimestamp);

    std::vector<Ref<ChatMessengerChannel>> channelList;
    int64_t uniqueID = 0;  // the highest id that it has seen or given
    int64_t lastReceivedID = -1;
    double pollBeginTime = 0;
    SoleRoutine nextPoll;
    std::unordered_set<int64_t> reportableTable, reportTable;
};

}
