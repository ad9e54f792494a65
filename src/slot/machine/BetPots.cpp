#include "engine/base/Random.h"
#include "engine/ui/canvas/CanvasGroup.h"
#include "slot/engine/sound/GSManager.h"
#include "slot/machine/Answers.h"
#include "slot/machine/Awaiting.h"
#include "slot/machine/BonusUtils.h"
#include "slot/machine/MachineFlow.h"
#include "slot/machine/show/Meter.h"
#include "slot/machine/symbols/SymbolTable.h"

namespace ZaruDovido::Slot {

namespace {

// Pots that are kept for each bet. Symbols that land fly into that of their kind, which grows, and may open for a
// bonus: its result tells in "openPots" which ones have.
class BetPots : public BetFeature {
    OBJECT(BetPots)

    std::vector<int> symbols;  // by pot
    int symbolOfAll = -1;      // flies into each of them
    std::vector<Ref<Meter>> pots;
    std::vector<int> levels = {5, 15, 30};  // the counts from which on a pot is larger
    int openedBonusId = 0;
    std::string flySound = "Whoosh", collectSound = "Pop", teaseSound = "Suspense", openSound = "Win_Medium";

    Routine AfterStop() override {
        std::vector<Routine> flights;
        std::vector<int> landed(pots.size());
        std::vector<Ref<BaseSymbol>> shown;
        flow().reels().machine().VisitVisible([&](BaseSymbol& symbol) { shown.emplace_back(&symbol); });
        bool isHurried = false;
        for (const auto& symbol : shown)
            for (size_t pot = 0; pot < pots.size(); ++pot) {
                if (symbol->symbolIndex() != symbols.at(pot) && symbol->symbolIndex() != symbolOfAll) continue;
                ++landed[pot];
                GSManager::Play(flySound);
                flights.push_back(Collect(symbol, pot, ++counts.at(pot)));
                isHurried = isHurried || co_await PauseUnlessPressed(this, 0.2f);
            }
        const Blackboard* const bonus = BonusUtils::GetBonusResponse(openedBonusId);
        if (!bonus && Random::Range(0, 100) >= TEASE_CHANCE) co_return;  // the flights go on by themselves
        co_await AwaitAll(this, flights);
        co_await Open(bonus ? bonus->GetValue<List<bool>>("openPots") : List<bool>::Empty(), landed);
    }
    void OnTurnEnd() override { Show(); }

private:
    static constexpr int TEASE_CHANCE = 5;  // in a hundred: the pots that got something act as if they would open

    void OnBetChanged() override { Show(); }

    void Show() {
        counts = BetValue<List<int>>("pots").Copy();
        for (size_t pot = 0; pot < pots.size(); ++pot) {
            if (pot == counts.size()) counts.push_back(0);
            pots[pot]->Show(std::to_string(counts[pot]));
            Grow(pot);
            SetLit(pot, true);
        }
    }

    void Grow(size_t pot) const {
        const auto level = std::ranges::count_if(levels, [&](int least) { return counts[pot] >= least; });
        const float scale = 1 + 0.13f * static_cast<float>(level);
        Ref(pots[pot]->sceneObject->Find("Icon"))->transform.scale = {scale, scale, 1};
    }

    void SetLit(size_t pot, bool isLit) const { Ref(pots[pot]->Get<CanvasGroup>())->alpha = isLit ? 1.0f : 0.45f; }

    // The turn may have ended before it arrives, and another bet be shown.
    Routine Collect(Ref<BaseSymbol> symbol, size_t pot, int count) {
        const auto bet = BlackboardUtils::FindValue<int64_t>("./betCredit");
        symbol->Play("Win");
        co_await flow().flights->Fly(symbol->sceneObject, pots[pot]->sceneObject, "",
                                     SymbolTable::Current().GetSprite(symbol->symbolIndex(), 0));
        GSManager::Play(collectSound);
        if (BlackboardUtils::FindValue<int64_t>("./betCredit") != bet) co_return;
        pots[pot]->Update(std::to_string(count));
        Grow(pot);
    }

    Routine Open(List<bool> open, std::vector<int> landed) {
        for (size_t pot = 0; pot < pots.size(); ++pot) {
            if (landed[pot] == 0) continue;
            GSManager::Play(teaseSound);
            for (int i = 0; i < 3; ++i) {
                pots[pot]->Update(std::to_string(counts[pot]));
                co_await PauseUnlessPressed(this, 0.3f);
            }
            GSManager::Stop(teaseSound);
            if (pot >= open.size() || !open[pot]) continue;
            GSManager::Play(openSound);
            pots[pot]->Win();
            co_await PauseUnlessPressed(this, 0.9f);
        }
        // During the bonus only those stay lit that it plays for.
        for (size_t pot = 0; pot < std::min(open.size(), pots.size()); ++pot) SetLit(pot, open[pot]);
    }

    List<int> counts;
};
DESCRIBE(BetPots, BetFeature,
         FIELDS(symbols, symbolOfAll, pots, levels, openedBonusId, flySound, collectSound, teaseSound, openSound))

}

}
