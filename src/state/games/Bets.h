#pragma once

#include "state/Lists.h"
#include "state/StateValue.h"
#include "wire/messages/Forward.h"

namespace Korvane {

// How a turn is paid for, "./spinType": by the bet, by free spins of the lobby's two kinds, or with its bonus.
enum class SpinType { None, GameSpin, BonusSpin, BuyABonus };
ENUM_NAMES(SpinType, None, GameSpin, BonusSpin, BuyABonus)

// The bets of the game being played. They form a ladder; an extra bet is a share of the bet that is added to it.
namespace BlackboardQueryUtils {

inline constexpr StateValue<List<int64_t>> GetBetList{"./betList"};
inline constexpr StateValue<int> GetBetIndex{"./betIndex"};
inline constexpr StateValue<bool> IsUseForcedExtraBetRatio{"./useForcedExtraBetRatio"};
inline constexpr StateValue<bool> IsUseDefaultBetAfterBonusSpin{"/useDefaultBetAfterBonusSpin"};
inline constexpr StateValue<List<ClientModels::JackpotType>> GetJackpotTypeList{"./jackpotTypeList"};
inline constexpr StateValue<List<int64_t>> GetJackpotMinBetList{"./game/jackpotInfo/eligibleMinBetPerJackpot"};

// What the bet controller has chosen.
inline constexpr StateValue<int> MaxBetIndex{"./maxBetIndex"};
inline constexpr StateValue<int64_t> BetCredit{"./betCredit"};
inline constexpr StateValue<int> LevelRestriction{"./levelRestriction"};  // that the next bet needs, or 0
inline constexpr StateValue<int> ExtendedBetCount{"/extendedValue"};      // that the lounge adds to the level's
inline constexpr StateValue<bool> IsExtendedBet{"/isExtendedBetIndex"};   // whether the bet is one of these
inline constexpr StateValue<SpinType> CurrentSpinType{"./spinType"};
inline constexpr StateValue<bool> IsGameSpin{"./isGameSpin"};  // of any type but None
inline constexpr StateValue<int> GameSpinsLeft{"./gameSpinCount"};
inline constexpr StateValue<bool> AutoSpin{"./autoSpin"};
// The free spins that are left, by their bet.
inline constexpr StateValue<Dictionary<int64_t, int>> GameSpinsByBet{"./gameSpinCountPerBet"};
inline constexpr StateValue<Dictionary<int64_t, int>> BonusSpinsByBet{"./bonusSpinCountPerBet"};

inline int64_t GetIndexedBet(int betIndex) { return ItemAt(GetBetList(), betIndex); }
inline int64_t GetCurrentBet() { return ItemAt(GetBetList(), GetBetIndex(), -1); }
// By that entry of "./game/extraBetRatioList"; 0 where there is none.
int64_t GetExtraBet(int64_t bet, int ratioIndex);
int64_t GetTotalBet(int betIndex);  // with the extra bet
int64_t GetTotalBet();              // of this turn

int64_t GetRawBaseBet(int gameId);
Blackboard* GetExtraBetInfo(int gameId);
// The bets at which the game restricts something else, and which of them is the current one; 0 if none is.
List<int64_t> GetRestrictionMinBetList();
int GetBetIndexByRestrictionList();

// What is left of the free spins at a bet, in "./gameSpinCountPerBet" or "./bonusSpinCountPerBet". Only bets that the
// game knows have a count.
void UpdateBonusSpinCountPerBet(int64_t betCredit, int spinCount, std::string_view where);

}

}
