#pragma once

#include "engine/base/Dictionary.h"
#include "engine/describe/Describe.h"
#include "state/StateValue.h"

namespace Korvane {

// Whose messages the chat shows.
enum class ChattingType { Normal, Club, All };
ENUM_NAMES(ChattingType, Normal, Club, All)

}

// What the client says to the chat server, and the player's chat with his VIP host.
namespace Korvane::BlackboardQueryUtils {

// All requests share one dictionary. None before the login.
Dictionary<std::string, std::string> GetChatRequestHeaders();

inline constexpr StateValue<int> GetVipDMChatId{"/vipChatId"};
inline bool IsVipDMChatAvailable() { return GetVipDMChatId() > 0; }
inline std::string GetVipDMChatChannelId() { return "vip:" + std::to_string(GetVipDMChatId()); }
// Tells when the chat comes, returning 1, or goes, returning -1; 0 when it is the same.
int UpdateVipDMChatId(int chatId);

}
