#pragma once

#include "club/chat/messenger/ChatMessageData.h"

namespace Korvane::Chat {

// What a line says that a club's competition has put into the chat.
struct ChatNotice {
    std::string title;  // empty where it is about the member who is its sender
    std::string text;
    int memberRank = 0;

    // None for any other line.
    static std::optional<ChatNotice> Of(const ChatPoll& chatPoll);
};

}
