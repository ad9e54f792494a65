#pragma once

#include "slot/machine/Answers.h"
#include "slot/machine/FeatureStep.h"
#include "slot/machine/MachineFlow.h"
#include "slot/machine/symbols/CoinSymbolBehaviour.h"

// The respin board. An egg that lands leaves its reel for a drop object, which falls to the bottom of its column.
namespace ZaruDovido::Slot::SVD {

constexpr int ColumnCount = 5, RowCount = 7, MaxExpandType = 4;
constexpr int COIN_COUNT = 16, FIRST_JACKPOT_COIN = 12;
enum EggType { Gold = 11, Silver = 12 };
constexpr std::string_view SILVER_EGGS_NEEDED = "amountSilverEggsO`nTopPanel";

using DropObjects = List<Ref<SceneObject>>;

// The place of a cell in the lists of the board.
constexpr int FlatIndex(Cell cell) { return cell.column * RowCount + cell.row; }
inline Blackboard* GetAnimatorBB() { return &*Ref(Blackboard::FindGlobal("Animator_BB")); }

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

// What works on the board shares the variables of the machine's flow.
template <class Base>
class OnBoard : public Base {
protected:
    using Base::Base;

    static Blackboard* mainFSMBB() {
        return Blackboard::Of(*BlackboardUtils::FindValue<Ref<SceneObject>>("./ContentFSM"));
    }
    template <class T>
    static VariableOf<T> Main(std::string_view path) {
        return BlackboardUtils::GetOrCreateVariable<T>(mainFSMBB(), path);
    }
    static ReelWindow& Board() {
        return *Ref(BlackboardUtils::FindValue<Ref<SceneObject>>("./_slotMachineExpand")->Get<ReelWindow>());
    }
    // By flat index; none where a cell is free.
    static DropObjects Drops() { return *Main<DropObjects>("listFlatGameObj"); }
};

}
