/*
 * Keeps one line of text in step with the global channel. UpdateText looks up the newest suitable
 * line afresh each time, so the events that call it need to carry no data. It listens to
 * ChatMetaManager from SetUp until OnDestroy, and also refreshes when the chat is toggled or the
 * blocked users change.
 */
#include "club/chat/messenger/ChatMetaManager.h"
#include "engine/text/Utf8.h"
#include "views/View.h"

namespace Korvane::Chat {

// One line with the newest words of the global channel.
class ChatGlobalTopbar : public View, IChatMetaListener {
    OBJECT(ChatGlobalTopbar)

    void OnDestroy() override {
        View::OnDestroy();
        // The manager may already be gone when the scene is torn down, hence the check.
        if (const auto& manager = ChatMetaManager::Instance()) manager->RemoveListener(*this);
    }

    void UpdateText() {
        const std::string channelID = ChatMetaManager::Instance()->GetChannelID(ChannelType::Global);
        const ChatMessengerChannel* const channel = ChatMessenger::Instance()->GetChatMessengerChannel(channelID);
        // A channel that isn't there is treated like one without a line to show: both end in the
        // dash.
        const ChatLine line = channel ? channel->GetGlobalTopbarChat() : nullptr;
        if (!line) return SetText("Chatting Text", "-");
        SetGlobalText("Chatting Text", "CHAT_GLOBAL_TOPBAR_TEXT", line->GetSenderName("UNKNOWN"),
                      Shorten(line->GetMessage()));
    }

protected:
    void SetUp() override {
        ChatMetaManager::Instance()->AddListener(*this);
        OnMetaEvent("OnChatToggle", &ChatGlobalTopbar::UpdateText);  // its sender may have been reported there
        OnMetaEvent("OnBlockedUserChanged", &ChatGlobalTopbar::UpdateText);
        UpdateText();
    }

private:
    static std::string Shorten(const std::string& text) {
        constexpr size_t MAX_LENGTH = 60;
        // Counts letters and not bytes, so a character of several bytes isn't cut in two. A text
        // of 60 letters stays whole; one of 61 keeps its first 60 and gets an ellipsis.
        return CountLetters(text) <= MAX_LENGTH ? text : std::string(FirstLetters(text, MAX_LENGTH)) + "…";
    }

    void OnGlobalChannelChanged() override { UpdateText(); }
    void OnAddChatMessages(ChannelType type, const std::string&, const ChatLines&) override {
        // Lines of other channels can't change this text.
        if (type == ChannelType::Global) UpdateText();
    }
    void OnAddRecentChatMessages(ChannelType type, const std::string& channelID, const ChatLines& added) override {
        // Recent lines get the same treatment as new ones, since the text is looked up again
        // either way.
        OnAddChatMessages(type, channelID, added);
    }
};
DESCRIBE(ChatGlobalTopbar, View, OPERATIONS(UpdateText))

}
