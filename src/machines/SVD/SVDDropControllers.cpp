/*
 * Holds three steps that SVDRespins runs by name during each spin of the board. While the reels
 * turn, silver eggs are blanked if the board is fully grown. After the stop, each newly landed egg
 * is copied into a pooled drop object, which is entered in the shared list "listFlatGameObj". The
 * sort step then packs that list column by column, and runs again after wins have left gaps. The
 * lists of types, coins and jackpots must be written before the reels stop.
 */
#include "core/pools/ObjectPool.h"
#include "core/pools/PooledObject.h"
#include "machines/SVD/SVDBoard.h"
#include "slot/engine/reels/BaseReel.h"

namespace ZaruDovido::Slot::SVD {

using namespace BlackboardUtils;

namespace {

// Hands each egg that has landed to a drop object.
class SVDUpdateReelsAfterStopController : public OnBoard<FeatureStep> {
    OBJECT(SVDUpdateReelsAfterStopController)

    SVDUpdateReelsAfterStopController() : OnBoard("StartUpdateReelsAfterStopSM", "UpdateReelsAfterStopSMDone") {}

    // Locked cells already held a drop object before the spin, so they don't get a second one.
    static bool CanDropSymbol(const List<int>& types, const List<bool>& locked, int flatIndex) {
        return (types.at(flatIndex) == Gold || types.at(flatIndex) == Silver) && !locked.at(flatIndex);
    }

protected:
    Routine OnPlayCoroutine() override {
        const List<int> types = *Main<List<int>>("_symbolTypesList");
        bool haveSomeDropSymbol = false;
        for (int row = 0; row < RowCount; ++row)
            for (int column = 0; column < ColumnCount; ++column) {
                const int flatIndex = FlatIndex({column, row});
                if (!CanDropSymbol(types, *Main<List<bool>>("_lockedSymbolsList"), flatIndex)) continue;
                haveSomeDropSymbol = true;
                PerformDrop(Board().SymbolAt({column, row}), flatIndex, types[flatIndex]);
            }
        if (haveSomeDropSymbol) co_await Seconds(1.5f);
    }

private:
    static void PerformDrop(BaseSymbol& egg, int flatIndex, int type) {
        ObjectPool& pool = *Ref(FindValue<Ref<SceneObject>>("./DropSymbolsPool")->Get<ObjectPool>());
        SceneObject& drop = *pool.GetObject(false)->sceneObject;
        drop.SetWorldPosition(egg.sceneObject->WorldPosition());
        SetupDropGO(drop, flatIndex, type);
        // Drops returns a handle to the shared list, not a copy of its entries, so this write is
        // seen by the later steps.
        Drops().at(flatIndex) = &drop;
        egg.Play("Drop");
    }

    static void SetupDropGO(SceneObject& drop, int flatIndex, int type) {
        Blackboard* const own = Blackboard::Of(drop);
        const int jackpot = Main<List<int>>("_originalJackpotIndexesWithoutEligible")->at(flatIndex);
        SetOrCreateValue(own, "symbolType", type);
        // Coin 13 has jackpot 1 and counts; silver and plain gold eggs have -1.
        SetOrCreateValue(own, "isJackpot", type == Gold && jackpot >= 0);
        SetOrCreateValue(own, "jpIndex", jackpot);
        // The egg first shows the jackpot it landed with, even one beyond the bet, until the win
        // step sets this.
        SetOrCreateValue(own, "changeJPToEligible", false);
        SetOrCreateValue(own, "coinIndex", Main<List<int>>("_symbolValuesBeforeDropIndexesList")->at(flatIndex));
        // Comes last, since enabling makes SVDDropEgg draw itself from the values above.
        drop.SetActive(true);
    }
};
DESCRIBE(SVDUpdateReelsAfterStopController, FeatureStep)

// Moves the drop objects down their columns, in the list alone.
class SVDSortObjectsAfterDropController : public OnBoard<FeatureStep> {
    OBJECT(SVDSortObjectsAfterDropController)

    SVDSortObjectsAfterDropController()
        : OnBoard("StartSortDropGameObjectsAfterDrop", "SortDropGameObjectsAfterDropDone") {}

protected:
    Routine OnPlayCoroutine() override {
        // The copy is needed for the comparison, because the partition works on the shared list
        // itself.
        const DropObjects drops = Drops(), before = drops.Copy();
        for (int column = 0; column < ColumnCount; ++column) {
            const auto top = drops.begin() + FlatIndex({column, 0});
            // Free cells go to the top and eggs to the bottom. Being stable, it keeps the eggs in
            // order: A, free, B and four free cells become five free cells, A, B.
            std::stable_partition(top, top + RowCount, [](const Ref<SceneObject>& drop) { return !drop; });
        }
        const bool wasDrop = !std::ranges::equal(drops, before);
        Main<bool>("_wasDrop").Set(wasDrop);
        // Only the gift step, number 0, pauses here, and only if something moved.
        if (wasDrop && *Main<int>("_stepIterator") == 0) co_await Seconds(1);
    }
};
DESCRIBE(SVDSortObjectsAfterDropController, FeatureStep)

// A board that can't grow any more has no use for silver eggs: those that are about to pass by go blank.
class SVDSilverEggsController : public OnBoard<FeatureStep> {
    OBJECT(SVDSilverEggsController)

    SVDSilverEggsController() : OnBoard("StartSilverEggsController", "SilverEggsControllerDone") {}

protected:
    Routine OnPlayCoroutine() override {
        // Type 4 on top of the three first rows makes all seven.
        if (*Main<int>("_currentStep/initialExpandType") < MaxExpandType) co_return;
        for (const auto& reel : Board().machine().reels)
            reel->Visit([&](BaseSymbol& symbol) {
                if (symbol.row != reel->beginRow && symbol.symbolIndex() == Silver) symbol.Play("SetBlankState");
            });
    }
};
DESCRIBE(SVDSilverEggsController, FeatureStep)

}

}
