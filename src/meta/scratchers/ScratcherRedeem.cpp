/*
 * Sends the request to redeem a scratcher and brings the local state in line with the answer:
 * first the scratcher, then the user sync info, the reward and last the status of the collecting
 * game. The reward goes through a blackboard, from which it is applied and where it stays to be
 * read afterwards. The coroutine ends in one of two callbacks, onSuccess from within the apply
 * step or onFailure when Ask yields false.
 */
#include "meta/scratchers/ScratcherRedeem.h"

#include "app/popup/Ask.h"
#include "blackboard/BlackboardTree.h"
#include "blackboard/MainBlackboard.h"
#include "copiers/ClientAPI2Blackboard.h"
#include "net/KorvaneClientAPI.h"
#include "state/PassiveEventManager.h"
#include "state/UserSync.h"
#include "state/metagames/CollectingGame.h"
#include "state/rewards/Rewards.h"
#include "wire/enums/Event.h"
#include "wire/messages/Common.h"
#include "wire/messages/Game.h"
#include "wire/messages/Reward.h"

namespace Korvane::BlackboardQueryUtils {

using ClientModels::CollectingGameScratcherRedeemResponse;
using ClientModels::EventInfoType;

namespace {

void Apply(const CollectingGameScratcherRedeemResponse& response, Blackboard* agent) {
    // An answer without an updated scratcher is fine: that one step is left out, and the rest is
    // applied all the same.
    if (const auto& scratcher = response.updatedScratcherInfo)
        UpdateCollectingGameScratcher(scratcher->scratcherId, *scratcher);
    UpdateUserSyncInfo(response.userSyncInfo, response.serverTime);
    // The reward is the player's, though he may have closed the popup meanwhile.
    Blackboard* const reward =
        BlackboardUtils::GetOrCreateBlackboard(agent ? agent : MainBlackboard::Get(), "_scratcherRewardResult");
    // Has to come before ApplyRewardResult, which is given only this blackboard and not the
    // response.
    ClientAPI2Blackboard::Serialize(reward, response.rewardResult);
    ApplyRewardResult(reward);
    UpdateCollectingGameStatus();
}

}

Routine RedeemCollectingGameScratcherCoroutine(Ref<Blackboard> agent, int scratcherId, Callback<void()> onSuccess,
                                               Callback<void()> onFailure) {
    const EventRef event = PassiveEventManager::GetActiveEventInfo(EventInfoType::COLLECTING_GAME, true);
    // Captures by value, so that it holds its own agent and onSuccess whenever the answer comes.
    const auto apply = [=](const CollectingGameScratcherRedeemResponse& response) {
        Apply(response, agent);
        onSuccess();
    };
    if (!co_await Ask(KorvaneClientAPI::CollectingGameScratcherRedeemRequest,
                      {.eventId = IdOf(event), .scratcherId = scratcherId},
                      {.refusals = {{ClientModels::Error::INVALID_META_GAME_ERROR}},  // the collection tells its end
                       .showsLoading = false,
                       .apply = apply}))
        onFailure();
}

}
