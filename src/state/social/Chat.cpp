/*
 * Stores the VIP chat's id and announces changes to it.
 */
#include "state/social/Chat.h"

#include "events/EventSender.h"

namespace Korvane::BlackboardQueryUtils {

int UpdateVipDMChatId(int chatId) {
    if (GetVipDMChatId() == chatId) return 0;
    // Stored before the event, so listeners can read the new id.
    GetVipDMChatId.Set(chatId);
    const bool isActive = chatId >= 1;
    EventSender::SendGlobalMetaEvent({isActive ? "OnActiveVipDMChat" : "OnInactiveVipDMChat"});
    return isActive ? 1 : -1;
}

}
