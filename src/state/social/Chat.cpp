#include "state/social/Chat.h"

#include "graph/events/EventSender.h"

namespace Korvane::BlackboardQueryUtils {

Dictionary<std::string, std::string> GetChatRequestHeaders() {
    static const auto chatHeaders = Dictionary<std::string, std::string>::Empty();
    const auto token = BlackboardUtils::FindVariable<std::string>("/chatToken");
    if (!token) return {};
    chatHeaders["Authorization"] = "Bearer " + *token;
    return chatHeaders;
}

int UpdateVipDMChatId(int chatId) {
    if (GetVipDMChatId() == chatId) return 0;
    GetVipDMChatId.Set(chatId);
    const bool isActive = chatId >= 1;
    EventSender::SendGlobalMetaEvent({isActive ? "OnActiveVipDMChat" : "OnInactiveVipDMChat"});
    return isActive ? 1 : -1;
}

}
