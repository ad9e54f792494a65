#pragma once

#include "engine/time/Routine.h"
#include "wire/messages/Forward.h"

// What follows the server's answers about bonuses, for Ask's `apply`.
namespace Korvane::BonusRequests {

void CollectVip(const ClientModels::VipDailyBonusCollectResponse& answer);
// For an advertisement, between two of those.
void CollectVipForVideo(const ClientModels::VipDailyBonusVideoAdsFreeResponse& answer);
void NoteVideoRefusal(ClientModels::Error error);

// For an advertisement, the time bonus is ready at once.
void RefillTimeBonus(const ClientModels::VideoAdsClaimResponse& answer);

// The spin's coins count; the player's balances wait until the wheel has stopped.
void CountSpin(const ClientModels::DailyBonusWheelSpinResponse& answer);
void CountMegaSpin(const ClientModels::DailyMegaWheelSpinResponse& answer);

// How the jackpot of a daily wheel stands now. False when the server hasn't told it: then it goes on as it was.
Task<bool> LearnJackpot(ClientModels::MetaJackpotType wheel);

}
