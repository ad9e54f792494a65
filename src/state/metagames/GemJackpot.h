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

namespace Korvane::GemJackpotUtils {

using BlackboardQueryUtils::StateValue;

inline std::string slotEnterContextID;  // by which the reports know one visit

inline constexpr StateValue<bool> IsClickedNoDealButton{"/gemJackpotEnterInfo/isClickedNoDeal"};
inline constexpr StateValue<int> FreeSpinCount{"/gemJackpotEnterInfo/freeSpinCount"};
inline constexpr StateValue<int> NextProgress{"/gemJackpotEnterInfo/nextProgress"};
inline constexpr StateValue<int> JackpotInfoIndex{"/gemJackpotEnterInfo/jackpotInfo/index", -1};

// What the player would get now: the jackpot that he has hit, or else the prize of his progress.
int64_t GetRewardCredit();

}
