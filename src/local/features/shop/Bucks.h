#pragma once

#include "local/Feature.h"
#include "wire/messages/Shop.h"

// What the player pays with where there is no store, in cents. He starts with some, and who has spent them finds a gift
// of more in his inbox each day.
namespace Korvane::Local {

int64_t& Bucks(Call& call);
UserBucks DescribeBucks(Call& call);

}
