/*
 * Splits the display of wins into parts that can be combined. SlotWinEventForwarder overrides the
 * callbacks of a win listener and raises a scene event for each, and the handlers offer methods
 * that take the same wins and show them as pay lines, symbol animations or borders. The handlers
 * for lines and borders pass over a single win that is not on a line, while those for symbols go
 * by its cells alone.
 */
#include "engine/object/SceneEvent.h"
#include "slot/engine/symbols/lines/PayLines.h"
#include "slot/engine/tasks/events/StopEvents.h"
#include "slot/engine/tasks/events/WinEventListener.h"
#include "slot/engines2/lines/WinLineBorders.h"

// For machines that take their display of wins apart: content binds the events of the first to the others.
namespace RedoDoror {

using SymbolWinEvent = SceneEvent<SymbolWin>;
using SymbolWinListEvent = SceneEvent<List<SymbolWin>>;

class SlotWinEventForwarder : public WinEventListener {
    OBJECT(SlotWinEventForwarder)

    SceneEvent<> onSkipWin;
    SymbolWinEvent onSingleWin;
    SymbolWinListEvent onTotalWin, onTotalWinLine;

protected:
    void OnTotalWinLine(const List<SymbolWin>& wins) override { onTotalWinLine(wins); }
    void OnTotalWin(const List<SymbolWin>& wins) override { onTotalWin(wins); }
    void OnWin(const SymbolWin& win) override { onSingleWin(win); }
    void OnSkipWin() override { onSkipWin(); }
};

// Shows the pay lines of the wins.
class PayLinesHandler : public SlotMachinePart, public PayLinesOwner {
    OBJECT(PayLinesHandler)

    int payLineIndex = 0;  // which of them is in use

    void OnCreate() override {
        // Stays registered from creation to destruction, not just while enabled, so that
        // payLineIndex also follows a change made in between. OnDestroy has to name the same
        // channel and method to take it back.
        MessageDispatcher::Register(StopEvents::ON_SLOT_DETAIL_EVENT, Bind(this, &PayLinesHandler::OnSlotDetailEvent));
    }
    void OnDestroy() override {
        MessageDispatcher::UnRegister(StopEvents::ON_SLOT_DETAIL_EVENT,
                                      Bind(this, &PayLinesHandler::OnSlotDetailEvent));
    }

    virtual void TotalWinLine(const List<SymbolWin>& wins) {
        for (const SymbolWin& win : wins) PlayLine(win, PayLines::PAYLINE_SHOW_ANIAMTION);
    }
    virtual void SingleWin(const SymbolWin& win) { PlayLine(win, PayLines::PAYLINE_BLINK_ANIMATION); }
    // Stops the set in use, which is the one that PlayLine plays on.
    virtual void SkipWin() { payLinesList.at(payLineIndex)->Stop(); }
    // Moves the index and nothing else. It must stay within payLinesList, since the next play or
    // skip reads the list at it.
    void OnChangePayLine(int index) { payLineIndex = index; }

private:
    void PlayLine(const SymbolWin& win, const char* animationName) const {
        if (win.IsOnLine()) payLinesList.at(payLineIndex)->Play(*win.lineIndex - 1, animationName);
    }
    void OnSlotDetailEvent(const EventData& eventData) {
        // The id tells which slot the event is for, so a change for another machine is ignored.
        // The value is read as a number only after the name has matched.
        if (eventData.id == machine().slotIndex && eventData.name == PayLines::ON_CHANGE_PAYLINE)
            OnChangePayLine(eventData.value.To<int>());
    }
};

// Shows the wins on the symbols.
class SpotWinHandler : public SlotMachinePart {
    OBJECT(SpotWinHandler)

    static constexpr const char* WIN_ANIMATION_NAME = "Win";

    void TotalWin(const List<SymbolWin>& wins) {
        // Goes through the virtual SingleWin, so a subclass that overrides that one changes both
        // displays. A cell that belongs to two wins is played twice.
        for (const SymbolWin& win : wins) SingleWin(win);
    }
    virtual void SingleWin(const SymbolWin& win) {
        for (const auto [column, row] : win.cells) machine().GetPivotSymbol(column, row)->Play(WIN_ANIMATION_NAME);
    }
    virtual void SkipWin() { machine().Skip(); }
};

// Also on those that are not the pivots of theirs.
class SpotDirectWinHandler : public SpotWinHandler {
    OBJECT(SpotDirectWinHandler)

    static constexpr const char* DIRECT_WIN_ANIMATION_NAME = "Direct Win";

    virtual Ref<BaseSymbol> GetSymbol(int column, int row) const { return machine().GetSymbol(column, row); }
    void SingleWin(const SymbolWin& win) override {
        for (const auto [column, row] : win.cells) GetSymbol(column, row)->Play(DIRECT_WIN_ANIMATION_NAME);
    }
    void SkipWin() override {
        // Calls Skip on the visited symbols one by one, pivots or not, as SingleWin may have
        // played on either.
        machine().Visit([](BaseSymbol& symbol) { symbol.Skip(); });
    }
};

// Shows them by the borders beside it.
class WinLineBordersAdapter : public Component {
    OBJECT(WinLineBordersAdapter)

    virtual void TotalWin() { Ref(Get<Zerad::WinLineBorders>())->TotalWin(); }
    virtual void SingleWin(const SymbolWin& win) {
        if (win.IsOnLine()) Ref(Get<Zerad::WinLineBorders>())->ShowLine(*win.lineIndex - 1, win.hitCount);
    }
    virtual void SkipWin() { Ref(Get<Zerad::WinLineBorders>())->SkipWin(); }
};

// The names under OPERATIONS are the ones content binds to. SpotDirectWinHandler lists none of its
// own, since its overrides are reached through those of SpotWinHandler.
DESCRIBE(WinLineBordersAdapter, Component, OPERATIONS(TotalWin, SingleWin, SkipWin))
DESCRIBE(SlotWinEventForwarder, WinEventListener, FIELDS(onSkipWin, onSingleWin, onTotalWin, onTotalWinLine))
DESCRIBE(PayLinesHandler, SlotMachinePart, FIELDS(payLinesList, payLineIndex),
         OPERATIONS(TotalWinLine, SingleWin, SkipWin, OnChangePayLine))
DESCRIBE(SpotWinHandler, SlotMachinePart, OPERATIONS(TotalWin, SingleWin, SkipWin))
DESCRIBE(SpotDirectWinHandler, SpotWinHandler)

}
