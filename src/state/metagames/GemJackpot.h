#pragma once

#include "state/PassiveEventManager.h"
#include "state/StateValue.h"
#include "wire/enums/Event.h"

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
void KeepNoDealAnswer(bool takesPrize);
// The results that a tester can ask for, each with its code and description.
Value GetMetaDebugSpinList();

}

namespace Korvane::GemJackpotUtils {

using BlackboardQueryUtils::StateValue;

inline std::string slotEnterContextID;  // by which the reports know one visit

inline constexpr StateValue<bool> IsClickedNoDealButton{"/gemJackpotEnterInfo/isClickedNoDeal"};
inline constexpr StateValue<int> FreeSpinCount{"/gemJackpotEnterInfo/freeSpinCount"};
inline constexpr StateValue<int> PrevProgress{"/gemJackpotEnterInfo/prevProgress"};
inline constexpr StateValue<int> NextProgress{"/gemJackpotEnterInfo/nextProgress"};
inline constexpr StateValue<int> JackpotInfoIndex{"/gemJackpotEnterInfo/jackpotInfo/index", -1};
inline constexpr StateValue<int64_t> GemForSpin{"/gemJackpotEnterInfo/gemForSpin"};
inline constexpr StateValue<int64_t> GrandJackpotRewardAmount{"/gemJackpotEnterInfo/grandJackpotRewardAmount"};
inline constexpr StateValue<int64_t> LastVideoAdsClaimTimestamp{"/gemJackpotEnterInfo/lastVideoAdsClaimTimestamp"};
inline constexpr StateValue<int64_t> CoolTime{"/gemJackpotEnterInfo/gemJackpotCooltime"};
inline constexpr StateValue<List<int64_t>> SlotReelRewardList{"/gemJackpotEnterInfo/slotReelRewardList"};
inline constexpr StateValue<List<int>> SlotReelSetResultIndexList{"/gemJackpotEnterInfo/slotReelSetResultIndexList"};
// The price of the player's usual purchase; 0 when the server has none.
inline constexpr StateValue<double> FPP{"/gemJackpotEnterInfo/favoritePurchasePrice"};

// What the events make of rewards and of the price of a spin, as the server counts it for this visit: by those that
// were on when the player came in.
int64_t EventRewardMultiply();
int64_t EventSpinGemSale();
int64_t GemForSpinSale();

// The strips of the tower's reels, and of the one that draws a jackpot.
List<List<List<int>>> GetReelSets();

// What the player would get now: the jackpot that he has hit, or else the prize of his progress.
int64_t GetRewardCredit();
// That of a jackpot, with the events. The grand one is that of the last spin, which may have won it.
int64_t GetJackpotCredit(ClientModels::GemJackpotJackpotSymbolType type,
                         int64_t eventNumerator = EventRewardMultiply());
// How the grand one grows; null when the server has told nothing. What it multiplies that by is told beside it.
Blackboard* GetGrowingJackpot();
inline constexpr StateValue<int64_t> GrandJackpotMultiplyNumerator{"/gemJackpotEnterInfo/grandJackpotMultiplyNumerator",
                                                                   100};

bool CheckGemJackpotTrySpin();  // he has a free spin, or the gems for one
bool CheckGemJackpotBonus();    // the last spin has won a jackpot
// Takes a free spin if there is one, and tells whether it did.
bool StartSpin();

// What the answers of the server change.
void TakeInfo(const ClientModels::GemJackpotInfoResponse& answer);
// The events that its "common" names have to be known by the time that the screen opens.
void Enter(const ClientModels::GemJackpotEnterResponse& answer);
void TakeSpin(const ClientModels::GemJackpotSpinResponse& answer);
void TakeReward(const ClientModels::GemJackpotCollectRewardResponse& answer);
void TakeFreeSpin(const ClientModels::GemJackpotVideoAdsClaimResponse& answer);

}
