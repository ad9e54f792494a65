/*
 * Passes the cells of its machine's wins on to PlayWin, which subclasses fill in. OnTotalWin marks
 * the hash code of each cell it has played.
 */
#include "slot/engine/tasks/events/WinEventListener.h"

namespace RedoDoror {

void WinEventListener::OnTotalWin(const List<SymbolWin>& wins) {
    OrderedMap<int, bool> usedCells;
    for (const SymbolWin& win : wins)
        for (const Cell cell : win.cells)
            if (!std::exchange(usedCells[cell.GetHashCode()], true)) PlayWin(cell);
}

void WinEventListener::OnWin(const SymbolWin& win) {
    for (const Cell cell : win.cells) PlayWin(cell);
}

DESCRIBE(WinEventListener, SlotMachinePart)

}
