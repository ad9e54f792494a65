#include "state/Switches.h"

#include "core/host/Analytics.h"
#include "engine/base/Log.h"
#include "state/Screens.h"

namespace Korvane::BlackboardQueryUtils {

bool IsABEnabled(const std::string& abKey) {
    return BlackboardUtils::FindVariable<bool>("/values/misc/" + abKey).Or(true);
}

bool IsAvailableVerticalUI(const std::string& abTypeName) {
    if (abTypeName.empty()) return true;
    const auto known = BlackboardUtils::FindVariable<bool>("/values/misc/ENABLE_VERTICAL_MODE/" + abTypeName);
    if (!known)
        Log::Error(
            "BlackboardQueryUtilsCommon.IsAvailableVerticalUI failure. abTypeName:\"{}\" is invalid variable name.",
            abTypeName);
    return known.Or(false);
}

bool IsEnableVerticalUI(const std::string& abTypeName) {
    return IsAvailableVerticalUI(abTypeName) && GetOrientation() == ClientModels::Orientation::PORTRAIT;
}

void BI_Device_Push_Setting(const std::string& contextID) {
    Analytics::CustomEvent("client_device_push_setting",
                           {{"context_id", contextID}, {"device_push_setting", GetDevicePushSetting()}});
}

}
