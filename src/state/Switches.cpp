/*
 * Answers whether features and layouts are on, and gathers the player's options for the server.
 * What happens when a variable is missing differs: a comparison switch counts as on, while an
 * upright layout and a user option count as off.
 */
#include "state/Switches.h"

#include "core/host/Analytics.h"
#include "engine/base/Log.h"
#include "state/Screens.h"
#include "wire/messages/Account.h"

namespace Korvane::BlackboardQueryUtils {

bool IsABEnabled(const std::string& abKey) {
    return BlackboardUtils::FindVariable<bool>("/values/misc/" + abKey).Or(true);
}

bool IsAvailableVerticalUI(const std::string& abTypeName) {
    // No name means no restriction, so the device's orientation alone decides in
    // IsEnableVerticalUI.
    if (abTypeName.empty()) return true;
    const auto known = BlackboardUtils::FindVariable<bool>("/values/misc/ENABLE_VERTICAL_MODE/" + abTypeName);
    // A layout that is switched off stays silent; a name without a variable is logged, since it
    // may be misspelt, and then counts as off.
    if (!known)
        Log::Error(
            "BlackboardQueryUtilsCommon.IsAvailableVerticalUI failure. abTypeName:\"{}\" is invalid variable name.",
            abTypeName);
    return known.Or(false);
}

bool IsEnableVerticalUI(const std::string& abTypeName) {
    return IsAvailableVerticalUI(abTypeName) && GetOrientation() == ClientModels::Orientation::PORTRAIT;
}

ClientModels::SystemOptionsUpdateRequest DescribeUserOptions() {
    const auto isOn = [](const char* option) {
        return BlackboardUtils::FindVariable<bool>(std::string("/userOptions/") + option).Or(false);
    };
    // Designated initializers must follow the order in which the request declares its fields.
    return {.pushNotification = isOn("pushNotification"),
            .kudoJackpot = isOn("kudoJackpot"),
            .kudoTournament = isOn("kudoTournament"),
            .globalChat = isOn("globalChat"),
            .kudoNewUserWelcome = isOn("kudoNewUserWelcome"),
            .enablePipMode = isOn("enablePipMode")};
}

void BI_Device_Push_Setting(const std::string& contextID) {
    Analytics::CustomEvent("client_device_push_setting",
                           {{"context_id", contextID}, {"device_push_setting", GetDevicePushSetting()}});
}

}
