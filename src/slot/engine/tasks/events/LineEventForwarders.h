/*
 * Splits the display of winning lines into a common part, which reacts to events, and derived
 * classes, which draw on their own set of lines. Events lead to ShowLine or HideLines, and these
 * look up the set in use through payLineIndex.
 */
#pragma once

#include "slot/engine/symbols/lines/PayLines.h"
#include "slot/engine/tasks/events/SlotMachineEventForwarder.h"

namespace RedoDoror {

// Also shows the pay lines of the wins. Of several sets of lines one is in use; an event of the slot picks another.
class LineEventForwarder : public SlotMachineEventForwarder {
    OBJECT(LineEventForwarder)

    int payLineIndex = 0;

    void OnCreate() override;
    void OnDestroy() override;
    // Stores the index only; it takes effect with the next call that shows or hides lines.
    void OnChangePayLine(int index) { payLineIndex = index; }

protected:
    explicit LineEventForwarder(bool isSpotMachine = false) : SlotMachineEventForwarder(isSpotMachine) {}

    // The line counts from 0; callers have already taken 1 off the win's number.
    virtual void ShowLine(int line) = 0;
    virtual void ShowLine(int line, const SymbolWin& win) = 0;
    virtual void HideLines() = 0;

    void OnTotalWinLine(const List<SymbolWin>& wins) override;
    void OnTotalWin(const List<SymbolWin>& wins) override;
    void OnWin(const SymbolWin& win) override;
    void OnSkipWin() override;

private:
    void OnSlotDetailEvent(const EventData& eventData);
};

class SlotMachineEventForwarder_Line : public LineEventForwarder, public PayLinesOwner {
    OBJECT(SlotMachineEventForwarder_Line)

    explicit SlotMachineEventForwarder_Line(bool isSpotMachine = false) : LineEventForwarder(isSpotMachine) {}

protected:
    void ShowLine(int line) override { Lines().Play(line, PayLines::PAYLINE_SHOW_ANIAMTION); }
    void ShowLine(int line, const SymbolWin&) override { Lines().Play(line, PayLines::PAYLINE_BLINK_ANIMATION); }
    void HideLines() override { Lines().Stop(); }

private:
    // Looked up anew on each call, so payLineIndex must be a valid place in payLinesList by then.
    PayLines& Lines() const { return *payLinesList.at(payLineIndex); }
};

}
