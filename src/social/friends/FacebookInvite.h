#pragma once

#include "device/SocialManager.h"
#include "state/StateValue.h"

namespace Korvane {

// Facebook asks the player whom, and nothing comes back.
inline void InviteFacebookFriends() {
    using Words = BlackboardQueryUtils::StateValue<std::string>;
    SocialManager::InviteFB(Words{"/values/misc/FACEBOOK_GAMEREQUEST_MESSAGE"}(),
                            Words{"/values/misc/FACEBOOK_GAMEREQUEST_TITLE"}(), {});
}

}
