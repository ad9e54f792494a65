#pragma once

#include "slot/machine/Answers.h"
#include "slot/machine/MachineFlow.h"
#include "slot/machine/symbols/CoinSymbolBehaviour.h"

// What the respin board and its eggs know of each other.
namespace ZaruDovido::Slot::SVD {  // dragon

constexpr int ColumnCount = 5, RowCount = 7, FIRST_ROWS = 3;
constexpr int COIN_COUNT = 16, FIRST_JACKPOT_COIN = 12;
enum EggType { Gold = 11, Silver = 12 };

inline Blackboard* GetAnimatorBB() { return &*Ref(Blackboard::FindGlobal("Animator_BB")); }

// What an egg tells when it has arrived where it flies: gold with what that pays.
constexpr const char *GOLD_ARRIVED = "GoldEggArrived", *JACKPOT_ARRIVED = "JackpotEggArrived",
                     *SILVER_ARRIVED = "SilverEggArrived";

inline int OpenRows() { return FIRST_ROWS + *Noted<int>("respinExpandType"); }
// Of those that the bet can win.
inline int HighestJackpot() { return GetAnimatorBB()->GetValue<int>("globalMaxJPIndex"); }
// The gold egg has a picture for each jackpot after its own.
constexpr int SpriteOfCoin(int coinIndex) { return std::max(0, 1 + coinIndex - FIRST_JACKPOT_COIN); }
// Then come the plates on which the eggs of the jackpots lie.
constexpr int PlateOfJackpot(int jackpotIndex) { return 1 + COIN_COUNT - FIRST_JACKPOT_COIN + jackpotIndex; }
// What a gold egg is worth, after the name of its jackpot if it has one.
inline std::string TextOfCoin(const CoinSymbolBehaviour& egg, int coinIndex) {
    const std::string worth = egg.TextOf(egg.coinValues.at(coinIndex));
    if (coinIndex < FIRST_JACKPOT_COIN) return worth;
    return MachineText("JACKPOT_EGG", {egg.TextOf(FIRST_JACKPOT_COIN - 1 - coinIndex), worth});
}

}
