#include "engine/draw/text/SceneText.h"
#include "slot/engine/records/HearsWins.h"
#include "slot/machine/Answers.h"
#include "slot/machine/Awaiting.h"
#include "slot/machine/MachineFlow.h"

namespace ZaruDovido::Slot::WPD {  // panda

namespace {

// Wilds show their multipliers before the wins do.
class WPDWilds : public MachineFeature {
    OBJECT(WPDWilds)

    Routine BeforeWins() override {
        std::vector<Cell> cells;
        for (const auto& wild : flow().reels().FindShown(SymbolAttribute::Wild)) {
            cells.push_back({wild->column, wild->row});
            if (wild->symbolInfo->multiplier == 1) continue;
            wild->symbolInfo->customData["wild"] = wild->symbolInfo->multiplier;
            wild->Play("Appear");
            co_await PauseUnlessPressed(this, 0.45f);
        }
        AddToShortWins(cells);
    }

private:
    // A win of two symbols has the wilds of the last reels play along. It pays no more for that.
    static void AddToShortWins(const std::vector<Cell>& wilds) {
        auto wins = BlackboardUtils::FindValue<List<SymbolWin>>("./spin/winList");
        for (SymbolWin& win : wins)
            for (const Cell wild : wilds)
                if (win.hitCount == 2 && wild.column > win.hitCount) win.cells.push_back(wild);
    }
};
DESCRIBE(WPDWilds, MachineFeature)

// A border that can tell an amount. It comes out of its pool without one.
class WPDWinBorder : public Component {
    OBJECT(WPDWinBorder)

    Ref<SceneText> text;

    void OnEnable() override { text->sceneObject->SetActive(false); }
    void ShowPay(int64_t credit) const {
        text->SetText(MachineText("COMMA_NUM", {credit}));
        text->sceneObject->SetActive(true);
    }
};
DESCRIBE(WPDWinBorder, Component, FIELDS(text))

// Writes each win into the border of the first symbol of its kind. It hears of a win after the symbols have.
class WPDWinborderTextManager : public HearsWins<Component> {
    OBJECT(WPDWinborderTextManager)

    Ref<BaseSlotMachine> slotMachine;

protected:
    void OnTotalWin(const List<SymbolWin>& wins) override {
        for (const SymbolWin& win : wins) OnWin(win);
    }
    void OnWin(const SymbolWin& win) override {
        const WPDWinBorder* border = nullptr;
        slotMachine->VisitVisible([&](const BaseSymbol& symbol) {
            if (!border && symbol.symbolIndex() == win.symbolIndex)
                border = symbol.sceneObject->GetBelow<WPDWinBorder>();
        });
        if (border && win.earnCredit != 0) border->ShowPay(win.earnCredit);
    }
};
DESCRIBE(WPDWinborderTextManager, Component, FIELDS(slotMachine))

}

}
