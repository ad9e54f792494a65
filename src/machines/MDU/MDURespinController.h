#pragma once

#include "machines/MDU/MDUBoard.h"
#include "slot/engine/features/FeatureModule.h"
#include "slot/machine/MachineFlow.h"
#include "slot/machine/show/WindowZoom.h"

namespace ZaruDovido::Slot::MDU {

// Keeps the board of the respins. Each of its steps is begun by a content event of its name, and answers with "End"
// and that name.
class MDURespinController : public FeatureModule {
    OBJECT(MDURespinController)

    Ref<ReelWindow> board;
    Ref<ReelWindow> tallReels;  // on which the board pays in the end

    int activeRowCount = BASE_ROWS;
    std::vector<bool> isSpinList;  // by the index of a cell
    BoardRows finalOutputList;

    void OnCreate() override;
    // As its event would. Who awaits it hears of a failure too.
    Routine Run(std::string step);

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
    using Step = Routine (MDURespinController::*)();
    static const std::pair<std::string_view, Step> STEPS[];

    Routine InitRespin();
    Routine ReadyRespin();
    Routine CheckExpectationSpot();
    Routine CheckSpinSpot();
    Routine RespinPowerUp();
    Routine PlayPowerUp(PowerUp kind, Ref<BaseSymbol> symbol);
    Routine ChangeToH1Symbol();
    Routine RestoreRespin();
    Routine MergeMedusa();
};

}
