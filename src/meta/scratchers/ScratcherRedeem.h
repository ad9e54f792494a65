#pragma once

#include "core/Namespaces.h"
#include "engine/object/Callback.h"
#include "engine/time/Routine.h"
#include "graph/Blackboard.h"

namespace Korvane::BlackboardQueryUtils {

// Has the server redeem a scratcher, gives the player what it brings, and leaves that in the popup's blackboard as
// "_scratcherRewardResult". Ends when the server has answered; a failure has been shown to the player by then.
Routine RedeemCollectingGameScratcherCoroutine(Ref<Blackboard> agent, int scratcherId, Callback<void()> onSuccess,
                                               Callback<void()> onFailure);

}
