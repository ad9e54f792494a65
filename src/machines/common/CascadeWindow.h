#pragma once

#include "slot/machine/ReelWindow.h"

namespace ZaruDovido::Slot {

// Reels that don't scroll: the old symbols fall out, and the new ones fall in.
class CascadeWindow : public ReelWindow {
    OBJECT(CascadeWindow)

    void Spin(const std::function<bool(Cell)>& isHeld) override;
    Routine Stop() override;
    // Takes cells away. What is above them falls, and the strips go on from there. The deck follows.
    Routine Tumble(std::vector<Cell> cells);
    // The old symbols come back, where no result has replaced them.
    void Restore() const;

private:
    Routine FallOut();

    SoleRoutine leaving;
};

}
