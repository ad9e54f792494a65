#include "slot/engine/tasks/events/WinEventListener.h"

namespace RedoDoror {

void WinEventListener::OnCreate() { MessageDispatcher::Register(ON_WIN_EVENT, Bind(this, &WinEventListener::OnEvent)); }
void WinEventListener::OnDestroy() {
    MessageDispatcher::UnRegister(ON_WIN_EVENT, Bind(this, &WinEventListener::OnEvent));
}

void WinEventListener::OnEvent(const EventData& eventData) {
    if (eventData.id == machine().slotIndex) OnWinEvent(eventData);
}

void WinEventListener::OnWinEvent(const EventData& eventData) {
    const auto& [name, id, value] = eventData;
    if (name == ON_SKIP_WIN_EVENT) OnSkipWin();
    else if (name == ON_SINGLE_WIN_EVENT) OnWin(value.To<SymbolWin>());
    else if (name == ON_TOTAL_WIN_EVENT) OnTotalWin(value.To<List<SymbolWin>>());
    else if (name == ON_TOTAL_WIN_LINE_EVENT) OnTotalWinLine(value.To<List<SymbolWin>>());
}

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
