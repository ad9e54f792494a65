#pragma once

#include "core/Namespaces.h"
#include "graph/Blackboard.h"
#include "wire/messages/Forward.h"

// What the player wins one after the other, so that the last popup can show it all. The lists stand in the blackboards
// of the popups, which hand them on to each other.
namespace Korvane::BlackboardQueryUtils {

// Scratchers: their names, prizes and sizes of wins. An info describes the popup that is asked for.
void SetScratcherPopupInfo(Blackboard* scratcherBB, Blackboard* infoBB, SceneObject* caller);
void SetScratcherTotalResultPopupInfo(Blackboard* scratcherBB, Blackboard* infoBB, SceneObject* caller, bool isReward);
// Shares the lists of the info, and adds the scratcher that was redeemed last. One that came as a reward is in them.
void SetScratcherPrizeInfo(Blackboard* scratcherBB, Blackboard* infoBB, bool isReward);
void SetScratcherPrizeInfoFromRewardResult(Blackboard* scratcherBB, Blackboard* rewardResultBB);
void ClearScratcherPrizeInfo(Blackboard* scratcherBB);

// A deal of the hidden-objects game: its prizes and the jackpots among them.
void AddHogDealTotalPrizeInfo(Blackboard* popupBB, int64_t prize, ClientModels::HogDealJackpotType jackpotType);
int GetHogDealTotalPrizeCount(Blackboard* popupBB);
void ClearHogDealTotalPrizeInfo(Blackboard* popupBB);

}
