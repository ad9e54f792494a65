/*
 * Repeats burst, fall and count until a fall brings no win. The first wins come from the window's
 * blackboard, the later ones from CountWins, which is given the multiplier that the wins before
 * have earned. Remove keeps its symbols in removed, so that AfterWins can clear them again when a
 * later fall brings them; OnResult empties that list. Both loops take cells away through Burst.
 */
#include "machines/common/Cascades.h"

#include <set>

#include "slot/engine/sound/GSManager.h"
#include "slot/machine/Answers.h"
#include "slot/machine/Awaiting.h"
#include "slot/machine/MachineFlow.h"

namespace ZaruDovido::Slot {

CascadeWindow& Cascades::window() const {
    auto* const window = flow().reels().Cast<CascadeWindow>();
    if (!window) throw std::logic_error("its symbols can't fall");
    return *window;
}

Routine Cascades::OnResult() {
    removed = {};
    if (show && show->IsActive())
        show->Show(SpinValue<int>("cascadeCount"), SpinValue<List<int64_t>>("cascadeMultipliers").at(0));
    co_return;
}

Routine Cascades::AfterWins() {
    const auto multipliers = SpinValue<List<int64_t>>("cascadeMultipliers");
    auto wins = Blackboard::Of(*window().sceneObject)->GetValue<List<SymbolWin>>("wins");
    for (int count = 1; !wins.empty(); ++count) {
        // Entry 0 is the multiplier before the first win of this spin, so that win earns entry 1:
        // with {1, 2, 5}, the symbols that fall next are counted at 2.
        const int64_t multiplier = multipliers.at(count);
        // Wins can share a cell. The set holds it once, so that it bursts once and its reel
        // doesn't lose two symbols for it.
        std::set<std::pair<int, int>> places;
        for (const SymbolWin& win : wins)
            for (const Cell cell : win.cells) places.insert({cell.column, cell.row});
        std::vector<Cell> cells;
        std::vector<Ref<BaseSymbol>> winners;
        for (const auto& [column, row] : places) {
            cells.push_back({column, row});
            winners.emplace_back(&window().SymbolAt(cells.back()));
        }
        flow().winShow->Hush();
        if (show && show->IsActive()) co_await show->OnWin(winners, SpinValue<int>("cascadeCount") + count, multiplier);
        flow().winShow->Clear();
        co_await Burst(cells);
        if (!removed.empty()) co_await Remove(removed);
        wins = co_await window().CountWins(multiplier);
        co_await flow().winShow->Show({{window().machine().slotIndex, wins}});
    }
}

Routine Cascades::Remove(List<int> symbols) {
    // Bounds a loop that might not end otherwise, as what falls in can be the same symbols again.
    constexpr int MOST_FALLS = 20;
    removed = symbols;
    for (int falls = 0; falls < MOST_FALLS; ++falls) {
        std::vector<Cell> cells;
        window().machine().VisitVisible([&](const BaseSymbol& symbol) {
            if (symbols.Contains(symbol.symbolIndex())) cells.push_back({symbol.column, symbol.row});
        });
        if (cells.empty()) co_return;
        co_await Burst(cells);
    }
    throw std::runtime_error("the strips have little else than what leaves them");
}

Routine Cascades::Burst(std::vector<Cell> cells) {
    for (const Cell cell : cells) window().SymbolAt(cell).Play("Burst");
    GSManager::Play("Pop");
    co_await Seconds(0.3f);
    co_await window().Tumble(cells);
}

void Cascades::OnTurnEnd() {
    for (const CascadeWindow* const each : flow().sceneObject->GetAllBelow<CascadeWindow>(true)) each->Restore();
}

DESCRIBE(CascadeShow, SlotChannelBehaviour)
DESCRIBE(Cascades, MachineFeature, FIELDS(show))

}
