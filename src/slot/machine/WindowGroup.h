#pragma once

#include "slot/machine/ReelWindow.h"

namespace ZaruDovido::Slot {

// Windows that are shown together, with what stands around them. For the flow the first one stands for all.
class WindowGroup : public Component {
    OBJECT(WindowGroup)

    std::vector<Ref<ReelWindow>> windows;
    Ref<SceneObject> surroundings;

    void Show() const;
    // Back to the base reels.
    void Hide() const;
    // Boards that show one symbol in all their cells.
    void Fill(int symbol) const;

    struct Landing {
        int window;
        Cell cell;
        int symbol;
        int64_t credit = 0;  // of a coin, and the jackpot that it is
        int jackpot = -1;
    };
    Shared<SymbolInfo> MakeSymbol(const Landing& landing) const;
    // Spins the free cells of the first boards, onto these symbols and onto the blank elsewhere. One that lands in no
    // cell of theirs throws std::out_of_range before anything moves.
    Routine Respin(int count, std::vector<Landing> landings, int blank,
                   std::function<bool(int window, Cell)> isHeld = {});
};

}
