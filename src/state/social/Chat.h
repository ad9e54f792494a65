#pragma once

#include "engine/describe/Describe.h"
#include "net/RequestState.h"
#include "state/StateValue.h"

namespace Korvane {

// Whose messages the chat shows.
enum class ChattingType { Normal, Club, All };
ENUM_NAMES(ChattingType, Normal, Club, All)

}

// The player's chat with his VIP host.
namespace Korvane::BlackboardQueryUtils {

inline constexpr StateValue<int> GetVipDMChatId{"/vipChatId"};
inline bool IsVipDMChatAvailable() { return GetVipDMChatId() > 0; }
inline std::string GetVipDMChatChannelId() { return "vip:" + std::to_string(GetVipDMChatId()); }
// Tells when the chat comes, returning 1, or goes, returning -1; 0 when it is the same.
int UpdateVipDMChatId(int chatId);

}
