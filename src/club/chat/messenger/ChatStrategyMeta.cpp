/*
 * Filters the lines of the chat and orders them for the views.
 */
#include "club/chat/messenger/ChatStrategyMeta.h"

#include "club/chat/messenger/ChatMessenger.h"

namespace Korvane::Chat {

bool ChatStrategyMeta::IsVisible(const ChatPoll& chatPoll) {
    const ChatMessenger& messenger = *ChatMessenger::Instance();
    return ChatPollExtension::GetChatType(chatPoll) != ChatType::UNKNOWN && !messenger.IsReported(chatPoll.id) &&
           !messenger.IsMute(chatPoll.userId);
}

// False sorts before true, so a failed line with id 5 stands after a sent one with id 9; ids
// decide only between equals.
bool ChatStrategyMeta::ComesBefore(const ChatLine& a, const ChatLine& b) {
    return std::pair(a->HasFailed(), a->chatPoll.id) < std::pair(b->HasFailed(), b->chatPoll.id);
}

}
