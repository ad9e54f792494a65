#pragma once

#include "core/events/MessageDispatcher.h"
#include "slot/engine/records/SymbolWin.h"
#include "slot/engine/reels/machine/BaseSlotMachine.h"
#include "slot/engine/reels/machine/SlotMachinePart.h"

namespace RedoDoror {

// Hears of the wins of its machine, from its creation to its end.
class WinEventListener : public SlotMachinePart {
    OBJECT(WinEventListener)

    static constexpr std::string_view ON_WIN_EVENT = "OnWinEvent", ON_TOTAL_WIN_EVENT = "TotalWin",
                                      ON_SINGLE_WIN_EVENT = "SingleWin", ON_SKIP_WIN_EVENT = "SkipWin",
                                      ON_TOTAL_WIN_LINE_EVENT = "TotalWinLine";
    static constexpr const char* WIN_ANIMATION_NAME = "Win";

    void OnCreate() override;
    void OnDestroy() override;

protected:
    WinEventListener() = default;

    // Only of its own machine.
    virtual void OnWinEvent(const EventData& eventData);
    // Plays each cell once, however many wins it has a part in.
    virtual void OnTotalWin(const List<SymbolWin>& wins);
    virtual void OnTotalWinLine(const List<SymbolWin>&) {}
    virtual void OnWin(const SymbolWin& win);
    virtual void OnSkipWin() {}
    virtual void PlayWin(Cell) {}

private:
    void OnEvent(const EventData& eventData);
};

}
