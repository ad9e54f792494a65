#pragma once

#include "local/Feature.h"
#include "wire/messages/Social.h"

namespace Korvane::Local {

// The other players: a few that the catalogue names.
MessageList<UserProfile> GetResidents(const Call& call);

}
