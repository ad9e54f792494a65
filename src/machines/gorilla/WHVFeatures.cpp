/*
 * Runs the free spins and two bonuses whose prizes are paid through a shared Pay. The free spins
 * carry the coins of the base reels over to their end. The replacement bonus rewrites the strips
 * when the result comes, then swaps the listed symbols for prizes in PlayBonus. The expansion
 * bonus puts gold prizes on the strips before the stop and fills the other listed cells
 * afterwards. The features steer symbols by operation names such as "Change" or "Expand", which
 * the symbol behaviours must offer under the same names.
 */
#include <set>

#include "machines/gorilla/WHVCoin.h"
#include "slot/engine/reels/BaseReel.h"
#include "slot/engine/reels/strips/ReelStrips.h"
#include "slot/engine/sound/GSManager.h"
#include "slot/machine/Answers.h"
#include "slot/machine/Awaiting.h"
#include "slot/machine/BonusUtils.h"
#include "slot/machine/FreeSpins.h"
#include "slot/machine/MachineFlow.h"
#include "slot/machine/show/Tally.h"

namespace ZaruDovido::Slot::WHV {  // gorilla

namespace {

constexpr int SUBSTITUTE = 4;                  // the symbol
constexpr int REELS = 5, FIRST_COIN_REEL = 2;  // the reels before it have no coins, and never grow
constexpr int TALL_ROWS = 7, CLOSED_ROWS = 4;  // of the free spins: all, and those above the first reels

// Of an entry in the result of a bonus.
Cell CellOf(const Blackboard& entry) { return {entry.GetValue<int>("column"), entry.GetValue<int>("row")}; }
int CoinTypeOf(const Blackboard& entry) { return entry.GetValue<int>("index"); }

// Gives the behaviour's own optional by reference, so that a caller can also put a coin back
// through it.
std::optional<Coin>& CoinOf(const BaseSymbol& symbol) {
    return Ref(symbol.sceneObject->GetBelow<WHVCoinBehaviour>())->coinDatas;
}

// With the rows just outside of the window.
std::vector<Ref<BaseSymbol>> FindPrizes(const ReelWindow& window) {
    // The order of this list matters, since the free spins match prizes before and after them by
    // their position in it.
    std::vector<Ref<BaseSymbol>> prizes;
    for (int reel = FIRST_COIN_REEL; reel < REELS; ++reel)
        window.machine().GetReel(reel).Visit([&](BaseSymbol& symbol) {
            if (SymbolMask::HasScatter2(*symbol.symbolInfo)) prizes.emplace_back(&symbol);
        });
    return prizes;
}

// On the tall reels. The base game has its coins back at their end.
class WHVFreeSpins : public FreeSpins {
    OBJECT(WHVFreeSpins)

    Routine BeforeSpin() override {
        // Ends effects that still run, and makes prize symbols forget their coins, before the
        // reels move.
        flow().reels().machine().VisitVisible([](BaseSymbol& symbol) { symbol.Play("ForceSkip"); });
        co_return;
    }
    Routine PlayBonus() override {
        std::vector<Coin> coins;
        // Copied by value before the free spins run. A prize without a coin still adds an empty
        // one, so that the later ones keep their positions.
        for (const auto& prize : FindPrizes(*flow().baseReels)) coins.push_back(CoinOf(*prize).value_or(Coin()));
        co_await FreeSpins::PlayBonus();
        const auto prizes = FindPrizes(*flow().baseReels);
        // The smaller size guards against a different number of prizes being found after the free
        // spins.
        for (size_t i = 0; i < std::min(prizes.size(), coins.size()); ++i) {
            // SetObjectText prefers an "index" in the symbol's data to the coin that is held. The
            // data is therefore emptied and the coin put back before ForceGiveCoin shows it.
            prizes[i]->symbolInfo->customData = {};
            CoinOf(*prizes[i]) = coins[i];
            prizes[i]->Play("ForceGiveCoin");
        }
    }
};
DESCRIBE(WHVFreeSpins, FreeSpins)

// A bonus that brings prizes, which pay at once.
class WHVPrizeBonus : public MachineFeature {
    OBJECT(WHVPrizeBonus)

protected:
    BaseSymbol& SymbolOf(const Blackboard& entry) const { return flow().reels().SymbolAt(CellOf(entry)); }

    // Plays the win of each entry in turn and gathers the payments without waiting for each to
    // end. They are awaited together after the loop, so the tally closes only when the last one is
    // done.
    Routine Pay(BlackboardList entries) {
        const Patience patience;
        co_await patience.Pause(this, 0.5f);
        flow().tally->Open();
        std::vector<Routine> payments;
        for (const Ref<Blackboard>& entry : entries) {
            SymbolOf(*entry).Play("Win");
            payments.push_back(
                flow().Collect(SymbolOf(*entry).sceneObject, WHVCoinController::OfType(CoinTypeOf(*entry)).value));
            co_await patience.Pause(this, 0.6f, 0.1f);
        }
        co_await AwaitAll(this, payments);
        co_await PauseUnlessPressed(this, 0.8f);
        flow().tally->Close();
    }
    // Pay closes the tally only if it gets to its end, so this covers a turn that ends earlier.
    void OnTurnEnd() override { flow().tally->Close(); }
};
DESCRIBE(WHVPrizeBonus, MachineFeature)

// The middle symbols of one kind become prizes.
class WHVReplacement : public WHVPrizeBonus {
    OBJECT(WHVReplacement)

    Routine OnResult() override {
        if (const auto rows = SpinValue<BlackboardList>("baseOutputList"); !rows.empty()) RewriteStrips(rows);
        co_return;
    }
    Routine PlayBonus() override {
        const auto entries = BonusValue<BlackboardList>("replaceSymbol");
        std::set<int> kinds;
        for (const Blackboard* const entry : entries) {
            // The coin must be in the data before "Change" is played, as that shows the coin from
            // there and would otherwise draw one. The kinds are noted now because after Replace
            // these cells hold prizes.
            SymbolOf(*entry).symbolInfo->customData = {{"index", CoinTypeOf(*entry)}};
            kinds.insert(SymbolOf(*entry).symbolIndex());
        }
        co_await Replace(entries, FindBelow(kinds));
        for (const Blackboard* const entry : entries) SymbolOf(*entry).Play("Add");
        // The coins beside them go into a copy, so entries remains the list of replaced symbols.
        // The replaced ones are paid first.
        BlackboardList prizes = entries.Copy();
        for (const auto& beside : BonusValue<BlackboardList>("coinList")) prizes.push_back(beside);  // enough by them
        co_await Pay(prizes);
    }

private:
    // The symbols that are about to be replaced pass by as what they become, but stop as they are.
    void RewriteStrips(const BlackboardList& rows) const {
        // One flag for each of the symbols 1 to 3, so symbol 2 is looked up at place 1. A flagged
        // symbol becomes a prize on the reels with coins and the substitute on the first two.
        const auto isReplaced = SpinValue<List<bool>>("replaceColumnList");
        const auto stops = SpinValue<List<int>>("result/reelOutputList");
        const ReelWindow& window = flow().reels();
        for (int reel = 0; reel < REELS; ++reel) {
            BaseReelStrip& strip = *GlobalReelStrips::Instance()->GetReelStrips()->GetReelStrip(reel);
            const bool hasCoins = reel >= FIRST_COIN_REEL;
            for (int place = 0; place < strip.stripCount(); ++place)
                if (const int symbol = strip.GetSymbol(place)->symbol;
                    symbol >= 1 && symbol <= 3 && isReplaced.at(symbol - 1))
                    strip.ReplaceRange(place, {window.MakeSymbol(hasCoins ? PRIZE : SUBSTITUTE)});
            // The cells that will stop in view are written last, over the changed strip. Done
            // earlier, they would be replaced by the loop above. The rows come outermost in the
            // data: 7 are read for a reel with coins and 4 for the others.
            SymbolList shown = SymbolList::Empty();
            for (int row = 0; row < (hasCoins ? TALL_ROWS : CLOSED_ROWS); ++row)
                shown.push_back(window.MakeSymbol(InnerList(rows.at(row)).at(reel)));
            strip.ReplaceRange(strip.CalcIndex(stops.at(reel)), shown);
        }
    }

    // Those of these kinds that peep out under the window.
    std::vector<Ref<BaseSymbol>> FindBelow(const std::set<int>& kinds) const {
        // Rows count from 0, so row 7 is the first one under a window of 7 rows.
        std::vector<Ref<BaseSymbol>> below;
        for (int reel = FIRST_COIN_REEL; reel < REELS; ++reel)
            if (const auto symbol = flow().reels().machine().GetSymbol(reel, TALL_ROWS);
                kinds.contains(symbol->symbolIndex()))
                below.push_back(symbol);
        return below;
    }

    // They show their coins, and become prizes.
    Routine Replace(BlackboardList entries, std::vector<Ref<BaseSymbol>> below) {
        const ReelWindow& window = flow().reels();
        std::vector<Cell> cells;
        // Entries on the first two reels are left out and do not become prizes here.
        for (const Blackboard* const entry : entries)
            if (const Cell cell = CellOf(*entry); cell.column >= FIRST_COIN_REEL) cells.push_back(cell);
        if (!cells.empty()) GSManager::Play("Gorilla Change");
        for (const Cell cell : cells) window.SymbolAt(cell).Play("Change");
        for (const auto& symbol : below) symbol->Play("ChangeBelow");
        // Leaves time for the "Change" effect to be seen before the symbols are swapped.
        co_await Seconds(0.8f);
        GSManager::Play("Gorilla Symbol Land");
        for (const Cell cell : cells) {
            // Read before the swap, since the coin belongs to the symbol that is being replaced.
            // The new prize is made without an "index" and would show a drawn coin, so the old
            // type is given to it. Only 3, 5 and 10 have an Apply operation, and they are what a
            // middle symbol draws from.
            const int type = CoinOf(window.SymbolAt(cell)).value_or(Coin()).type;
            BaseSymbol& prize = window.Replace(cell, window.MakeSymbol(PRIZE));
            if (type == 3 || type == 5 || type == 10) prize.Play(fmt::format("Apply{}", type));
        }
        for (const auto& symbol : below) {
            symbol->Change(window.MakeSymbol(PRIZE));
            symbol->Apply();
        }
    }
};
DESCRIBE(WHVReplacement, WHVPrizeBonus)

// A gorilla lands as gold, and fills its reel with prizes.
class WHVExpansion : public WHVPrizeBonus {
    OBJECT(WHVExpansion)

    // It shows what it is worth itself, beside the others.
    Routine BeforeStop() override {
        const ReelWindow& window = flow().reels();
        const List<int> filled = GetExpandedColumns();
        for (const Ref<Blackboard>& entry : FindCoins()) {
            const Cell cell = CellOf(*entry);
            // Only a cell where the deck itself has a prize turns gold. The remaining cells of the
            // reel keep their symbols until PlayBonus expands them.
            if (filled.IndexOf(cell.column) < 0 ||
                window.data().deck->GetDeckSymbol(cell.column, cell.row)->symbol != PRIZE)
                continue;
            // The type gives the symbol its worth, and the "gold" flag makes its behaviour choose
            // the gold effect and sound. Both have to be on the strip before the reel stops.
            const auto gold = window.MakeSymbol(PRIZE, CoinTypeOf(*entry));
            gold->customData["gold"] = true;
            window.PutOnStrip(cell, gold);
        }
        co_return;
    }
    Routine PlayBonus() override {
        const ReelWindow& window = flow().reels();
        for (const auto& prize : window.FindShown(SymbolAttribute::Scatter2)) prize->Play("SkipForGoldStopMoment");
        const auto entries = BonusValue<BlackboardList>("coinList");
        for (const Ref<Blackboard>& entry : entries) {
            // Prizes that landed, gold ones included, stay as they are, but Pay still pays them
            // with the rest.
            if (SymbolOf(*entry).symbolIndex() == PRIZE) continue;
            co_await PauseUnlessPressed(this, 0.5f);
            GSManager::Play("Gorilla Expand");
            window.Replace(CellOf(*entry), window.MakeSymbol(PRIZE, CoinTypeOf(*entry))).Play("Expand");
        }
        co_await Pay(entries);
    }

private:
    // Without a response the list is empty, and BeforeStop then changes nothing.
    BlackboardList FindCoins() const {
        const Blackboard* const result = BonusUtils::GetBonusResponse(bonusId);
        return result ? result->GetValue<BlackboardList>("coinList") : BlackboardList();
    }
};
DESCRIBE(WHVExpansion, WHVPrizeBonus)

}

}
