#pragma once

#include "wire/messages/Forward.h"

// What follows the server's answers about bonuses, for Ask's `apply`.
namespace Korvane::BonusRequests {

void CollectVip(const ClientModels::VipDailyBonusCollectResponse& answer);
// For an advertisement, between two of those.
void CollectVipForVideo(const ClientModels::VipDailyBonusVideoAdsFreeResponse& answer);
void NoteVideoRefusal(ClientModels::Error error);

// The spin's coins count; the player's balances wait until the wheel has stopped.
void CountSpin(const ClientModels::DailyBonusWheelSpinResponse& answer);
void CountMegaSpin(const ClientModels::DailyMegaWheelSpinResponse& answer);

}
