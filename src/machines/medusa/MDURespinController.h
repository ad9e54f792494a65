#pragma once

#include "machines/medusa/MDUBoard.h"
#include "slot/machine/MachineFlow.h"
#include "slot/machine/show/WindowZoom.h"

namespace ZaruDovido::Slot::MDU {  // medusa

// Keeps the board of the respins, and takes it through their steps.
class MDURespinController : public Component {
    OBJECT(MDURespinController)

    Ref<ReelWindow> board;
    Ref<ReelWindow> tallReels;  // on which the board pays in the end

    int activeRowCount = BASE_ROWS;
    std::vector<bool> isSpinList;  // by the index of a cell
    BoardRows finalOutputList;

    void InitRespin();
    void ReadyRespin();
    void CheckExpectationSpot();
    void CheckSpinSpot();
    Routine RespinPowerUp();
    void ChangeToH1Symbol();
    void RestoreRespin();

    // Makes a medusa of a cell, and holds it.
    void AddMedusa(Cell cell);
    // The lowest medusa of the first column, which shows all of that as one.
    BaseSymbol& mergeSymbol() const { return board->SymbolAt({0, activeRowCount - 1}); }
    std::vector<Cell> FindCells(int symbol) const;
    // The symbols of the open respin, by the index of a cell, and its power-ups.
    static List<int> GetOutputs();
    static Blackboard& GetPowerUps();

    MachineFlow& flow() const { return *Ref(sceneObject->GetAbove<MachineFlow>()); }

private:
    Routine PlayPowerUp(PowerUp kind, Ref<BaseSymbol> symbol);
    void MergeMedusa();
};

}
