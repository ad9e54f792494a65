#pragma once

#include "local/Feature.h"

namespace Korvane::Local {

// Without those who only ask to be.
MessageList<FriendInfo> GetFriends(Call& call);

}
