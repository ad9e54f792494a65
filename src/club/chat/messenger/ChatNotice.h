#pragma once

#include "club/chat/messenger/ChatMessageData.h"

namespace Korvane::Chat {

// What a line says that a club's competition has put into the chat.
struct ChatNotice {
    std::string title;  // empty where it is about the member who is its sender
    std::string text;
    int memberRank = 0;
    std::string icon;  // a template; empty where the member's picture shows

    // None for any other line.
    static std::optional<ChatNotice> Of(const ChatPoll& chatPoll);
};

}
