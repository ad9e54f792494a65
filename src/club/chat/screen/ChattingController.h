#pragma once

#include "club/chat/messenger/ChatMetaManager.h"
#include "views/PopupView.h"

namespace Korvane::Chat {

class ChattingArea;
class ChattingProfileArea;

// The chat's screen: one channel at a time, its lines, its people, and all that sends a line there.
class ChattingController : public PopupView, public IChatMetaListener {
    OBJECT(ChattingController)

    // A channel with more lines than the first number is cut down to the second when it is entered.
    int maxDataCount = 200;
    int refreshDataCount = 100;

    // Opens it on the channel that it has last shown, if the player still has that.
    static ChattingController* Open(SceneObject* caller);
    void OnDestroy() override;

    ChannelType GetCurrentChannelType() const { return currentChannelType; }
    std::string GetCurrentChannelID() const { return ChatMetaManager::Instance()->GetChannelID(currentChannelType); }
    void ChangeChannelType(ChannelType channelType);
    void ChangeGlobalChannel(int globalIndex);
    Routine RequestRecentAsync();

    // Each says whether the line is on its way.
    bool SendChatMessage(const std::string& message);
    bool SendChatMessageEmoji(ClientModels::EmojiChat emojiChat);
    bool SendChatMessageInstant(ClientModels::InstantChat instantChat);
    bool SendChatMessageClubPr();
    bool SendChatMessageImage(const std::string& base64Image);
    // For a line that has failed.
    void ResendChatPoll(ChatLine chatData);
    void RemoveChatPoll(ChatLine chatData);

    // After whom the player ignores has changed.
    void Refresh();
    // Shows only the newest line for as long as a keyboard covers the screen.
    Routine SetTouchKeyboarding();

    void OnAddChatMessages(ChannelType, const std::string& channelID, const ChatLines& added) override;
    void OnAddRecentChatMessages(ChannelType, const std::string& channelID, const ChatLines& added) override;
    void OnRemoveRequestChatMessages(ChannelType, const std::string& channelID, const ChatLines& removed) override;
    void OnClubChanged() override;

protected:
    void SetUp() override;
    void OnClose() override;

private:
    Routine ChangeChannelTypeAsync();
    void UpdateWidgets();
    void ShowChannel();
    void ReceiveCurrentChatDataList();
    bool IsShown(const std::string& channelID) const { return !shownChannelID.empty() && channelID == shownChannelID; }
    void SetLoadingSpinner(bool onOff) const { SetActive("Loading Anchor", onOff); }

    bool IsSpeakerEnough();
    bool Send(ClientModels::AnyMessage data);
    void Post(const ChatLine& chatData);
    void OnPosted(const ChatLine& chatData);

    void PopupInfo();
    Routine TellEndOfVipChat();

    ChannelType currentChannelType = ChannelType::None;
    std::string shownChannelID;  // empty while the current one isn't connected yet
    SoleRoutine changing;
    bool isTouchKeyboarding = false;
    Ref<ChattingArea> chattingArea;
    Ref<ChattingProfileArea> profileArea;
};

// A part of that screen.
class ChatWidget : public View {
    OBJECT(ChatWidget)

    // The screen has turned to a channel, or the player has got one more.
    virtual void OnChannelChanged(ChannelType) {}

protected:
    ChattingController& Owner() const { return *Ref(sceneObject->GetAbove<ChattingController>()); }
};

}
