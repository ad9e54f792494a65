#include "core/graph/FieldAs.h"
#include "slot/engine/symbols/lines/BorderLines.h"
#include "slot/engine/symbols/lines/PayLines.h"
#include "slot/engine/tasks/events/SlotMachineEventForwarder.h"
#include "slot/engine/tasks/events/StopEvents.h"

namespace RedoDoror {

// Also shows the pay lines of the wins. Of several sets of lines one is in use; an event of the slot picks another.
class LineEventForwarder : public SlotMachineEventForwarder {
    OBJECT(LineEventForwarder)

    int payLineIndex = 0;

    void OnCreate() override {
        SlotMachineEventForwarder::OnCreate();
        MessageDispatcher::Register(StopEvents::ON_SLOT_DETAIL_EVENT,
                                    Bind(this, &LineEventForwarder::OnSlotDetailEvent));
    }
    void OnDestroy() override {
        MessageDispatcher::UnRegister(StopEvents::ON_SLOT_DETAIL_EVENT,
                                      Bind(this, &LineEventForwarder::OnSlotDetailEvent));
        SlotMachineEventForwarder::OnDestroy();
    }
    void OnChangePayLine(int index) { payLineIndex = index; }

protected:
    explicit LineEventForwarder(bool isSpotMachine = false) : SlotMachineEventForwarder(isSpotMachine) {}

    virtual void ShowLine(int line) = 0;
    virtual void ShowLine(int line, const SymbolWin& win) = 0;
    virtual void HideLines() = 0;

    void OnTotalWinLine(const List<SymbolWin>& wins) override {
        for (const SymbolWin& win : wins)
            if (win.IsOnLine()) ShowLine(*win.lineIndex - 1);
    }
    void OnTotalWin(const List<SymbolWin>& wins) override {
        SlotMachineEventForwarder::OnTotalWin(wins);
        OnTotalWinLine(wins);
    }
    void OnWin(const SymbolWin& win) override {
        SlotMachineEventForwarder::OnWin(win);
        if (win.IsOnLine()) ShowLine(*win.lineIndex - 1, win);
    }
    void OnSkipWin() override {
        SlotMachineEventForwarder::OnSkipWin();
        HideLines();
    }

private:
    void OnSlotDetailEvent(const EventData& eventData) {
        if (eventData.id == machine().slotIndex && eventData.name == PayLines::ON_CHANGE_PAYLINE)
            OnChangePayLine(eventData.value.To<int>());
    }
};

class SlotMachineEventForwarder_Line : public LineEventForwarder, public PayLinesOwner {
    OBJECT(SlotMachineEventForwarder_Line)

    explicit SlotMachineEventForwarder_Line(bool isSpotMachine = false) : LineEventForwarder(isSpotMachine) {}

protected:
    void ShowLine(int line) override { Lines().Play(line, PayLines::PAYLINE_SHOW_ANIAMTION); }
    void ShowLine(int line, const SymbolWin&) override { Lines().Play(line, PayLines::PAYLINE_BLINK_ANIMATION); }
    void HideLines() override { Lines().Stop(); }

private:
    PayLines& Lines() const { return *payLinesList.at(payLineIndex); }
};

// Shows no lines while it shows all wins.
class SlotMachineEventForwarder_SpotLine : public SlotMachineEventForwarder_Line {
    OBJECT(SlotMachineEventForwarder_SpotLine)

    SlotMachineEventForwarder_SpotLine() : SlotMachineEventForwarder_Line(true) {}

protected:
    void OnTotalWin(const List<SymbolWin>& wins) override { SlotMachineEventForwarder::OnTotalWin(wins); }
};

class SlotMachineEventForwarder_Spot : public SlotMachineEventForwarder {
    OBJECT(SlotMachineEventForwarder_Spot)

    SlotMachineEventForwarder_Spot() : SlotMachineEventForwarder(true) {}
};

class SlotMachineEventForwarder_BorderLine : public LineEventForwarder {
    OBJECT(SlotMachineEventForwarder_BorderLine)

    std::vector<Ref<BorderLines>> borderLinesList;

    void OnChangeBorderLine(int index) { OnChangePayLine(index); }

protected:
    void ShowLine(int line) override { Lines().Play(line); }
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
