/*
 * Plays a bonus whose coins first join the stopping reels, after which a board of single cells
 * grows upwards by a row a level, is turned back into whole reels and pays its coins from the
 * left. OnResult decides whether the spin has this bonus, and isExpected carries that to the later
 * stages; PlayBonus then counts level up, and the helpers take their row from it. OnTurnEnd brings
 * the base reels back. The free spins below keep the reels and coins that won them and show them
 * again at the end.
 */
#include "engine/base/Random.h"
#include "machines/cat/RCSCheshireShow.h"
#include "machines/cat/RCSSymbols.h"
#include "slot/engine/reels/BaseReel.h"
#include "slot/engine/sound/GSManager.h"
#include "slot/machine/Answers.h"
#include "slot/machine/Awaiting.h"
#include "slot/machine/BonusUtils.h"
#include "slot/machine/FreeSpins.h"
#include "slot/machine/MachineFlow.h"
#include "slot/machine/bonus/JackpotBonus.h"
#include "slot/machine/show/MachinePopups.h"
#include "slot/machine/show/WindowZoom.h"

namespace ZaruDovido::Slot::RCS {  // cat

namespace {

// The board has 8 rows: 0 to 3 belong to levels 4 to 1, and 4 to 7 are the rows of the main reels.
constexpr int COLUMNS = 5, MAIN_ROWS = 4, MOST_LEVEL = 4;

bool IsLink(const BaseSymbol& symbol) { return symbol.symbolIndex() == PRIZE || symbol.symbolIndex() == WILD; }

// The cat adds coins to a spin, and then rows above it, one a level. The coins pay from the left, as far as each column
// has a coin or a wild.
class RCSCheshireFeature : public MachineFeature {
    OBJECT(RCSCheshireFeature)

    Ref<ReelWindow> board;   // with all rows that may come; the row of a level is MOST_LEVEL less that level
    Ref<ReelWindow> merged;  // whole reels again, as tall as the board has grown
    Ref<RCSCheshireShow> show;
    Ref<JackpotBonus> jackpot;
    SceneEvent<bool> onChanged;  // whether it is under way

    Routine OnResult() override {
        isExpected = BonusUtils::CheckBonus(bonusId);
        // The coins have to be on the strips before the reels stop on them.
        if (isExpected) PutCoinsOnStrips();
        co_return;
    }
    Routine BeforeStop() override {
        if (!isExpected) co_return;
        flow().title->SetText(MachineText("CHESHIRE"));
        co_await show->PopUp(&flow().reels());
    }
    void OnNextColumn(int column) {
        const ReelWindow& window = flow().reels();
        // While a level is played, each cell is a reel of its own and the frame goes to the new
        // row; before that a whole reel is framed, found by its row 0.
        if (isExpected) show->Expect(window, window.ReelAt({column, level > 0 ? RowOfLevel() : 0}));
    }
    Routine AfterStop() override {
        show->frame->SetActive(false);
        if (!isExpected) co_return;
        flow().reels().machine().VisitVisible([](BaseSymbol& symbol) {
            if (IsLink(symbol)) symbol.Play("Expectation");
        });
    }

    Routine PlayBonus() override {
        SetPlaying(true);
        flow().title->SetText(MachineText("CHESHIRE"));
        co_await LetCoinsGrin();
        SplitReels();
        for (level = 1; level <= GetFinalLevel(); ++level) co_await PlayLevel();
        // The loop leaves level one too high, and MergeReels takes its top row and height from it:
        // after a final level of 2 it would be 3, and start at row 1 instead of 2.
        level = GetFinalLevel();
        MergeReels();
        co_await Pay();
        BringBackLight();
        co_await flow().TellTotal();
        OnTurnEnd();
    }

    void OnTurnEnd() override {
        isExpected = false;
        level = 0;
        show->frame->SetActive(false);
        // PlayBonus has this note set; without it there is nothing to undo, and the reels are left
        // as they are.
        if (!*Noted<bool>("isCheshire")) return;
        SetPlaying(false);
        flow().ShowReels(flow().baseReels);
        flow().reels().machine().VisitVisible([](BaseSymbol& symbol) { symbol.Play("ForceSkip"); });
        BringBackLight();
    }

private:
    // A coin of the server, whose row counts from the top of those in play in the end.
    struct Prize {
        Cell cell;
        int type;
    };

    // These read the result, also before it is open, and throw std::out_of_range for one that doesn't fit.
    Blackboard& result() const { return *Ref(BonusUtils::GetBonusResponse(bonusId)); }
    int GetFinalLevel() const {
        const int finalLevel = result().GetValue<int>("level");
        // Level 5 would mean row -1, and level 0 would mean row 4, which is a main row.
        if (finalLevel < 1 || finalLevel > MOST_LEVEL) throw std::out_of_range("no such level");
        return finalLevel;
    }
    std::vector<Prize> GetPrizes() const {
        const auto types = result().GetValue<List<int>>("prizeSymbolTypeList");
        std::vector<Prize> prizes;
        // The size before the push is the index of the place, so each place gets the type at the
        // same index; a missing type throws.
        for (const auto& place : result().GetValue<BlackboardList>("prizeSymbolRowColumnList"))
            prizes.push_back({{place->GetValue<int>("column"), place->GetValue<int>("row")}, types.at(prizes.size())});
        return prizes;
    }
    // The table has level 1 at index 0, so level must be at least 1 here.
    List<int> GetRow() const {
        return InnerList(result().GetValue<BlackboardList>("cheshireOutputTable").at(level - 1));
    }

    int RowOfLevel() const { return MOST_LEVEL - level; }

    void SetPlaying(bool isPlaying) {
        Noted<bool>("isCheshire").Set(isPlaying);
        onChanged(isPlaying);
    }

    void PutCoinsOnStrips() const {
        const ReelWindow& window = flow().reels();
        for (const auto& [cell, type] : GetPrizes()) {
            // Rows of coins count from the top of the grown board. With a final level of 2, row 3
            // becomes row 1 of the main reels, while rows 0 and 1 turn negative and come later
            // with ReadLevel.
            const int row = cell.row - GetFinalLevel();
            if (row >= 0) window.PutOnStrip({cell.column, row}, window.MakeSymbol(PRIZE, type));
        }
    }

    // All else dims. The pink ones grin together, the gold ones one by one.
    Routine LetCoinsGrin() {
        flow().reels().machine().Visit([](BaseSymbol& symbol) { symbol.Play("Dimmed"); });
        std::vector<Ref<BaseSymbol>> pink, gold;
        for (const auto& coin : flow().reels().FindShown(SymbolAttribute::Scatter2))
            (RCSPrizeSymbolBehaviour::Of(*coin).isGold() ? gold : pink).push_back(coin);
        for (const auto& coin : pink) coin->Play("Change");
        if (!pink.empty()) GSManager::Play("Cheshire Change");
        co_await PauseUnlessPressed(this, 1);
        for (const auto& coin : gold) {
            coin->Play("Change");
            GSManager::Play("Jackpot Change");
            co_await PauseUnlessPressed(this, 1);
        }
    }

    void SplitReels() const {
        // Taken before ShowReels, after which flow().reels() is the board.
        const ReelWindow& whole = flow().reels();
        flow().ShowReels(board);
        Ref(board->Get<WindowZoom>())->Show(0, MOST_LEVEL + MAIN_ROWS);
        for (int column = 0; column < COLUMNS; ++column)
            for (int row = -MOST_LEVEL; row < MAIN_ROWS; ++row) {
                // Rows -4 to -1 are the blank ones above, and main row 0 goes to board row 4. The
                // clones carry the coins over.
                const auto symbol =
                    row < 0 ? board->MakeSymbol(BLANK) : whole.SymbolAt({column, row}).symbolInfo->Clone();
                board->Replace({column, MOST_LEVEL + row}, symbol).Play("Dimmed");
            }
        Ref(board->Get<WindowZoom>())->Show(MOST_LEVEL, MOST_LEVEL + MAIN_ROWS);
    }

    Routine PlayLevel() {
        flow().title->SetText(MachineText("LEVEL", {level}));
        GSManager::Play("Whoosh");
        co_await Ref(board->Get<WindowZoom>())->GrowTo(RowOfLevel(), MOST_LEVEL + MAIN_ROWS);
        for (const auto& prize : board->FindShown(SymbolAttribute::Scatter2))
            RCSPrizeSymbolBehaviour::Of(*prize).FitPlate();
        const SymbolList symbols = ReadLevel();
        // The row just below the new one is that of the level before, or the top main row at level
        // 1.
        for (const auto& reel : board->machine().reels)
            if (reel->beginRow == RowOfLevel() + 1) reel->Skip();
        // Names the cells that are held, so only the new row spins.
        board->Spin([this](Cell cell) { return cell.row != RowOfLevel(); });
        board->SetSymbols(symbols);
        co_await board->Stop();
        show->frame->SetActive(false);
        StirNewRow();
        const bool leadsOn = level < GetFinalLevel();
        const List<int> row = GetRow();
        // Cheers when another level follows, or at the top level when its row has a coin or a
        // wild. With a final level of 2, level 1 gets a cheer and level 2 doesn't.
        if (leadsOn || (level == MOST_LEVEL && (row.IndexOf(WILD) >= 0 || row.IndexOf(PRIZE) >= 0)))
            co_await show->Cheer(level, leadsOn);
        co_await show->AwaitWalker();
    }

    // What all cells of the board stop on.
    SymbolList ReadLevel() const {
        const List<int> row = GetRow();
        SymbolList symbols = SymbolList::Empty();
        for (const auto& reel : board->machine().reels)
            symbols.push_back(board->MakeSymbol(reel->beginRow == RowOfLevel() ? row.at(reel->beginColumn) : BLANK));
        // The table tells which symbol, and this list the type of coin, so coins are put over the
        // first pass. With a final level of 2, level 1 takes the coins of row 1 and level 2 those
        // of row 0.
        for (const auto& [cell, type] : GetPrizes())
            if (cell.row == GetFinalLevel() - level)
                symbols[board->ReelAt({cell.column, RowOfLevel()}).reelIndex] = board->MakeSymbol(PRIZE, type);
        return symbols;
    }

    // What has landed waits for the next row, if one comes.
    void StirNewRow() const {
        for (int column = 0; column < COLUMNS; ++column) {
            BaseSymbol& symbol = board->SymbolAt({column, RowOfLevel()});
            if (level < GetFinalLevel() && IsLink(symbol)) symbol.Play("Expectation");
            else if (symbol.symbolIndex() == PRIZE) symbol.Play("Idle");
        }
    }

    // Whole reels stand where the board has stood. Only the coins that pay are lit.
    void MergeReels() const {
        auto columns = List<SymbolList>::Empty();
        for (int column = 0; column < COLUMNS; ++column) {
            columns.push_back(SymbolList::Empty());
            // From the new top row down: a final level of 2 gives rows 2 to 7, six symbols, which
            // is also the height set below.
            for (int row = RowOfLevel(); row < MOST_LEVEL + MAIN_ROWS; ++row)
                columns.back().push_back(board->SymbolAt({column, row}).symbolInfo->Clone());
        }
        merged->SetDeck(columns);
        flow().ShowReels(merged);
        merged->Resize(level + MAIN_ROWS);
        merged->ShowDeck();
        merged->machine().Visit([](BaseSymbol& symbol) { symbol.Play("Dimmed"); });
        Ref(merged->Get<WindowZoom>())->Show(0, merged->data().row);
        for (const auto& coin : merged->FindShown(SymbolAttribute::Scatter2)) {
            RCSPrizeSymbolBehaviour::Of(*coin).FitPlate();
            // The column at the count has no coin, so the comparison can start after it: with 2
            // linked columns, column 2 has none and coins from 3 on are dimmed.
            if (coin->column > CountLinkedColumns()) coin->Play("CoinDimmed");
        }
    }

    // So many from the left have a coin or a wild.
    int CountLinkedColumns() const {
        for (int column = 0; column < COLUMNS; ++column) {
            bool hasLink = false;
            merged->machine().GetReel(column).VisitVisible(
                [&](const BaseSymbol& symbol) { hasLink |= IsLink(symbol); });
            if (!hasLink) return column;
        }
        return COLUMNS;
    }

    Routine Pay() {
        flow().title->SetText(MachineText("COINS_PAY"));
        for (const auto& wild : merged->FindShown(SymbolAttribute::Wild))
            if (wild->column < CountLinkedColumns()) wild->Play("Hit");
        const Patience patience;
        co_await patience.Pause(this, 1);
        std::vector<Routine> payments;
        for (const auto& symbol : merged->FindShown(SymbolAttribute::Scatter2)) {
            const Ref<RCSPrizeSymbolBehaviour> prize = &RCSPrizeSymbolBehaviour::Of(*symbol);
            if (prize->coinDimmed) continue;
            symbol->Play("Hit");
            if (prize->isGold()) {
                co_await AwaitAll(this, payments);  // they belong to this bonus, not to the jackpot's
                co_await jackpot->Pay(jackpot->TakeNext());
            } else {
                // Pink coins are collected without waiting for each other; gold ones are paid one
                // at a time.
                payments.push_back(flow().Collect(symbol->sceneObject, prize->coinDatas.value));
                co_await patience.Pause(this, 0.3f, 0.08f);
            }
            symbol->Play("Still");
        }
        co_await AwaitAll(this, payments);
    }

    // Blanks become ordinary symbols.
    void BringBackLight() const {
        const ReelWindow& window = flow().reels();
        for (const auto& blank : window.FindShown(SymbolAttribute::Blank))
            window.Replace({blank->column, blank->row}, window.MakeSymbol(Random::Range(1, LAST_ORDINARY + 1)));
        window.machine().Visit([](BaseSymbol& symbol) { symbol.Play("UnDimmed"); });
    }

    // Stays 0 until the first level begins, by which OnNextColumn tells the main reels from the
    // board.
    int level = 0;
    bool isExpected = false;  // the reels that stop bring its coins
};
DESCRIBE(RCSCheshireFeature, MachineFeature, FIELDS(board, merged, show, jackpot, onChanged), OPERATIONS(OnNextColumn))

// Afterwards the reels show again what has won them, with the same coins.
class RCSFreeSpins : public FreeSpins {
    OBJECT(RCSFreeSpins)

    Routine PlayBonus() override {
        std::vector<int> types;
        for (const auto& coin : FindCoins()) types.push_back(RCSPrizeSymbolBehaviour::Of(*coin).coinDatas.type);
        // Both the types and the deck are taken before the free spins, which change what the reels
        // show.
        const List<SymbolList> deck = flow().reels().data().deck->deck;
        co_await FreeSpins::PlayBonus();
        flow().reels().SetDeck(deck);
        flow().reels().ShowDeck();
        size_t shown = 0;
        // The same deck gives the coins in the same order as before, so the types match by
        // position.
        for (const auto& coin : FindCoins()) {
            RCSPrizeSymbolBehaviour& prize = RCSPrizeSymbolBehaviour::Of(*coin);
            prize.coinDatas = RCSCoinController::OfType(types.at(shown++));
            prize.ForceGiveCoin();
        }
    }

private:
    // Column by column.
    std::vector<Ref<BaseSymbol>> FindCoins() const { return flow().reels().FindShown(SymbolAttribute::Scatter2); }
};
DESCRIBE(RCSFreeSpins, FreeSpins)

}

}
