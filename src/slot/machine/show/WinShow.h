#pragma once

#include "core/Namespaces.h"
#include "slot/engine/records/SymbolWin.h"
#include "slot/machine/show/Celebration.h"

namespace ZaruDovido::Slot {

// Shows the wins of a spin: all together, then one after the other until the next spin, the highest first. Symbols,
// lines and sounds hear of them on the channel of wins, and windows without a part in them of "OtherWin".
class WinShow : public Component {
    OBJECT(WinShow)

    Ref<Label> sign;  // tells what one win pays, or why nothing spins
    Ref<Celebration> celebration;

    struct WindowWins {
        int slotIndex = 0;
        List<SymbolWin> wins = List<SymbolWin>::Empty();
    };
    // Lasts as long as the bar counts, unless the player presses. What is about to be celebrated is counted there
    // alone.
    Routine Show(List<SymbolWin> wins, int slotIndex) { return Show({{slotIndex, wins}}); }
    // Those of windows that have spun together sound as one by "CombinedWinSound".
    Routine Show(std::vector<WindowWins> windows);
    // Only that, for a game that shows its wins itself.
    Routine CountUp();
    void Clear();
    // Calls out no single win any more. What has won still shows it.
    void Hush();
    // Those that still show it, after something has covered them.
    void CallAgain();
    // The next wins are the last of the turn, though a bonus is still open.
    void NoteLast() { isLast = true; }
    // What a total or a jackpot's banner has counted isn't counted once more by the celebration of the same sum.
    void NoteCounted(int64_t credit) { counted = credit; }
    // Nothing unless the turn's win is a big one.
    Routine Celebrate();
    // Whether that follows, so that nothing else need count it.
    bool IsCelebratedNext() const;
    // The type of the turn's win so far, or of another; -1 where it isn't a big one.
    static int FindBigWin();
    static int FindBigWin(int64_t win);
    void Notify(const std::string& text);

private:
    Routine Cycle();
    void SkipWins() const;
    void SetSign(const std::string& text) const;

    std::vector<int> shownSlots{0};
    std::vector<WindowWins> shown;
    SoleRoutine cycle;
    bool isLast = false;
    int64_t counted = 0;  // at last in this turn, by others
    int64_t onBar = 0;    // and of its wins, by the bar
};

// Counts a text up to a credit, and ends with it also when the player presses, or whatever else hurries it.
Routine CountCredit(Ref<Label> text, int64_t credit, float seconds, int64_t from = 0,
                    std::function<bool()> isHurried = {});

}
