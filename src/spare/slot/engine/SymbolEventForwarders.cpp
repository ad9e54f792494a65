/*
 * Turns win events into animations and borders on single cells of the machine. Each listener
 * starts its display cell by cell in PlayWin and ends it by visiting the symbols, so a skip needs
 * no list of what was shown. The first works on whatever covers the cell, the second on the symbol
 * of the reel, whose WinBorderDelegator keeps the pooled border until the skip.
 */
#include "slot/engine/tasks/events/WinEventListener.h"
#include "spare/core/PooledObjectDelegator.h"

namespace RedoDoror {

// Shows wins also on the cells of large symbols that are not their pivots.
class SlotMachineEventForwarder_LinkOrigin : public WinEventListener {
    OBJECT(SlotMachineEventForwarder_LinkOrigin)

    static constexpr const char* LINK_ORIGIN_WIN_ANIMATION_NAME = "Link Origin Win";

protected:
    void OnSkipWin() override {
        machine().Visit([&](BaseSymbol& symbol) {
            if (const auto shown = GetShown(&symbol); !shown->isPivot()) shown->Skip();
        });
    }
    void PlayWin(Cell cell) override {
        const auto shown = GetShown(machine().GetSymbol(cell.column, cell.row));
        if (!shown->unitSymbol()) shown->Play(LINK_ORIGIN_WIN_ANIMATION_NAME);
    }

private:
    // The symbol, or the one that covers it.
    Ref<BaseSymbol> GetShown(const Ref<BaseSymbol>& symbol) const {
        // Overlays are looked up by the symbol's hash code and go before the symbol below, unless
        // the machine ignores them.
        const auto above = machine().ignoreOverlay ? nullptr : machine().GetOverlaySymbol(symbol->GetHashCode());
        return above ? above : symbol;
    }
};

// Holds the border around one symbol.
class WinBorderDelegator : public PooledObjectDelegator {
    OBJECT(WinBorderDelegator)
};

// Puts a border around each winning symbol, by events of its own.
class SlotMachineEventForwarder_WinBorder : public WinEventListener {
    OBJECT(SlotMachineEventForwarder_WinBorder)

    static constexpr std::string_view ON_TOTAL_WIN_EVENT = "TotalWinBorder", ON_SINGLE_WIN_EVENT = "SingleWinBorder",
                                      ON_SKIP_WIN_EVENT = "SkipWinBorder";

    Ref<ObjectPool> pool;

protected:
    void OnWinEvent(const EventData& eventData) override {
        const auto& [name, id, value] = eventData;
        // The inherited OnWinEvent is not called, so just these three names have an effect. The
        // name has to be tested first, as it tells whether the value is one win or a list.
        if (name == ON_SKIP_WIN_EVENT) OnSkipWinBorder();
        else if (name == ON_SINGLE_WIN_EVENT) OnWinBorder(value.To<SymbolWin>());
        else if (name == ON_TOTAL_WIN_EVENT) OnTotalWinBorder(value.To<List<SymbolWin>>());
    }
    virtual void OnTotalWinBorder(const List<SymbolWin>& wins) { OnTotalWin(wins); }
    virtual void OnWinBorder(const SymbolWin& win) { OnWin(win); }
    virtual void OnSkipWinBorder() {
        machine().Visit([](BaseSymbol& symbol) {
            // A symbol without a delegator is passed over here, whereas PlayWin needs one on the
            // symbol of the winning cell.
            if (auto* const delegator = symbol.Get<WinBorderDelegator>()) delegator->ReturnToPool();
        });
    }
    void PlayWin(Cell cell) override {
        BaseSymbol& symbol = *machine().GetSymbol(cell.column, cell.row);
        Ref(symbol.Get<WinBorderDelegator>())->GetObject(pool, &symbol.anchor());
    }
};

DESCRIBE(SlotMachineEventForwarder_LinkOrigin, WinEventListener)
DESCRIBE(WinBorderDelegator, PooledObjectDelegator)
DESCRIBE(SlotMachineEventForwarder_WinBorder, WinEventListener, FIELDS(pool))

}
