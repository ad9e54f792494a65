/*
 * Replaces symbols by letting them fall, both for a whole spin and for single cells within it.
 * Spin sets the old symbols falling and keeps that routine in leaving; Stop waits for it, clears
 * the rows of each reel and hands over to ReelWindow. Tumble takes cells out, spins the reels that
 * lost some, and rewrites the deck from what they now hold before it stops them.
 */
#include "machines/common/CascadeWindow.h"

#include "engine/object/World.h"
#include "slot/engine/reels/movement/ReelMovement.h"
#include "slot/machine/Awaiting.h"
#include "slot/machine/ReelExpectation.h"

namespace ZaruDovido::Slot {

namespace {

// From the top down, where a reel has several.
void RemoveRows(BaseReel& reel, int row, int count) {
    reel.beginRow += count;
    reel.RemoveSymbols(row, count);
}

}

void CascadeWindow::Spin(const std::function<bool(Cell)>&) {
    ReelWindow::Spin([](Cell) { return true; });
    leaving = FallOut();
}

Routine CascadeWindow::FallOut() {
    constexpr float SECONDS = 0.6f, LAG = 0.05f, GRAVITY = 6400;  // each reel lags behind the one before
    // At 0.6 s the first reel has fallen 3200 * 0.36 = 1152 units, and reel 4, which is 0.2 s
    // behind, 3200 * 0.16 = 512.
    const auto fallenBy = [](float time) { return time > 0 ? GRAVITY / 2 * time * time : 0; };
    for (float time = 0; time < SECONDS;) {
        co_await NextFrame();
        const float before = std::exchange(time, time + World::Current().clock.delta);
        for (const auto& reel : machine().reels) {
            const float lag = LAG * static_cast<float>(reel->reelIndex);
            reel->TranslateSymbols({0, fallenBy(before - lag) - fallenBy(time - lag), 0});
        }
    }
}

Routine CascadeWindow::Stop() {
    co_await leaving;
    for (const auto& reel : machine().reels) {
        RemoveRows(*reel, 0, data().row);
        reel->movement->Spin();
    }
    co_await ReelWindow::Stop();
}

Routine CascadeWindow::Tumble(std::vector<Cell> cells) {
    // Taking a cell away moves those above it, so the upper ones go first and the rows still to
    // come keep their numbers.
    std::ranges::sort(cells, {}, &Cell::row);
    for (const Cell cell : cells) RemoveRows(machine().GetReel(cell.column), cell.row, 1);
    auto columns = List<SymbolList>::Empty();
    std::vector<int> fallen;
    for (const auto& reel : machine().reels) {
        fallen.push_back(reel->beginRow);
        if (reel->beginRow > 0) reel->movement->Spin();
        columns.push_back(SymbolList::Empty());
        reel->Visit([&](const BaseSymbol& symbol) { columns.back().push_back(symbol.symbolInfo->Clone()); });
    }
    SetDeck(columns);
    ExpectFallen(*this, fallen);
    for (const auto& reel : machine().reels) reel->movement->Stop();
    for (const auto& reel : machine().reels)
        while (!reel->movement->IsStopped()) co_await NextFrame();
    const auto& landed = data().expectation.expectationSpots;
    if (std::ranges::any_of(landed, [](const auto& spots) { return !spots.empty(); }))
        co_await PauseUnlessPressed(this, 0.3f);  // it lands before it wins
}

void CascadeWindow::Restore() const {
    // The fall has to end first, or it would go on moving the symbols that are put back here.
    leaving.Stop();
    for (const auto& reel : machine().reels) reel->UpdateSymbolsTransform();
}

DESCRIBE(CascadeWindow, ReelWindow)

}
