/*
 * Steps that features start by name and wait for. Save and load carry the base game's coins across
 * the free spins in two parallel lists, matched by position alone. The fake reel step rewrites the
 * strips before the stop, and the replacing step later turns the landed symbols into prizes,
 * taking its cells and kinds from lists that its caller has noted on the blackboard.
 */
#include "machines/WHV/WHVCoin.h"
#include "slot/engine/reels/BaseReel.h"
#include "slot/engine/reels/strips/ReelStrips.h"
#include "slot/machine/Answers.h"
#include "slot/machine/FeatureStep.h"
#include "slot/machine/ReelWindow.h"

namespace ZaruDovido::Slot::WHV {

using namespace BlackboardUtils;

namespace {

constexpr int SUBSTITUTE = 4;                  // the symbol
constexpr int REELS = 5, FIRST_COIN_REEL = 2;  // the reels before it have no coins, and never grow
constexpr int TALL_ROWS = 7, CLOSED_ROWS = 4;  // of the free spins: all, and those above the first reels

ReelWindow& WindowOf(bool isFreeSpin) {
    return *Ref(FindValue<Ref<SceneObject>>(isFreeSpin ? "./slotMachine1" : "./slotMachine")->Get<ReelWindow>());
}

WHVCoinBehaviour& CoinOf(const BaseSymbol& symbol) { return *Ref(symbol.sceneObject->GetBelow<WHVCoinBehaviour>()); }

// Those of the base game, with the rows just outside of its window.
std::vector<Ref<BaseSymbol>> FindPrizes() {
    std::vector<Ref<BaseSymbol>> prizes;
    // Saving and loading both rely on this order, reel by reel, to give a coin back to the prize
    // it came from.
    for (int reel = FIRST_COIN_REEL; reel < REELS; ++reel)
        WindowOf(false).machine().GetReel(reel).Visit([&](BaseSymbol& symbol) {
            if (SymbolMask::HasScatter2(*symbol.symbolInfo)) prizes.emplace_back(&symbol);
        });
    return prizes;
}

template <class T>
List<T> CustomList(std::string_view name) {
    const auto variable = Noted<List<T>>(name);
    // Stores an empty list first, so that what the caller pushes or clears is the noted list and
    // not a passing one.
    if (variable->IsNone()) variable.Set(List<T>::Empty());
    return *variable;
}

class WHVCoinSaveController : public FeatureStep {
    OBJECT(WHVCoinSaveController)

    WHVCoinSaveController() : FeatureStep("CoinSaveController_Save") {}

protected:
    Routine OnPlayCoroutine() override {
        for (const auto& prize : FindPrizes()) {
            // A prize without a coin is saved as type 0 and value 0. Leaving it out would shift
            // the later coins onto the wrong prizes.
            const Coin coin = CoinOf(*prize).coinDatas.value_or(Coin());
            CustomList<int>("savedGorillaType").push_back(coin.type);
            CustomList<int64_t>("savedGorillaCoin").push_back(coin.value);
        }
        co_return;
    }
};
DESCRIBE(WHVCoinSaveController, FeatureStep)

class WHVCoinLoadController : public FeatureStep {
    OBJECT(WHVCoinLoadController)

    WHVCoinLoadController() : FeatureStep("CoinLoadController_Load") {}

protected:
    Routine OnPlayCoroutine() override {
        auto types = CustomList<int>("savedGorillaType");
        auto values = CustomList<int64_t>("savedGorillaCoin");
        const auto prizes = FindPrizes();
        // Stops at the shortest of the three: with 4 prizes and 3 saved coins, the fourth prize is
        // left as it is.
        for (size_t i = 0; i < std::min({prizes.size(), types.size(), values.size()}); ++i) {
            // Has to go before the coin is set and played, since SetObjectText prefers an "index"
            // found here to the coin in coinDatas.
            prizes[i]->symbolInfo->customData = {};
            CoinOf(*prizes[i]).coinDatas = Coin{types[i], values[i]};
            prizes[i]->Play("ForceGiveCoin");
        }
        // Saving appends, so coins left here would come first in the next load.
        types.clear();
        values.clear();
        co_return;
    }
};
DESCRIBE(WHVCoinLoadController, FeatureStep)

// Lets the symbols that are about to be replaced pass by as what they become, but stop as they are.
class WHVFakeReelController : public FeatureStep {
    OBJECT(WHVFakeReelController)

    WHVFakeReelController() : FeatureStep("FakeReelController_FakeReelReplace") {}

protected:
    Routine OnPlayCoroutine() override {
        const auto isReplaced = FindValue<List<bool>>("./spin/response/replaceColumnList");
        const auto rows = FindValue<BlackboardList>("./spin/response/baseOutputList");
        const auto stops = FindValue<List<int>>("./spin/response/result/reelOutputList");
        const ReelWindow& window = WindowOf(true);
        for (int reel = 0; reel < REELS; ++reel) {
            BaseReelStrip& strip = *GlobalReelStrips::Instance()->GetReelStrips()->GetReelStrip(reel);
            const bool hasCoins = reel >= FIRST_COIN_REEL;
            // Symbols 1 to 3 look up their flag at symbol - 1, so symbol 2 is replaced when entry
            // 1 is true. The first two reels get the substitute, as they have no coins.
            for (int place = 0; place < strip.stripCount(); ++place)
                if (const int symbol = strip.GetSymbol(place)->symbol;
                    symbol >= 1 && symbol <= 3 && isReplaced.at(symbol - 1))
                    strip.ReplaceRange(place, {window.MakeSymbol(hasCoins ? PRIZE : SUBSTITUTE)});
            // Written after the replacement, or the loop above would change these symbols as well.
            // The answer is ordered by row, then reel; the first two reels take 4 rows of it, the
            // others 7.
            SymbolList shown = SymbolList::Empty();
            for (int row = 0; row < (hasCoins ? TALL_ROWS : CLOSED_ROWS); ++row)
                shown.push_back(window.MakeSymbol(InnerList(rows.at(row)).at(reel)));
            strip.ReplaceRange(strip.CalcIndex(stops.at(reel)), shown);
        }
        co_return;
    }
};
DESCRIBE(WHVFakeReelController, FeatureStep)

class WHVForceSkipController : public FeatureStep {
    OBJECT(WHVForceSkipController)

    WHVForceSkipController() : FeatureStep("ForceSkipController_ForceSkip") {}

protected:
    Routine OnPlayCoroutine() override {
        WindowOf(IsFreeSpin()).machine().VisitVisible([](BaseSymbol& symbol) { symbol.Play("ForceSkip"); });
        co_return;
    }
};
DESCRIBE(WHVForceSkipController, FeatureStep)

// Middle symbols show their coins, and become prizes.
class WHVReplaceSymbolController : public FeatureStep {
    OBJECT(WHVReplaceSymbolController)

    WHVReplaceSymbolController() : FeatureStep("ReplaceSymbolController_ReplaceSymbol") {}

protected:
    Routine OnPlayCoroutine() override {
        const ReelWindow& window = WindowOf(true);
        auto entries = CustomList<Ref<Blackboard>>("replaceSymbol");
        auto kinds = CustomList<int>("replaceSymbolIndex");
        std::vector<Cell> cells;
        std::vector<Ref<BaseSymbol>> below;
        // Entries on the first two reels are passed over, since no coin can stand there.
        for (const Blackboard* const entry : entries)
            if (const int column = entry->GetValue<int>("column"); column >= FIRST_COIN_REEL)
                cells.push_back({column, entry->GetValue<int>("row")});
        // Row 7 is the one just below rows 0 to 6. A symbol there of a replaced kind has to change
        // along with those in the window.
        for (int reel = FIRST_COIN_REEL; reel < REELS; ++reel)
            if (const auto symbol = window.machine().GetSymbol(reel, TALL_ROWS);
                kinds.IndexOf(symbol->symbolIndex()) >= 0)
                below.push_back(symbol);
        // The cells and symbols needed have been gathered by now, so the noted lists can be
        // emptied for the next bonus before the wait.
        entries.clear();
        kinds.clear();

        for (const Cell cell : cells) window.SymbolAt(cell).Play("Change");
        for (const auto& symbol : below) symbol->Play("ChangeBelow");
        co_await Seconds(0.8f);
        for (const Cell cell : cells) {
            // Read before Replace puts another symbol in the cell. Types 3, 5 and 10 have an
            // animation of their own, such as "Apply5"; other types play none here.
            const int type = CoinOf(window.SymbolAt(cell)).coinDatas.value_or(Coin()).type;
            BaseSymbol& prize = window.Replace(cell, window.MakeSymbol(PRIZE));
            if (type == 3 || type == 5 || type == 10) prize.Play(fmt::format("Apply{}", type));
        }
        // These lie outside the window's rows, so the symbols are changed in place.
        for (const auto& symbol : below) {
            symbol->Change(window.MakeSymbol(PRIZE));
            symbol->Apply();
        }
    }
};
DESCRIBE(WHVReplaceSymbolController, FeatureStep)

}

}
