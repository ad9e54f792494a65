#pragma once

#include "local/Feature.h"
#include "wire/messages/Lobby.h"
#include "wire/messages/Notice.h"

namespace Korvane::Local {

// A notice or a banner of the catalogue, with the machine of the week, and the week's end, in their places.
Json FillNotice(Call& call, const Json& notice);

}
