#pragma once

#include "slot/machine/ReelWindow.h"

namespace ZaruDovido::Slot {

// Reels that don't scroll: the old symbols fall out, and the new ones fall in.
class CascadeWindow : public ReelWindow {
    OBJECT(CascadeWindow)

    std::vector<std::string> landingSounds{"Cascade Land"};  // of each reel, or one for all

    void Spin(const std::function<bool(Cell)>& isHeld) override;
    Routine Stop() override;
    // Takes cells away. What is above them falls, and the strips go on from there. The deck follows.
    Routine Tumble(std::vector<Cell> cells);
    // The old symbols come back, where no result has replaced them.
    void Restore() const;
    // A symbol has landed on that reel. Those that land at once sound once.
    void OnLanded(int column);

private:
    Routine FallOut();

    Routine leaving;
    double lastLanding = 0;
};

}
