/*
 * Turns the whole reels into a board of single cells, spins one new row a level there, and makes
 * whole reels of the result. Split fills the board, UndoAndReplace and Spin run once a level, and
 * Deck, Merge and ReelPosition follow the last one. The feature carries the data between them:
 * nextSymbols goes from UndoAndReplace to Spin, and the deck of the merged reels from Deck to
 * Merge. Board rows 3 down to 0 belong to levels 1 to 4, and rows 4 to 7 are the main rows.
 */
#include "machines/RCS/RCSCheshire.h"
#include "slot/machine/show/WindowZoom.h"

// The steps that take the reels apart, add rows, and put them together again.
namespace ZaruDovido::Slot::RCS {

namespace {

class RCSCheshireSplitReelController : public RCSCheshireStep {
    OBJECT(RCSCheshireSplitReelController)

    RCSCheshireSplitReelController() : RCSCheshireStep("SplitReel", "Split") {}

protected:
    Routine OnPlayCoroutine() override {
        // The whole reels must be taken before ShowReels, because afterwards flow().reels() is the
        // board itself.
        const ReelWindow &whole = flow().reels(), &board = *feature().board;
        flow().ShowReels(feature().board);
        Ref(board.Get<WindowZoom>())->Show(0, MOST_LEVEL + MAIN_ROWS);
        for (int column = 0; column < COLUMNS; ++column)
            for (int row = -MOST_LEVEL; row < MAIN_ROWS; ++row) {
                // Rows shift by 4 on the board: row -4 lands on 0 as a blank, and main row 0 on 4
                // as a clone of what the reels show.
                const auto symbol =
                    row < 0 ? board.MakeSymbol(BLANK) : whole.SymbolAt({column, row}).symbolInfo->Clone();
                board.Replace({column, MOST_LEVEL + row}, symbol).Play("Dimmed");
            }
        // The window starts with the main rows only, and PlayLevel brings in the others from
        // above.
        Ref(board.Get<WindowZoom>())->Show(MOST_LEVEL, MOST_LEVEL + MAIN_ROWS);
        co_return;
    }
};
DESCRIBE(RCSCheshireSplitReelController, RCSCheshireStep)

// Calms the row before, and chooses what the cells of the level stop on.
class RCSCheshireUndoAndReplaceController : public RCSCheshireStep {
    OBJECT(RCSCheshireUndoAndReplaceController)

    RCSCheshireUndoAndReplaceController() : RCSCheshireStep("UndoAndReplace", "UndoAndReplace") {}

protected:
    Routine OnPlayCoroutine() override {
        const ReelWindow& board = *feature().board;
        const int level = feature().level, row = MOST_LEVEL - level;
        SymbolList symbols = SymbolList::Empty();
        for (const auto& reel : board.machine().reels) {
            // At level 2 this is row 3, where level 1 has spun; at level 1 it is row 4, the top
            // main row.
            if (reel->beginRow == row + 1) reel->Skip();
            // Each reel gets an entry, in the order of reels, because the prizes below are put in
            // by reelIndex.
            symbols.push_back(
                board.MakeSymbol(reel->beginRow == row ? feature().GetRow(level).at(reel->beginColumn) : BLANK));
        }
        // Prizes replace what the table gave, since they also carry a type. With final level 3,
        // prize row 2 belongs to level 1 and so to board row 3.
        for (const auto& [cell, type] : feature().GetPrizes())
            if (cell.row == feature().GetFinalLevel() - level)
                symbols[board.ReelAt({cell.column, row}).reelIndex] = board.MakeSymbol(PRIZE, type);
        feature().nextSymbols = symbols;
        co_return;
    }
};
DESCRIBE(RCSCheshireUndoAndReplaceController, RCSCheshireStep)

class RCSCheshireSpinController : public RCSCheshireStep {
    OBJECT(RCSCheshireSpinController)

    RCSCheshireSpinController() : RCSCheshireStep("Spin", "Spin") {}

protected:
    Routine OnPlayCoroutine() override {
        // True for each cell outside the row of the level: at level 1 only row 3 gives false.
        feature().board->Spin([this](Cell cell) { return cell.row != MOST_LEVEL - feature().level; });
        feature().board->SetSymbols(feature().nextSymbols);
        co_return;
    }
};
DESCRIBE(RCSCheshireSpinController, RCSCheshireStep)

// The rows in play become the deck of the whole reels.
class RCSCheshireDeckController : public RCSCheshireStep {
    OBJECT(RCSCheshireDeckController)

    RCSCheshireDeckController() : RCSCheshireStep("Deck", "UpdateDeck") {}

protected:
    Routine OnPlayCoroutine() override {
        auto columns = List<SymbolList>::Empty();
        for (int column = 0; column < COLUMNS; ++column) {
            columns.push_back(SymbolList::Empty());
            // At level 2 this takes board rows 2 to 7, six symbols a column. The level must be the
            // final one here, which PlayBonus sees to.
            for (int row = MOST_LEVEL - feature().level; row < MOST_LEVEL + MAIN_ROWS; ++row)
                columns.back().push_back(feature().board->SymbolAt({column, row}).symbolInfo->Clone());
        }
        feature().merged->SetDeck(columns);
        co_return;
    }
};
DESCRIBE(RCSCheshireDeckController, RCSCheshireStep)

class RCSCheshireMergeController : public RCSCheshireStep {
    OBJECT(RCSCheshireMergeController)

    RCSCheshireMergeController() : RCSCheshireStep("Merge", "Merge") {}

protected:
    Routine OnPlayCoroutine() override {
        ReelWindow& merged = *feature().merged;
        flow().ShowReels(&merged);
        // The size has to match the deck that the Deck step has set: at level 2 both have 2 + 4 =
        // 6 rows.
        merged.Resize(feature().level + MAIN_ROWS);
        merged.ShowDeck();
        merged.machine().Visit([](BaseSymbol& symbol) { symbol.Play("Dimmed"); });
        co_return;
    }
};
DESCRIBE(RCSCheshireMergeController, RCSCheshireStep)

// Puts the whole reels where the board has stood.
class RCSCheshireReelPositionController : public RCSCheshireStep {
    OBJECT(RCSCheshireReelPositionController)

    RCSCheshireReelPositionController() : RCSCheshireStep("ReelPosition", "SetPosition") {}

protected:
    Routine OnPlayCoroutine() override {
        // Must follow Merge, whose Resize settles how many rows there are to show.
        Ref(feature().merged->Get<WindowZoom>())->Show(0, feature().merged->data().row);
        co_return;
    }
};
DESCRIBE(RCSCheshireReelPositionController, RCSCheshireStep)

}

}
