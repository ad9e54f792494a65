#pragma once

#include "local/Feature.h"
#include "wire/messages/Lobby.h"

namespace Korvane::Local {

// One of the catalogue, with the machine of the week, and the week's end, in their places.
Notice DescribeNotice(Call& call, const Json& notice);

}
