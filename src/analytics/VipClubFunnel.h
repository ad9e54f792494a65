#pragma once

#include <string>

#include "engine/describe/Describe.h"

// The player's way to an account. It may lead through other apps, so the device remembers where it began.
namespace Korvane::BiEventUtils {

enum class BIVIPClubFunnelType {
    SETTING,
    FIRST_LOGIN_OPTION,
    VIP_BONUS,
    FB_CONNECT_NUDGE,
    FB_CONNECT_ACTION,
    FRIEND_SUGGESTION,
    PROFILE_VIP_CLUB,
    PROFILE_JOIN_VIP,
    PROFILE_FB_CONNECT,
    OPEN_POPUP,
    EMAIL_CONNECT_NUDGE,
    CHALLENGE_JOIN_VIP,
    FRIENDS_INVITE,
    JOIN_VIP_VIA_ACTION_POPUP
};
ENUM_NAMES(BIVIPClubFunnelType, SETTING, FIRST_LOGIN_OPTION, VIP_BONUS, FB_CONNECT_NUDGE, FB_CONNECT_ACTION,
           FRIEND_SUGGESTION, PROFILE_VIP_CLUB, PROFILE_JOIN_VIP, PROFILE_FB_CONNECT, OPEN_POPUP, EMAIL_CONNECT_NUDGE,
           CHALLENGE_JOIN_VIP, FRIENDS_INVITE, JOIN_VIP_VIA_ACTION_POPUP)
enum class BIVIPClubFunnelStep {
    JOIN_VIP_CLUB_POPUP,
    FB_CONNECT_POPUP,
    EMAIL_CONNECT_POPUP,
    FB_CONNECT_DONE,
    EMAIL_CONNECT_VERIFICATION,
    EMAIL_CONNECT_DONE,
    APPLE_CONNECT_POPUP,
    APPLE_CONNECT_DONE
};
ENUM_NAMES(BIVIPClubFunnelStep, JOIN_VIP_CLUB_POPUP, FB_CONNECT_POPUP, EMAIL_CONNECT_POPUP, FB_CONNECT_DONE,
           EMAIL_CONNECT_VERIFICATION, EMAIL_CONNECT_DONE, APPLE_CONNECT_POPUP, APPLE_CONNECT_DONE)

// It lasts until the next one begins, also across runs. Returns its context id.
std::string SetVIPClubFunnelType(BIVIPClubFunnelType type);
std::string GetVIPClubFunnelContextID();
void ClearVIPClubFunnel();
void SendVIPClubFunnel(BIVIPClubFunnelStep step, bool isAutoFill = false);

}
