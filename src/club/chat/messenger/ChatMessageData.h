#pragma once

#include <memory>

#include "core/Namespaces.h"
#include "wire/messages/Social.h"

namespace Korvane::Chat {

using ClientModels::ChatPoll;
using ClientModels::ChatType;

// A line of a chat: one that the server has delivered, or the player's own until the server's copy takes its place.
// Ids are moments on the server's clock.
struct ChatMessageData {
    // As the server has delivered it.
    explicit ChatMessageData(ChatPoll poll);

    void Post() { isResponse = isSuccess = false; }
    void SendSuccess() { isResponse = isSuccess = true; }
    void SendFailed() { isResponse = true, isSuccess = false; }
    bool HasFailed() const { return isResponse && !isSuccess; }

    // Its words, ready to be shown: letters only, and none of the bad words.
    const std::string& GetMessage();
    // The same of who has sent it.
    std::string GetSenderName(std::string_view ofNobody) const;
    // The template of its balloon.
    std::string GetAssetName(bool isFirstOfUser) const;

    ChatPoll chatPoll;
    std::string contextID;  // the same however often it is sent
    bool isMe = false;
    bool isResponse = true, isSuccess = true;
    bool isSystem = false;
    bool showDateTime = false;
    bool isNew = true;                // no balloon has shown it yet
    int64_t timestamp = 0;            // the day that a date line tells
    std::vector<int64_t> requestIds;  // of a local copy: one for each time that it was sent

private:
    std::optional<std::string> filterMessage;
};

using ChatLine = std::shared_ptr<ChatMessageData>;
using ChatLines = std::vector<ChatLine>;

namespace ChatPollExtension {

// By the class of its data.
ChatType GetChatType(const ChatPoll& chatPoll);
// The words of a typed or a ready-made line, as they were sent. Empty for other kinds.
std::string GetString(const ChatPoll& chatPoll);
std::string ConvertString(ClientModels::InstantChat instantChat);
// The data is a member of ChatData.
void ApplyData(ChatPoll& chatPoll, ClientModels::AnyMessage data);
inline bool IsGlobalTopbarType(const ChatPoll& chatPoll) {
    return chatPoll.type == ChatType::MESSAGE || chatPoll.type == ChatType::INSTANT;
}

}

}
