#include "core/random/RandomUtils.h"
#include "engine/base/Random.h"
#include "engine/ui/canvas/CanvasGroup.h"
#include "slot/engine/sound/GSManager.h"
#include "slot/engine/sound/LoopedSound.h"
#include "slot/machine/Answers.h"
#include "slot/machine/Awaiting.h"
#include "slot/machine/BonusUtils.h"
#include "slot/machine/MachineFlow.h"
#include "slot/machine/show/Lamps.h"
#include "slot/machine/show/Meter.h"
#include "slot/machine/symbols/SymbolTable.h"

namespace ZaruDovido::Slot {

namespace {

// Pots that are kept for each bet. Symbols that land fly into that of their kind, which grows, and may open for a
// bonus: its result tells in "openPots" which ones have. A pot counts what has arrived, not what is still in the air.
class BetPots : public BetFeature {
    OBJECT(BetPots)

    std::vector<int> symbols;  // by pot
    int symbolOfAll = -1;      // flies into each of them
    std::vector<Ref<Meter>> pots;
    std::vector<Ref<Lamps>> fuses;       // that the counts light, where the pots have some
    std::vector<int> levels{5, 15, 30};  // the counts from which on a pot is larger,
    std::vector<Ref<Lamps>> grades;      // and lights one more of these
    int openedBonusId = 0;
    std::string flown = "Win";  // the state of a symbol that has set off
    std::string flySound = "Whoosh", collectSound = "Pop", teaseSound = "Suspense", growSound = "Chime",
                failSound = "Droop";
    std::vector<std::string> openSounds{"Win_Medium"};  // by pot; the last one is that of all further ones

    Routine AfterStop() override {
        std::vector<Routine> flights;
        std::vector<bool> isTried(pots.size());
        const std::vector<int> before = LevelsReached();
        std::vector<Ref<BaseSymbol>> shown;
        flow().reels().machine().VisitVisible([&](BaseSymbol& symbol) { shown.emplace_back(&symbol); });
        const Patience patience;
        for (const auto& symbol : shown)
            for (size_t pot = 0; pot < pots.size(); ++pot) {
                if (symbol->symbolIndex() != symbols.at(pot) && symbol->symbolIndex() != symbolOfAll) continue;
                isTried[pot] = true;
                ++counts[pot];
                ++inTheAir[pot];
                GSManager::Play(flySound);
                flights.push_back(Collect(symbol, pot, patience));
                co_await patience.Pause(this, 0.2f);
            }
        const Blackboard* const bonus = BonusUtils::GetBonusResponse(openedBonusId);
        if (!bonus && LevelsReached() == before && Random::Range(0, 100) >= TEASE_CHANCE)
            co_return;  // the flights go on by themselves
        co_await AwaitAll(this, flights);
        co_await Decide(bonus ? bonus->GetValue<List<bool>>("openPots") : List<bool>::Empty(), isTried, before);
    }
    void OnTurnEnd() override { Show(); }

private:
    static constexpr int TEASE_CHANCE = 5;  // in a hundred: the pots that got something act as if they would open
    static constexpr int MOST_FIZZLES = 3;  // of a fuse beside those that something has lit

    void OnBetChanged() override {
        ++bet;
        inTheAir.assign(pots.size(), 0);
        Show();
    }

    void Show() {
        const auto kept = BetValue<List<int>>("pots");
        counts.assign(kept.begin(), kept.end());
        counts.resize(pots.size());
        inTheAir.resize(pots.size());
        for (size_t pot = 0; pot < pots.size(); ++pot) {
            pots[pot]->Show(std::to_string(Arrived(pot)));
            SetSize(pot, LevelOf(Arrived(pot)));
            if (pot < fuses.size()) fuses[pot]->Show(Arrived(pot));
            SetLit(pot, true);
        }
    }

    int Arrived(size_t pot) const { return counts[pot] - inTheAir[pot]; }
    int LevelOf(int count) const {
        return static_cast<int>(std::ranges::count_if(levels, [&](int least) { return count >= least; }));
    }
    std::vector<int> LevelsReached() const {
        std::vector<int> reached;
        for (const int count : counts) reached.push_back(LevelOf(count));
        return reached;
    }
    void SetSize(size_t pot, int level) const {
        const float scale = 1 + 0.13f * static_cast<float>(level);
        Ref(pots[pot]->sceneObject->Find("Icon"))->transform.scale = {scale, scale, 1};
        if (pot < grades.size()) grades[pot]->Show(level);
    }
    void SetLit(size_t pot, bool isLit) const { Ref(pots[pot]->Get<CanvasGroup>())->alpha = isLit ? 1.0f : 0.45f; }

    Routine Collect(Ref<BaseSymbol> symbol, size_t pot, Patience patience) {
        const int of = bet;
        symbol->Play(flown);
        co_await flow().flights->Fly(symbol->sceneObject, pots[pot]->sceneObject, "",
                                     SymbolTable::Current().GetSprite(symbol->symbolIndex(), 0), patience);
        GSManager::Play(collectSound);
        if (bet != of) co_return;
        --inTheAir[pot];
        pots[pot]->Update(std::to_string(Arrived(pot)));
        if (pot >= fuses.size()) co_return;
        co_await fuses[pot]->Light(Arrived(pot));
        fuses[pot]->Fizzle(Random::Range(0, MOST_FIZZLES + 1));
    }

    // All that got something tremble. Then each opens, grows or fails, by chance in order and time.
    Routine Decide(List<bool> open, std::vector<bool> isTried, std::vector<int> levelsBefore) {
        List<size_t> tried = List<size_t>::Empty();
        for (size_t pot = 0; pot < pots.size(); ++pot)
            if (isTried[pot]) tried.push_back(pot);
        const Patience patience;
        {
            const LoopedSound suspense(teaseSound);
            for (const size_t pot : tried) pots[pot]->Tremble();
            co_await patience.Pause(this, Random::Range(0.65f, 1.75f));
        }
        for (const size_t pot : RandomUtils::Shuffle(tried)) {
            const int level = LevelOf(counts[pot]);
            if (pot < open.size() && open[pot]) {
                GSManager::Play(openSounds.at(std::min(pot, openSounds.size() - 1)));
                if (pot < fuses.size()) co_await FireOff(fuses[pot], patience);
                SetSize(pot, static_cast<int>(levels.size()));
                pots[pot]->Show("0");
                pots[pot]->Win();
            } else if (level > levelsBefore[pot]) {
                GSManager::Play(growSound);
                if (pot < grades.size()) co_await grades[pot]->Light(level);
                SetSize(pot, level);
                pots[pot]->Update(std::to_string(counts[pot]));
            } else {
                GSManager::Play(failSound);
                pots[pot]->Fail();
            }
            co_await patience.Pause(this, Random::Range(0.65f, 1.2f));
        }
        // During the bonus only those stay lit that it plays for.
        for (size_t pot = 0; pot < std::min(open.size(), pots.size()); ++pot) SetLit(pot, open[pot]);
    }

    // What its count has lit, and then all that is left, faster and faster.
    Routine FireOff(Ref<Lamps> fuse, Patience patience) {
        float pause = 0.25f;
        for (int lit = 1; lit <= fuse->count(); ++lit) {
            co_await fuse->Light(lit);
            co_await patience.Pause(this, pause);
            pause = std::max(0.05f, pause - 0.05f);
        }
    }

    std::vector<int> counts, inTheAir;
    int bet = 0;  // counts them, so that what has set off for another one isn't counted
};
DESCRIBE(BetPots, BetFeature,
         FIELDS(symbols, symbolOfAll, pots, fuses, levels, grades, openedBonusId, flown, flySound, collectSound,
                teaseSound, growSound, failSound, openSounds))

}

}
