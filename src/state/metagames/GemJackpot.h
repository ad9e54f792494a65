#pragma once

#include "state/PassiveEventManager.h"
#include "state/StateValue.h"

// The gem jackpot, "/gemJackpotEnterInfo": as the server gave it when the player came in, with what its screens add.
namespace Korvane::BlackboardQueryUtils {

inline EventRef GetGemJackpotEventInfo(bool allowInactive) {
    return PassiveEventManager::GetActiveEventInfo(ClientModels::EventInfoType::GEM_JACKPOT, allowInactive);
}
inline constexpr StateValue<Ref<Blackboard>> GetGemJackpotEnterInfo{"/gemJackpotEnterInfo"};
void UpdateGemJackpotEnterInfo(const ClientModels::Nested<ClientModels::GemJackpotInfo>& gemJackpotInfo);

// Who leaves with a game half played is asked whether to go on or to take what he has.
bool CheckGemJackPotNoDealOpen();
bool CheckGemJackPotNoDealClose();   // he has chosen
bool CheckGemJackPotNoDealReward();  // to take it
// The results that a tester can ask for, as the picker for them has written them.
Value GetMetaDebugSpinList();

}
