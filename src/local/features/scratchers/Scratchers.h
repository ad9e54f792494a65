#pragma once

#include "local/Feature.h"
#include "wire/messages/Reward.h"

namespace Korvane::Local {

// What a card of a kind promises: its rule, and the greatest prize that a place on it can win.
RewardInfo PromiseScratcher(const Call& call, ScratcherName name);
// One whose prizes are printed as they are paid. The client lets only those grow that come out of the inbox.
RewardInfo PromiseGrownScratcher(const Call& call, ScratcherName name);
// A card as it is printed, with what it has won, which isn't paid by this. For a kind that the catalogue doesn't have
// it is blank.
RewardResultScratcher PrintScratcher(const Call& call, const RewardInfoValueScratcher& promise);

// Into the inbox, where they are played one after the other.
void SendScratchers(Call& call, ScratcherName name, int count, RewardCauseType cause);

}
