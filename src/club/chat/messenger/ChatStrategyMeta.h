#pragma once

#include "club/chat/messenger/ChatMessageData.h"

// Which lines are kept, and in what order they stand.
namespace Korvane::Chat::ChatStrategyMeta {

// Not what has been reported, comes from someone who is muted, or is of no known kind.
bool IsVisible(const ChatPoll& chatPoll);
// By their ids, but those that couldn't be sent come last.
bool ComesBefore(const ChatLine& a, const ChatLine& b);

}
