/*
 * Supplies values that requests carry: the chat server's headers, the push setting and the id of
 * an inbox visit, taken from the blackboards and the device.
 */
#include "net/RequestState.h"

#include "blackboard/BlackboardUtils.h"
#include "blackboard/ContentBlackboard.h"
#include "core/random/RandomUtils.h"
#include "device/NativeHelper.h"

namespace Korvane::BlackboardQueryUtils {

Dictionary<std::string, std::string> GetChatRequestHeaders() {
    static const auto chatHeaders = Dictionary<std::string, std::string>::Empty();
    const auto token = BlackboardUtils::FindVariable<std::string>("/chatToken");
    if (!token) return {};
    // The token is looked up on each call, so a new one replaces the old in the shared dictionary.
    chatHeaders["Authorization"] = "Bearer " + *token;
    return chatHeaders;
}

const char* GetDevicePushSetting() { return NativeHelper::GetPushNotificationSubscribed() ? "ON" : "OFF"; }

constexpr std::string_view INBOX_VISIT = "inboxEnterContextId";

void BeginInboxVisit() {
    BlackboardUtils::SetOrCreateValue(ContentBlackboard::Get(), INBOX_VISIT, RandomUtils::MakeUid());
}

std::string GetInboxEnterContextID() {
    Blackboard* const content = ContentBlackboard::Get();
    // Without a content blackboard there is nowhere to keep an id, so none is made.
    if (!content) return "";
    if (!content->GetVariable(INBOX_VISIT)) BeginInboxVisit();
    return content->GetValue<std::string>(INBOX_VISIT);
}

}
