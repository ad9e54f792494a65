#pragma once

#include "club/chat/messenger/ChatMessenger.h"
#include "graph/Variable.h"

namespace Korvane::BiEventUtils {
struct ChatRoom;
}

namespace Korvane::Chat {

enum class ChannelType { None, Global, Club, Game, Private, VIP_DM };
ENUM_NAMES(ChannelType, None, Global, Club, Game, Private, VIP_DM)

// A view of the chat. It has to remove itself before it goes.
class IChatMetaListener {
public:
    virtual ~IChatMetaListener() = default;

    virtual void OnGlobalChannelChanged() {}
    virtual void OnAddChatMessages(ChannelType, const std::string& /*channelID*/, const ChatLines&) {}
    virtual void OnAddRecentChatMessages(ChannelType, const std::string& /*channelID*/, const ChatLines&) {}
    virtual void OnRemoveRequestChatMessages(ChannelType, const std::string& /*channelID*/, const ChatLines&) {}
    virtual void OnClubChanged() {}
};

// Keeps the player in the channels that are his: a global one, his club's, his room's and his VIP host's. It counts
// what he hasn't read there, and passes the lines on to the views.
class ChatMetaManager : public WeakComponentSingleton<ChatMetaManager, ChannelBehaviour>, IChatMessengerSubscriber {
    OBJECT(ChatMetaManager)

    std::vector<std::string> emoticonList;  // for each EmojiChat

    ChatMetaManager();
    void OnDestroy() override;

    // Whether he has such a channel, and whether it shouldn't even have a tab.
    bool IsValidate(ChannelType channelType) const;
    bool IsHideChannel(ChannelType channelType) const;
    // Empty where he has none.
    std::string GetChannelID(ChannelType channelType) const;
    ChannelType GetChannelType(const std::string& channelID) const;
    BiEventUtils::ChatRoom DescribeRoom(ChannelType channelType) const;

    // One for each language.
    const std::vector<ClientModels::GlobalChatInfo>& GetGlobalChannelInfos() const { return globalChannelInfos; }
    int GetGlobalChannelIndex() const { return globalChannelIndex; }
    std::string GetGlobalChannelName() const;
    void ChangeGlobalChannel(int globalIndex);

    int GetUnreadMessageCount(ChannelType channelType) const;
    void ConfirmReadMessage(ChannelType channelType);
    void SubscribeMessageChangeListener(Callback<void()> listener) { unreadMessageCallback.Add(std::move(listener)); }
    void UnsubscribeMessageChangeListener(const Callback<void()>& listener) { unreadMessageCallback.Remove(listener); }

    void AddListener(IChatMetaListener& listener) { listeners.push_back(&listener); }
    void RemoveListener(IChatMetaListener& listener) { std::erase(listeners, &listener); }

    void Clear();

    // What the screen keeps from one opening to the next.
    struct ScreenMemory {
        ChannelType lastChannelType = ChannelType::Global;
        double unLockTime = -1;  // of the ready-made lines, on the real clock
        bool hasWelcomed = false;
    };
    ScreenMemory screenMemory;

private:
    void OnFinishedLogin();
    void ReadGlobalChannels();
    // Leaves the channel of that type for the one that is his now, if any.
    void Follow(ChannelType channelType);
    void OnClubChanged(Variable&);
    void OnInGameChanged(Variable&) { Follow(ChannelType::Game); }
    Routine TellWhenGlobalIsConnected();
    void CountUnread(ChannelType channelType, const ChatLines& added);
    void ReportNotices(ChannelType channelType, const ChatLines& added) const;
    void PassOn(auto hook, const std::string& channelID, const ChatLines& lines) const;

    void OnConnectedChannel(const std::string& channelID) override { ConfirmReadMessage(GetChannelType(channelID)); }
    void OnDisconnectedChannel(const std::string& channelID) override { OnConnectedChannel(channelID); }
    void OnAddChatMessages(const std::string& channelID, const ChatLines& added) override;
    void OnAddRecentChatMessages(const std::string& channelID, const ChatLines& added) override;
    void OnRemoveRequestChatMessages(const std::string& channelID, const ChatLines& removed) override;

    std::vector<ClientModels::GlobalChatInfo> globalChannelInfos;
    int globalChannelIndex = 0;
    SoleRoutine switching;
    std::map<ChannelType, std::string> connectChannels;
    std::map<ChannelType, int> unreadMessageCounts;
    Callbacks<> unreadMessageCallback;
    std::vector<IChatMetaListener*> listeners;
};

}
