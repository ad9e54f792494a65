/*
 * Registers one handler for win events, and passes each event through a slot filter and then by
 * its name to a typed hook. Subclasses fill in the hooks and may narrow the filter through
 * WantsSlot.
 */
#pragma once

#include "core/events/MessageDispatcher.h"
#include "slot/engine/records/SymbolWin.h"

namespace RedoDoror {

// Lets a component hear of the wins of all machines, from its creation to its end.
template <class Base>
class HearsWins : public Base {
public:
    // Only the first is registered with the dispatcher. The others are compared with the name
    // inside the event data.
    static constexpr std::string_view ON_WIN_EVENT = "OnWinEvent", ON_TOTAL_WIN_EVENT = "TotalWin",
                                      ON_SINGLE_WIN_EVENT = "SingleWin", ON_SKIP_WIN_EVENT = "SkipWin",
                                      ON_TOTAL_WIN_LINE_EVENT = "TotalWinLine";

    // A subclass that overrides this or OnDestroy has to call it, or the handler is not registered
    // or not taken off.
    void OnCreate() override { MessageDispatcher::Register(ON_WIN_EVENT, Bind(this, &HearsWins::Hear)); }
    void OnDestroy() override { MessageDispatcher::UnRegister(ON_WIN_EVENT, Bind(this, &HearsWins::Hear)); }

protected:
    virtual bool WantsSlot(int /*slotIndex*/) { return true; }
    virtual void OnWinEvent(const EventData& eventData) {
        const auto& [name, id, value] = eventData;
        // The name decides the type that is read from the value: one win for a single win, a list
        // for both totals. Unknown names are ignored.
        if (name == ON_SKIP_WIN_EVENT) OnSkipWin();
        else if (name == ON_SINGLE_WIN_EVENT) OnWin(value.To<SymbolWin>());
        else if (name == ON_TOTAL_WIN_EVENT) OnTotalWin(value.To<List<SymbolWin>>());
        else if (name == ON_TOTAL_WIN_LINE_EVENT) OnTotalWinLine(value.To<List<SymbolWin>>());
    }
    virtual void OnTotalWin(const List<SymbolWin>& wins) = 0;
    virtual void OnTotalWinLine(const List<SymbolWin>&) {}
    virtual void OnWin(const SymbolWin& win) = 0;
    virtual void OnSkipWin() {}

private:
    void Hear(const EventData& eventData) {
        if (WantsSlot(eventData.id)) OnWinEvent(eventData);
    }
};

}
