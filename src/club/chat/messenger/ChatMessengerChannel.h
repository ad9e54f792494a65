#pragma once

#include <map>

#include "club/chat/messenger/ChatMessageData.h"
#include "engine/object/Callback.h"
#include "engine/object/Component.h"

namespace Korvane::Chat {

using ChatPolls = ClientModels::MessageList<ChatPoll>;

// Hears what happens in channels. It has to unsubscribe before it goes.
class IChatMessengerSubscriber {
public:
    virtual ~IChatMessengerSubscriber() = default;

    virtual void OnConnectedChannel(const std::string& channelID) = 0;
    virtual void OnDisconnectedChannel(const std::string& channelID) = 0;
    virtual void OnAddChatMessages(const std::string& channelID, const ChatLines& added) = 0;
    virtual void OnAddRecentChatMessages(const std::string& channelID, const ChatLines& added) = 0;
    // Local copies whose place the server's are about to take.
    virtual void OnRemoveRequestChatMessages(const std::string& channelID, const ChatLines& removed) = 0;
};

enum class ChannelStatus { DISCONNECTED, ONGOING, CONNECTED };

// A channel that the client has joined, with its lines. What it asks of the server it asks until that succeeds.
class ChatMessengerChannel : public Component {
    OBJECT(ChatMessengerChannel)

    std::string channelID;
    float reconnectDelay = 2;

    ChannelStatus GetStatus() const { return status; }
    bool IsLeaving() const { return isLeaving; }
    // Joins it and fetches its last lines, unless that has been done.
    Routine TryConnect();
    Routine TryDisconnect(Callback<void()> successAct);
    // Fetches the lines before one, or the last ones for -1. Nothing while it is busy.
    Routine RequestRecent(int64_t receiveID);

    void AddSubscriber(IChatMessengerSubscriber& subscriber);
    void RemoveSubscriber(IChatMessengerSubscriber& subscriber) { std::erase(subscribers, &subscriber); }

    // Lines from the server: each is kept once, however often it comes.
    void OnAddChatPolls(const ChatPolls& pollList);
    // A line that the server doesn't have yet.
    void AddLocalCopy(const ChatLine& line) { localCopies.push_back(line); }
    bool RemoveLocalCopy(const ChatLine& line) { return std::erase(localCopies, line) > 0; }
    bool HasLocalCopy(const ChatLine& line) const { return std::ranges::count(localCopies, line) > 0; }
    // Forgets so many of the oldest that the server has.
    void OnRemoveChatPolls(size_t count);

    // In their order, without those of whom the player ignores.
    ChatLines GetChatDataList() const;
    // The newest with words in it, of someone whom the player doesn't ignore. Null without one.
    ChatLine GetGlobalTopbarChat() const;
    // Of those that the server has; -1 without any.
    int64_t GetFirstReceivedChatPollID() const { return chatDataDict.empty() ? -1 : chatDataDict.begin()->first; }
    int64_t GetLastReceivedChatPollID() const { return chatDataDict.empty() ? -1 : chatDataDict.rbegin()->first; }

private:
    Routine FetchRecent(int64_t receiveID);
    ChatLines AddChatPolls(const ChatPolls& pollList);
    void DropAnsweredCopies(const ChatLines& delivered);
    void Tell(auto hook, const auto&... arguments) const;

    ChannelStatus status = ChannelStatus::DISCONNECTED;
    bool isLeaving = false;
    std::map<int64_t, ChatLine> chatDataDict;  // by their ids
    ChatLines localCopies;                     // apart, since the server may give their ids to other lines
    std::vector<IChatMessengerSubscriber*> subscribers;
};

}
