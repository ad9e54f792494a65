#pragma once

#include "engine/object/SceneEvent.h"
#include "slot/machine/MachineFeature.h"
#include "slot/machine/ReelWindow.h"

namespace ZaruDovido::Slot {

// Plays the "respins" of a bonus on a board: coins that land are held and reset the count, and all pay at the end.
// "./customData/isRespin" tells that they are under way.
class Respins : public MachineFeature {
    OBJECT(Respins)

    Ref<ReelWindow> board;
    std::vector<int> blanks;  // the symbols of which one stops where no coin does
    int count = 3;
    SymbolAttribute trigger = SymbolAttribute::Scatter1;
    std::string caption = "RESPINS", detail = "RESPINS_DETAIL";  // keys of texts
    SceneEvent<bool> onChanged;                                  // whether they are under way

    Routine OnEnter() override;
    Routine PlayBonus() override;
    void OnTurnEnd() override { SetPlaying(false); }

protected:
    struct Coin {
        Cell cell;
        int symbol, index;
        int64_t credit;
    };

    // Those of one respin have landed; one is about to pay.
    virtual Routine OnLanded(std::vector<Coin>) { co_return; }
    virtual Routine OnPay(Coin coin);
    virtual void SetPlaying(bool isPlaying);

private:
    static std::vector<Coin> ReadCoins(const Blackboard& respin);
    Routine Respin(std::vector<Coin> held, std::vector<Coin> landing);
};

}
