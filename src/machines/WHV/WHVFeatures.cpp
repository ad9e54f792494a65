/*
 * Free spins and two bonuses that turn symbols into prizes and then pay them. The bonuses read
 * their entries from the answer, put the prizes on the reels, and hand over to Pay, which goes
 * through the entries one at a time. Work on the reels that belongs to a step is started by the
 * step's name with "Begin" added, and awaited, so its result is in place for the next line.
 */
#include "machines/WHV/WHVCoin.h"
#include "slot/engine/reels/BaseReel.h"
#include "slot/engine/reels/strips/BaseReelStrip.h"
#include "slot/machine/Answers.h"
#include "slot/machine/Awaiting.h"
#include "slot/machine/FeatureStep.h"
#include "slot/machine/FreeSpins.h"
#include "slot/machine/MachineFlow.h"

namespace ZaruDovido::Slot::WHV {

namespace {

// Of an entry in the result of a bonus.
Cell CellOf(const Blackboard& entry) { return {entry.GetValue<int>("column"), entry.GetValue<int>("row")}; }
int CoinTypeOf(const Blackboard& entry) { return entry.GetValue<int>("index"); }

// On the tall reels. The coins of the base game wait for their end.
class WHVFreeSpins : public FreeSpins {
    OBJECT(WHVFreeSpins)

    Routine BeforeSpin() override { return FeatureStep::RunBeside(*this, "ForceSkipController_ForceSkipBegin"); }
    Routine PlayBonus() override {
        // Saving must be over before the first free spin, and loading waits for the last one.
        co_await FeatureStep::RunBeside(*this, "CoinSaveController_SaveBegin");
        co_await FreeSpins::PlayBonus();
        co_await FeatureStep::RunBeside(*this, "CoinLoadController_LoadBegin");
    }
};
DESCRIBE(WHVFreeSpins, FreeSpins)

// A bonus that brings prizes, which pay at once.
class WHVPrizeBonus : public MachineFeature {
    OBJECT(WHVPrizeBonus)

protected:
    BaseSymbol& SymbolOf(const Blackboard& entry) const { return flow().reels().SymbolAt(CellOf(entry)); }

    Routine Pay(BlackboardList entries) {
        co_await PauseUnlessPressed(this, 0.5f);
        for (const Ref<Blackboard>& entry : entries) {
            SymbolOf(*entry).Play("Win");
            // The value is computed from the type and the bet: type 5 at a bet of 200 collects
            // 1000. The next prize waits until this one is collected.
            co_await flow().Collect(SymbolOf(*entry).sceneObject, WHVCoinController::OfType(CoinTypeOf(*entry)).value);
        }
    }
};
DESCRIBE(WHVPrizeBonus, MachineFeature)

// The middle symbols of one kind become prizes.
class WHVReplacement : public WHVPrizeBonus {
    OBJECT(WHVReplacement)

    Routine OnResult() override {
        // Only an answer with the original symbols can disguise the reels; without them the strips
        // stay untouched.
        if (!SpinValue<BlackboardList>("baseOutputList").empty())
            co_await FeatureStep::RunBeside(*this, "FakeReelController_FakeReelReplaceBegin");
    }
    Routine PlayBonus() override {
        const auto entries = BonusValue<BlackboardList>("replaceSymbol");
        auto kinds = List<int>::Empty();
        for (const Blackboard* const entry : entries) {
            // With this index the coin shows the type from the answer; without it a random one
            // could be drawn.
            SymbolOf(*entry).symbolInfo->customData = {{"index", CoinTypeOf(*entry)}};
            // Has to be read while the old symbol still stands there. The step uses the kinds to
            // find matching symbols just below the window.
            kinds.push_back(SymbolOf(*entry).symbolIndex());
        }
        // A copy, because the step clears the noted list while Pay still needs these entries.
        Noted<BlackboardList>("replaceSymbol").Set(entries.Copy());
        Noted<List<int>>("replaceSymbolIndex").Set(kinds);
        co_await FeatureStep::RunBeside(*this, "ReplaceSymbolController_ReplaceSymbolBegin");
        // The lookup is repeated on purpose: the step has put new prizes into the cells.
        for (const Blackboard* const entry : entries) SymbolOf(*entry).Play("Add");
        co_await Pay(entries);
    }
};
DESCRIBE(WHVReplacement, WHVPrizeBonus)

// A gorilla lands as gold, and fills its reel with prizes.
class WHVExpansion : public WHVPrizeBonus {
    OBJECT(WHVExpansion)

    // The symbols that the answer describes stand on the strips for this spin alone.
    Routine BeforeStop() override {
        // Marks only prizes that carry an "index". It has to happen before the stop, so that they
        // land with the mark; row 0 serves just to name the reel.
        for (const int column : GetExpandedColumns())
            for (const auto& symbol : flow().reels().ReelAt({column, 0}).strip()->strip)
                if (symbol->symbol == PRIZE && symbol->customData.Find("index")) symbol->customData["gold"] = true;
        co_return;
    }
    Routine PlayBonus() override {
        const ReelWindow& window = flow().reels();
        for (const auto& prize : window.FindShown(SymbolAttribute::Scatter2)) prize->Play("SkipForGoldStopMoment");
        const auto entries = BonusValue<BlackboardList>("coinList");
        // The prizes are placed in a first pass and paid in a second, so paying starts when the
        // last one stands.
        for (const Ref<Blackboard>& entry : entries) {
            co_await PauseUnlessPressed(this, 0.5f);
            window.Replace(CellOf(*entry), window.MakeSymbol(PRIZE, CoinTypeOf(*entry))).Play("Expand");
        }
        co_await Pay(entries);
    }
};
DESCRIBE(WHVExpansion, WHVPrizeBonus)

}

}
