/*
 * Hides a user by the count of reports first, then by the player's own list in the preferences.
 */
#include "state/IgnoredUsers.h"

#include "engine/files/Preferences.h"
#include "state/StateValue.h"

namespace Korvane::BlackboardQueryUtils {

bool IsIgnoredUser(const std::string& userId, int reportCount) {
    const auto threshold = BlackboardUtils::FindVariable<int>("/values/misc/HIDE_PROFILE_REPORT_THRESHOLD");
    if (threshold && reportCount >= *threshold) return true;
    // Colons at both ends make only whole ids match: 34 isn't found in ":12:345:".
    const std::string list = ":" + Preferences::Current().GetText("ignore_list") + ":";
    return !userId.empty() && list.find(":" + userId + ":") != list.npos;
}

}
