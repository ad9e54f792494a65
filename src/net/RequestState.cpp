#include "net/RequestState.h"

#include "blackboard/BlackboardUtils.h"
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

}
