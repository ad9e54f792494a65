/*
 * Moves a resting reel by adding symbols at the side they come from, gliding all of them, then
 * dropping what has left and copying what shows into the deck.
 */
#include "slot/machine/ReelNudge.h"

#include "slot/engine/reels/BaseReel.h"
#include "slot/engine/reels/strips/BaseReelStrip.h"
#include "slot/machine/Awaiting.h"

namespace ZaruDovido::Slot {

Routine NudgeReel(Ref<ReelWindow> window, int column, int rows, float seconds, std::optional<int> stop) {
    if (rows == 0) co_return;
    const Ref<BaseReel> reel = &window->machine().GetReel(column);
    // Fewer rows than the reel shows would leave symbols of the old place beside those of the new;
    // a way up is refused too.
    if (stop && rows < reel->endRow - reel->beginRow) throw std::invalid_argument("the way renews only a part of it");
    if (stop) reel->index = reel->strip()->CalcIndex(*stop - reel->topBuffer + rows);
    // Beside the result there is still what has scrolled by.
    const auto renew = [&](int row, int end) {
        for (; row < end; ++row) reel->GetSymbol(column, row)->Initialize();
    };
    if (rows > 0) {
        if (!stop) renew(reel->beginRow - reel->topBuffer, reel->beginRow);
        reel->PushFrontSymbols(rows);
    } else {
        renew(reel->endRow, reel->endRow + reel->bottomBuffer);
        reel->PushBackSymbols(-rows);
    }

    // Down is negative: 2 rows with cells of 100 and a spacing of 10 make -220.
    const float distance = -static_cast<float>(rows) * (reel->cellSize().y + reel->spacing().y);
    float moved = 0;
    co_await Glide(window, seconds, [&](float part) {
        // The glide tells the whole part so far, so only the difference is moved: at a half, -110
        // less what was moved before.
        reel->TranslateSymbols({0, part * distance - moved, 0});
        moved = part * distance;
    });
    if (rows < 0) reel->PopFrontSymbols(-rows);
    reel->UpdateSymbolsTransform();
    reel->RemoveOutBoundSymbols();
    reel->VisitVisible([&](const BaseSymbol& symbol) {
        window->data().deck->deck.at(column).at(symbol.row) = symbol.symbolInfo->Clone();
    });
}

}
