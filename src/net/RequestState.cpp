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
    chatHeaders["Authorization"] = "Bearer " + *token;
    return chatHeaders;
}

const char* GetDevicePushSetting() { return NativeHelper::GetPushNotificationSubscribed() ? "ON" : "OFF"; }

std::string GetInboxEnterContextID() {
    constexpr std::string_view KEY = "inboxEnterContextId";
    Blackboard* const content = ContentBlackboard::Get();
    if (!content) return "";
    if (!content->GetVariable(KEY)) BlackboardUtils::SetOrCreateValue(content, KEY, RandomUtils::MakeUid());
    return content->GetValue<std::string>(KEY);
}

}
