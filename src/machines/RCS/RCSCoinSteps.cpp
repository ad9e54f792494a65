/*
 * Places the server's coins on the strips, starts their change, keeps their types over free spins
 * and sets the light of the symbols. Each class is a step named by its constructor, and its
 * coroutine works on the reels that the flow shows at that moment, be it the base reels or the
 * merged ones. Save and Load share the note "coinType" and rely on finding the coins in the same
 * order both times.
 */
#include "engine/base/Random.h"
#include "machines/RCS/RCSCheshire.h"
#include "slot/engine/reels/strips/BaseReelStrip.h"
#include "slot/engine/sound/GSManager.h"
#include "slot/machine/Answers.h"
#include "slot/machine/Awaiting.h"

// The steps that place, keep and light the coins, and dim what doesn't count.
namespace ZaruDovido::Slot::RCS {

namespace {

// Puts the server's coins of the main rows where the strips will stop.
class RCSCheshireReplaceController : public RCSCheshireStep {
    OBJECT(RCSCheshireReplaceController)

    RCSCheshireReplaceController() : RCSCheshireStep("Replace", "Replace") {}

protected:
    Routine OnPlayCoroutine() override {
        const ReelWindow& window = flow().reels();
        for (const auto& [cell, type] : feature().GetPrizes()) {
            // Prize rows count from the top of the grown reels, so the added rows come first. With
            // final level 3, row 4 becomes main row 1, while row 2 gives -1 and is left for level
            // 1 on the board.
            const int row = cell.row - feature().GetFinalLevel();
            if (row >= 0) window.PutOnStrip({cell.column, row}, window.MakeSymbol(PRIZE, type));
        }
        co_return;
    }
};
DESCRIBE(RCSCheshireReplaceController, RCSCheshireStep)

// All else dims, and the coins begin to grin: the pink ones together, the gold ones one by one.
class RCSCheshireChangeController : public RCSCheshireStep {
    OBJECT(RCSCheshireChangeController)

    float delay = 1;

    RCSCheshireChangeController() : RCSCheshireStep("Change", "ChangeCheshire") {}

protected:
    Routine OnPlayCoroutine() override {
        // This takes in the coins too, so it has to come before their "Change".
        flow().reels().machine().Visit([](BaseSymbol& symbol) { symbol.Play("Dimmed"); });
        std::vector<Ref<BaseSymbol>> pink, gold;
        for (const auto& coin : FindCoins())
            (RCSPrizeSymbolBehaviour::Of(*coin).isGold() ? gold : pink).push_back(coin);
        for (const auto& coin : pink) coin->Play("Change");
        if (!pink.empty()) GSManager::Play("Cheshire Change");
        // The pause follows even when there is no pink coin.
        co_await PauseUnlessPressed(this, delay);
        for (const auto& coin : gold) {
            coin->Play("Change");
            GSManager::Play("Jackpot Change");
            co_await PauseUnlessPressed(this, delay);
        }
    }
};
DESCRIBE(RCSCheshireChangeController, RCSCheshireStep, FIELDS(delay))

class RCSCheshireSaveController : public RCSCheshireStep {
    OBJECT(RCSCheshireSaveController)

    RCSCheshireSaveController() : RCSCheshireStep("Save", "Save") {}

protected:
    Routine OnPlayCoroutine() override {
        auto types = List<int>::Empty();
        // Only the type is kept, in the order of FindCoins, and nothing else tells which coin an
        // entry belongs to.
        for (const auto& coin : FindCoins()) types.push_back(RCSPrizeSymbolBehaviour::Of(*coin).coinDatas.type);
        Noted<List<int>>("coinType").Set(types);
        co_return;
    }
};
DESCRIBE(RCSCheshireSaveController, RCSCheshireStep)

class RCSCheshireLoadController : public RCSCheshireStep {
    OBJECT(RCSCheshireLoadController)

    RCSCheshireLoadController() : RCSCheshireStep("Load", "Load") {}

protected:
    Routine OnPlayCoroutine() override {
        const List<int> types = *Noted<List<int>>("coinType");
        size_t loaded = 0;
        for (const auto& coin : FindCoins()) {
            // The n-th coin found takes the n-th type, so the reels must show the same coins as at
            // saving. One coin more than was saved throws, and one fewer leaves a type unused.
            RCSPrizeSymbolBehaviour::Of(*coin).coinDatas = RCSCoinController::OfType(types.at(loaded++));
            coin->Play("ForceGiveCoin");
        }
        co_return;
    }
};
DESCRIBE(RCSCheshireLoadController, RCSCheshireStep)

// The coins beyond the first column that has neither a coin nor a wild.
class RCSCheshireDimmedController : public RCSCheshireStep {
    OBJECT(RCSCheshireDimmedController)

    RCSCheshireDimmedController() : RCSCheshireStep("Dimmed", "Dimmed") {}

protected:
    Routine OnPlayCoroutine() override {
        // The column with this number has no coin, so the comparison with > misses none. With 2
        // linked columns the coins of columns 3 and 4 dim, and with all 5 linked none do.
        const int linked = feature().CountLinkedColumns();
        for (const auto& coin : FindCoins())
            if (coin->column > linked) coin->Play("CoinDimmed");
        co_return;
    }
};
DESCRIBE(RCSCheshireDimmedController, RCSCheshireStep)

// The light comes back, and blanks become ordinary symbols.
class RCSCheshireINSChangeController : public RCSCheshireStep {
    OBJECT(RCSCheshireINSChangeController)

    RCSCheshireINSChangeController() : RCSCheshireStep("INSChange", "Change") {}

protected:
    Routine OnPlayCoroutine() override {
        // In a bonus this runs twice: on the merged reels before the total, and on the base reels
        // when the turn ends.
        const ReelWindow& window = flow().reels();
        // The upper end of the range is left out, so the added 1 lets LAST_ORDINARY come up as
        // well.
        for (const auto& blank : window.FindShown(SymbolAttribute::Blank))
            window.Replace({blank->column, blank->row}, window.MakeSymbol(Random::Range(1, LAST_ORDINARY + 1)));
        // Follows the replacing, so that the new symbols are visited too.
        window.machine().Visit([](BaseSymbol& symbol) { symbol.Play("UnDimmed"); });
        co_return;
    }
};
DESCRIBE(RCSCheshireINSChangeController, RCSCheshireStep)

class RCSCheshireForceSkipController : public RCSCheshireStep {
    OBJECT(RCSCheshireForceSkipController)

    RCSCheshireForceSkipController() : RCSCheshireStep("ForceSkip", "Skip") {}

protected:
    Routine OnPlayCoroutine() override {
        // OnTurnEnd begins this once the base reels are back, so it is their visible symbols that
        // skip.
        flow().reels().machine().VisitVisible([](BaseSymbol& symbol) { symbol.Play("ForceSkip"); });
        co_return;
    }
};
DESCRIBE(RCSCheshireForceSkipController, RCSCheshireStep)

}

}
