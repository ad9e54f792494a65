/*
 * Decides from the deck which symbols land with an effect and which reels keep the player waiting.
 * ExpectLandings resets the window's expectation and fills in the landing cells; ExpectSymbols
 * then marks reels for each awaited kind, so it has to come second. ExpectFallen starts anew for
 * symbols that drop in. The remaining functions tell, for one column, what is already awaited and
 * how that sounds. All but the landings rest on FindAwaited, which reads the symbol table and the
 * open bonus afresh at each call.
 */
#include "slot/machine/ReelExpectation.h"

#include "slot/engine/reels/BaseReel.h"
#include "slot/engine/reels/Suspense.h"
#include "slot/engine/reels/movement/ReelMovement.h"
#include "slot/machine/symbols/SymbolTable.h"

namespace ZaruDovido::Slot {

namespace {

struct Awaited {
    // Refers into the current symbol table, so an entry must not outlive that; the functions here
    // use it within one call.
    const SymbolKind& kind;
    int needed;  // so many of them win something,
    int enough;  // and no more than so many win more
};

// In free spins only those that win something there too, of which some need another number.
std::vector<Awaited> FindAwaited() {
    const auto inBonus = BlackboardUtils::FindVariable<List<int>>("./bonus/response/awaitedSymbols");
    const auto counts = BlackboardUtils::FindVariable<List<int>>("./bonus/response/awaitedCounts").Or({});
    const std::vector<SymbolKind>& symbols = SymbolTable::Current().symbols;
    std::vector<Awaited> all;
    for (int symbol = 0; symbol < std::ssize(symbols); ++symbol) {
        const SymbolKind& kind = symbols[symbol];
        // The place in the bonus's list also finds the count: with symbols 4 and 7 and counts 0
        // and 2, symbol 7 needs 2, while symbol 4 keeps the number of its kind. A list of counts
        // that is too short does the same as a 0.
        const int place = inBonus ? inBonus->IndexOf(symbol) : -1;
        if (kind.awaited == 0 || (inBonus && place < 0)) continue;
        const int needed = place >= 0 && place < std::ssize(counts) && counts[place] > 0 ? counts[place] : kind.awaited;
        // In a bonus that lists its symbols the waiting ends once the needed number is there.
        all.push_back({kind, needed, inBonus ? needed : kind.awaitedMost});
    }
    return all;
}

void ExpectOnReels(SlotData& slot, const Awaited& symbols) {
    AwaitedSymbols awaited = OnColumns(slot, symbols.kind.mask, symbols.needed, symbols.kind.reels);
    // Content counts from 1, the reels from 0.
    awaited.first = symbols.kind.awaitedFrom - 1;
    awaited.enough = symbols.enough;
    awaited.endsWithout = symbols.kind.inARow;
    AwaitSymbols(slot, awaited);
}

// Cell by cell, down one column after the other. A column that has brought one brings no more.
void ExpectOnBoard(SlotData& slot, const Awaited& awaited) {
    const auto isAwaited = [&](const SymbolInfo& symbol) {
        return SymbolMask::HasAttribute(symbol, awaited.kind.mask);
    };
    std::vector<AwaitedSymbols::Reel> cells;
    for (int column = 0; column < slot.column; ++column) {
        bool isFound = false;
        for (int row = 0; row < slot.row && !isFound; ++row) {
            // Cells are numbered row by row though they are visited by column: with 5 columns,
            // column 3 in row 2 is 13. Cells below a found symbol are left out.
            cells.push_back({.index = row * slot.column + column, .first = {column, row}, .most = 0});
            isFound = isAwaited(*slot.deck->GetDeckSymbol(column, row));
        }
        // Only the last cell listed may bring the column's one symbol. If it is found in row 1,
        // rows 0 and 1 are listed, with 0 and 1 as their most.
        cells.back().most = 1;
    }
    AwaitSymbols(slot, {.reels = cells,
                        .isAwaited = isAwaited,
                        .needed = awaited.needed,
                        .fewest = awaited.needed - 1,
                        .enough = awaited.enough,
                        .hasEffects = false});
}

// The last cell of a board that is free keeps the player waiting, where all others will be full by then.
void ExpectLastCells(const ReelWindow& window) {
    Expectation& expectation = window.data().expectation;
    const auto& reels = window.machine().reels;
    // Reads the landing cells, so these must be filled in before.
    const auto lands = [&](int reelIndex) { return !expectation.expectationSpots.at(reelIndex).empty(); };
    for (int board = 0; board < window.boardCount; ++board) {
        std::vector<int> free;
        for (const auto& reel : reels)
            if (reel->movement->IsSpinning() && window.BoardOf({reel->beginColumn, reel->beginRow}) == board)
                free.push_back(reel->reelIndex);
        // With three free cells, the first two must bring a landing symbol for the third to be
        // awaited; a single free cell is awaited at once. Boards of one reel each are left out, as
        // their only cell would always be the last.
        if (!free.empty() && std::ssize(reels) > window.boardCount && std::all_of(free.begin(), free.end() - 1, lands))
            expectation.expectations.at(free.back()) = true;
    }
}

}

void ExpectLandings(const ReelWindow& window) {
    SlotData& slot = window.data();
    slot.ClearMask();
    slot.expectation = Expectation::NoneOf(static_cast<int>(window.machine().reels.size()));
    // A quiet window returns only after the reset, so nothing of the spin before stays expected.
    if (window.isQuiet) return;
    const SymbolTable& table = SymbolTable::Current();
    for (const auto& reel : window.machine().reels)
        for (int row = reel->beginRow; row < reel->endRow; ++row)
            if (table.Of(slot.deck->GetOriginalSymbol(reel->beginColumn, row)->symbol).lands)
                slot.expectation.expectationSpots.at(reel->reelIndex).push_back({reel->beginColumn, row});
    if (window.isBoard && window.awaitsLast) ExpectLastCells(window);
}

// The fallen symbols are the topmost of their column: counts of 2, 0 and 1 check rows 0 and 1 of
// the first column and row 0 of the third. Effects are kept by column here, not by reel.
void ExpectFallen(const ReelWindow& window, const std::vector<int>& counts) {
    SlotData& slot = window.data();
    slot.expectation = Expectation::NoneOf(static_cast<int>(counts.size()));
    const auto awaited = FindAwaited();
    for (int column = 0; column < std::ssize(counts); ++column)
        for (int row = 0; row < counts[column]; ++row) {
            const SymbolInfo& symbol = *slot.deck->GetOriginalSymbol(column, row);
            const bool isAwaited = std::ranges::any_of(
                awaited, [&](const Awaited& each) { return SymbolMask::HasAttribute(symbol, each.kind.mask); });
            if (isAwaited || SymbolTable::Current().Of(symbol.symbol).lands)
                slot.expectation.expectationSpots.at(column).push_back({column, row});
        }
}

void ExpectSymbols(const ReelWindow& window) {
    for (const Awaited& awaited : FindAwaited()) {
        if (!window.isBoard) ExpectOnReels(window.data(), awaited);
        else ExpectOnBoard(window.data(), awaited);
    }
}

std::vector<Ref<BaseSymbol>> FindAwaitedBefore(const ReelWindow& window, int column) {
    std::vector<Ref<BaseSymbol>> found;
    for (const Awaited& awaited : FindAwaited()) {
        auto alike = window.FindShown(awaited.kind.mask);
        std::erase_if(alike, [&](const auto& symbol) { return symbol->column >= column; });
        // With 3 needed, two before the column are returned and a single one is not.
        if (std::ssize(alike) >= awaited.needed - 1) found.insert(found.end(), alike.begin(), alike.end());
    }
    return found;
}

std::string GetSuspense(const ReelWindow& window, int column) {
    const Deck& deck = *window.data().deck;
    for (const Awaited& awaited : FindAwaited()) {
        const std::string* const own = awaited.kind.sounds.Find("Suspense");
        int count = 0;
        // Kinds without a sound of their own aren't counted, so they never hide a later kind that
        // has one.
        for (int before = 0; own && before < column; ++before)
            for (int row = 0; row < std::ssize(deck.deck[before]); ++row)
                count += SymbolMask::HasAttribute(*deck.GetDeckSymbol(before, row), awaited.kind.mask);
        if (own && count >= awaited.needed - 1) return *own;
    }
    return "Suspense";
}

}
