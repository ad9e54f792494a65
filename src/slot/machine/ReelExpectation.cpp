#include "slot/machine/ReelExpectation.h"

#include "slot/engine/reels/BaseReel.h"
#include "slot/engine/reels/Suspense.h"
#include "slot/engine/reels/movement/ReelMovement.h"
#include "slot/machine/symbols/SymbolTable.h"

namespace ZaruDovido::Slot {

namespace {

// Those that still win something in the free spins that are played; none outside of them.
VariableOf<List<int>> FindAwaitedInBonus() {
    return BlackboardUtils::FindVariable<List<int>>("./bonus/response/awaitedSymbols");
}

std::vector<const SymbolKind*> FindAwaitedKinds() {
    const auto inBonus = FindAwaitedInBonus();
    const std::vector<SymbolKind>& symbols = SymbolTable::Current().symbols;
    std::vector<const SymbolKind*> kinds;
    for (int symbol = 0; symbol < std::ssize(symbols); ++symbol)
        if (symbols[symbol].awaited > 0 && (!inBonus || inBonus->Contains(symbol))) kinds.push_back(&symbols[symbol]);
    return kinds;
}

// More of them win more in the base game alone.
int CountEnough(const SymbolKind& kind) { return FindAwaitedInBonus() ? kind.awaited : kind.awaitedMost; }

void ExpectOnReels(SlotData& slot, const SymbolKind& kind) {
    AwaitedSymbols awaited = OnColumns(slot, kind.mask, kind.awaited, kind.reels);
    awaited.first = kind.awaitedFrom - 1;
    awaited.enough = CountEnough(kind);
    awaited.endsWithout = kind.inARow;
    AwaitSymbols(slot, awaited);
}

// Cell by cell, down one column after the other. A column that has brought one brings no more.
void ExpectOnBoard(SlotData& slot, const SymbolKind& kind) {
    const auto isAwaited = [&](const SymbolInfo& symbol) { return SymbolMask::HasAttribute(symbol, kind.mask); };
    std::vector<AwaitedSymbols::Reel> cells;
    for (int column = 0; column < slot.column; ++column) {
        bool isFound = false;
        for (int row = 0; row < slot.row && !isFound; ++row) {
            cells.push_back({.index = row * slot.column + column, .first = {column, row}, .most = 0});
            isFound = isAwaited(*slot.deck->GetDeckSymbol(column, row));
        }
        cells.back().most = 1;
    }
    AwaitSymbols(slot, {.reels = cells,
                        .isAwaited = isAwaited,
                        .needed = kind.awaited,
                        .fewest = kind.awaited - 1,
                        .enough = CountEnough(kind),
                        .hasEffects = false});
}

// The last cell of a board that is free keeps the player waiting, where all others will be full by then.
void ExpectLastCells(const ReelWindow& window) {
    Expectation& expectation = window.data().expectation;
    const auto& reels = window.machine().reels;
    const auto lands = [&](int reelIndex) { return !expectation.expectationSpots.at(reelIndex).empty(); };
    for (int board = 0; board < window.boardCount; ++board) {
        std::vector<int> free;
        for (const auto& reel : reels)
            if (reel->movement->IsSpinning() && window.BoardOf({reel->beginColumn, reel->beginRow}) == board)
                free.push_back(reel->reelIndex);
        if (!free.empty() && std::ssize(reels) > window.boardCount && std::all_of(free.begin(), free.end() - 1, lands))
            expectation.expectations.at(free.back()) = true;
    }
}

}

void ExpectLandings(const ReelWindow& window) {
    SlotData& slot = window.data();
    slot.ClearMask();
    slot.expectation = Expectation::NoneOf(static_cast<int>(window.machine().reels.size()));
    if (window.isQuiet) return;
    const SymbolTable& table = SymbolTable::Current();
    for (const auto& reel : window.machine().reels)
        for (int row = reel->beginRow; row < reel->endRow; ++row)
            if (table.Of(slot.deck->GetOriginalSymbol(reel->beginColumn, row)->symbol).lands)
                slot.expectation.expectationSpots.at(reel->reelIndex).push_back({reel->beginColumn, row});
    if (window.isBoard && window.awaitsLast) ExpectLastCells(window);
}

void ExpectFallen(const ReelWindow& window, const std::vector<int>& counts) {
    SlotData& slot = window.data();
    slot.expectation = Expectation::NoneOf(static_cast<int>(counts.size()));
    const auto awaited = FindAwaitedKinds();
    for (int column = 0; column < std::ssize(counts); ++column)
        for (int row = 0; row < counts[column]; ++row) {
            const SymbolInfo& symbol = *slot.deck->GetOriginalSymbol(column, row);
            const bool isAwaited = std::ranges::any_of(
                awaited, [&](const SymbolKind* kind) { return SymbolMask::HasAttribute(symbol, kind->mask); });
            if (isAwaited || SymbolTable::Current().Of(symbol.symbol).lands)
                slot.expectation.expectationSpots.at(column).push_back({column, row});
        }
}

void ExpectSymbols(const ReelWindow& window) {
    for (const SymbolKind* const kind : FindAwaitedKinds()) {
        if (!window.isBoard) ExpectOnReels(window.data(), *kind);
        else ExpectOnBoard(window.data(), *kind);
    }
}

std::vector<Ref<BaseSymbol>> FindAwaitedBefore(const ReelWindow& window, int column) {
    std::vector<Ref<BaseSymbol>> found;
    for (const SymbolKind* const kind : FindAwaitedKinds()) {
        auto alike = window.FindShown(kind->mask);
        std::erase_if(alike, [&](const auto& symbol) { return symbol->column >= column; });
        if (std::ssize(alike) >= kind->awaited - 1) found.insert(found.end(), alike.begin(), alike.end());
    }
    return found;
}

std::string GetSuspense(const ReelWindow& window, int column) {
    const Deck& deck = *window.data().deck;
    for (const SymbolKind* const kind : FindAwaitedKinds()) {
        const std::string* const own = kind->sounds.Find("Suspense");
        int count = 0;
        for (int before = 0; own && before < column; ++before)
            for (int row = 0; row < std::ssize(deck.deck[before]); ++row)
                count += SymbolMask::HasAttribute(*deck.GetDeckSymbol(before, row), kind->mask);
        if (own && count >= kind->awaited - 1) return *own;
    }
    return "Suspense";
}

}
