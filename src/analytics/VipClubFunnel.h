#pragma once

#include <string>

namespace Korvane::BiEventUtils {

// Where a player has set out to link an account, by the numbers that the reports know.
enum class VipClubFunnelType { InboxBanner = 4, Profile = 6, OpenPopup = 9, FriendsInvite = 12, ActionPopup = 13 };
// It lasts until the next one begins, also across runs. Returns its context id.
std::string SetVIPClubFunnelType(VipClubFunnelType type);

}
