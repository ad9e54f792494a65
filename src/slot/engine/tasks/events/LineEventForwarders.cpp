/*
 * Turns the win events of a slot machine into calls that show and hide lines, and lets an event of
 * the slot choose the set of lines. Each handler first runs the inherited behaviour for the
 * symbols and then deals with the lines. The classes below vary this for spot machines and for
 * border lines.
 */
#include "slot/engine/tasks/events/LineEventForwarders.h"

#include "core/graph/FieldAs.h"
#include "slot/engine/symbols/lines/BorderLines.h"
#include "slot/engine/tasks/events/StopEvents.h"

namespace RedoDoror {

void LineEventForwarder::OnCreate() {
    SlotMachineEventForwarder::OnCreate();
    // OnDestroy must unregister with the same object and method, or the dispatcher would keep a
    // handler to a destroyed object.
    MessageDispatcher::Register(StopEvents::ON_SLOT_DETAIL_EVENT, Bind(this, &LineEventForwarder::OnSlotDetailEvent));
}

void LineEventForwarder::OnDestroy() {
    // Undoes OnCreate in reverse order, so the handler is gone before the base cleans up.
    MessageDispatcher::UnRegister(StopEvents::ON_SLOT_DETAIL_EVENT, Bind(this, &LineEventForwarder::OnSlotDetailEvent));
    SlotMachineEventForwarder::OnDestroy();
}

void LineEventForwarder::OnTotalWinLine(const List<SymbolWin>& wins) {
    for (const SymbolWin& win : wins)
        if (win.IsOnLine()) ShowLine(*win.lineIndex - 1);
}

void LineEventForwarder::OnTotalWin(const List<SymbolWin>& wins) {
    SlotMachineEventForwarder::OnTotalWin(wins);
    OnTotalWinLine(wins);
}

void LineEventForwarder::OnWin(const SymbolWin& win) {
    SlotMachineEventForwarder::OnWin(win);
    // The overload with the win lets a derived class mark its cells, unlike the call for all wins.
    if (win.IsOnLine()) ShowLine(*win.lineIndex - 1, win);
}

void LineEventForwarder::OnSkipWin() {
    SlotMachineEventForwarder::OnSkipWin();
    HideLines();
}

void LineEventForwarder::OnSlotDetailEvent(const EventData& eventData) {
    // The channel carries events of other slots and of other kinds as well, so both id and name
    // must match before the value is read as an int.
    if (eventData.id == machine().slotIndex && eventData.name == PayLines::ON_CHANGE_PAYLINE)
        OnChangePayLine(eventData.value.To<int>());
}

// Shows no lines while it shows all wins.
class SlotMachineEventForwarder_SpotLine : public SlotMachineEventForwarder_Line {
    OBJECT(SlotMachineEventForwarder_SpotLine)

    SlotMachineEventForwarder_SpotLine() : SlotMachineEventForwarder_Line(true) {}

protected:
    // Calls the base of LineEventForwarder directly and so passes over its call to OnTotalWinLine.
    // A single win still shows its line through OnWin.
    void OnTotalWin(const List<SymbolWin>& wins) override { SlotMachineEventForwarder::OnTotalWin(wins); }
};

class SlotMachineEventForwarder_Spot : public SlotMachineEventForwarder {
    OBJECT(SlotMachineEventForwarder_Spot)

    SlotMachineEventForwarder_Spot() : SlotMachineEventForwarder(true) {}
};

class SlotMachineEventForwarder_BorderLine : public LineEventForwarder {
    OBJECT(SlotMachineEventForwarder_BorderLine)

    std::vector<Ref<BorderLines>> borderLinesList;

    // Sets the inherited index under a name that fits border lines. The pay line event changes the
    // same index.
    void OnChangeBorderLine(int index) { OnChangePayLine(index); }

protected:
    void ShowLine(int line) override { Lines().Play(line); }
    // Passes on the cells of the win, which the call for all wins leaves out.
    void ShowLine(int line, const SymbolWin& win) override { Lines().Play(line, win.cells); }
    void HideLines() override { Lines().Stop(); }

private:
    BorderLines& Lines() const { return *borderLinesList.at(payLineIndex); }
};

DESCRIBE(LineEventForwarder, SlotMachineEventForwarder, FIELDS(payLineIndex), OPERATIONS(OnChangePayLine))
DESCRIBE(SlotMachineEventForwarder_Line, LineEventForwarder, FIELDS(payLinesList))
DESCRIBE(SlotMachineEventForwarder_SpotLine, SlotMachineEventForwarder_Line)
DESCRIBE(SlotMachineEventForwarder_Spot, SlotMachineEventForwarder)
DESCRIBE(SlotMachineEventForwarder_BorderLine, LineEventForwarder,
         FIELD_AS(payLineIndex, borderLineIndex, borderLinesList), OPERATIONS(OnChangeBorderLine))

}
