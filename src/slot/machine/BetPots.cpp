#include "core/random/RandomUtils.h"
#include "engine/base/Random.h"
#include "engine/ui/canvas/CanvasGroup.h"
#include "slot/engine/sound/GSManager.h"
#include "slot/engine/sound/LoopedSound.h"
#include "slot/machine/Answers.h"
#include "slot/machine/Awaiting.h"
#include "slot/machine/BonusUtils.h"
#include "slot/machine/MachineEvents.h"
#include "slot/machine/MachineFlow.h"
#include "slot/machine/show/Flights.h"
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
    std::vector<Ref<Lamps>> grades;      // and lights one more of these, which then sound in place of growSound
    int openedBonusId = 0;
    bool fliesAtOnce = false;   // each as it lands, not after the last reel
    std::string flown = "Win";  // the state of a symbol that has set off
    std::string flySound = "Whoosh", collectSound = "Pop", teaseSound = "Suspense", growSound = "Chime",
                failSound = "Droop";
    std::vector<std::string> openSounds{"Win_Medium"};  // by pot; the last one is that of all further ones

    BetPots() {
        ListenToSlot("OnSlotDetailEvent", {{"PrepareStoppedSpecialSymbol", [this](const EventData& event) {
                                                if (!fliesAtOnce) return;
                                                const auto symbol = event.value.To<Ref<BaseSymbol>>();
                                                for (const size_t pot : PotsOf(*symbol)) Send(symbol, pot, {});
                                            }}});
        Listen(MachineEvents::SendWinEvent.name, {{"BonusPaid", [this](const EventData&) {
                                                       for (const size_t pot : opened) pots[pot]->Win();
                                                   }}});
    }

    Routine BeforeSpin() override {
        flights.clear();  // those that are still under way go on by themselves
        isTried.assign(pots.size(), false);
        levelsBefore = LevelsReached();
        co_return;
    }
    Routine AfterStop() override {
        if (!fliesAtOnce) co_await SendAll();
        const Ref bonus = BonusUtils::GetBonusResponse(openedBonusId);
        const bool isTeased = std::ranges::count(isTried, true) > 0 && Random::Range(0, 100) < TEASE_CHANCE;
        if (!bonus && !isTeased && LevelsReached() == levelsBefore) co_return;
        co_await AwaitAll(this, std::exchange(flights, {}));
        co_await Decide(bonus ? bonus->GetValue<List<bool>>("openPots") : List<bool>::Empty());
    }
    void OnTurnEnd() override {
        opened.clear();
        Show();
    }

private:
    static constexpr int TEASE_CHANCE = 5;  // in a hundred: the pots that got something act as if they would open
    static constexpr int MOST_FIZZLES = 3;  // of a fuse; at least one where nothing has lit up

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

    std::vector<size_t> PotsOf(const BaseSymbol& symbol) const {
        std::vector<size_t> found;
        for (size_t pot = 0; pot < pots.size(); ++pot)
            if (symbol.symbolIndex() == symbols.at(pot) || symbol.symbolIndex() == symbolOfAll) found.push_back(pot);
        return found;
    }
    Routine SendAll() {
        std::vector<Ref<BaseSymbol>> shown;
        flow().reels().machine().VisitVisible([&](BaseSymbol& symbol) { shown.emplace_back(&symbol); });
        const Patience patience;
        for (const auto& symbol : shown)
            for (const size_t pot : PotsOf(*symbol)) {
                Send(symbol, pot, patience);
                co_await patience.Pause(this, 0.2f);
            }
    }
    void Send(Ref<BaseSymbol> symbol, size_t pot, Patience patience) {
        isTried.at(pot) = true;
        const bool isCounted = pot >= fuses.size() || LightsFuse(pot);
        counts[pot] += isCounted;
        inTheAir[pot] += isCounted;
        GSManager::Play(flySound);
        flights.push_back(Collect(symbol, pot, isCounted, patience));
    }
    // Not each of them does. One that makes the pot open fires off all of it later.
    bool LightsFuse(size_t pot) const {
        const auto kept = BetValue<List<int>>("pots");
        return pot < kept.size() && kept[pot] > counts[pot];
    }
    Routine Collect(Ref<BaseSymbol> symbol, size_t pot, bool isCounted, Patience patience) {
        const int of = bet;
        symbol->Play(flown);
        co_await flow().flights->Fly(symbol->sceneObject, pots[pot]->sceneObject, "",
                                     SymbolTable::Current().GetSprite(symbol->symbolIndex(), 0), patience,
                                     collectSound);
        if (bet != of) co_return;
        inTheAir[pot] -= isCounted;
        pots[pot]->Update(std::to_string(Arrived(pot)));
        if (pot >= fuses.size()) co_return;
        co_await fuses[pot]->Light(Arrived(pot));
        fuses[pot]->Fizzle(Random::Range(isCounted ? 0 : 1, MOST_FIZZLES + 1));
    }

    // All that got something tremble. Then each opens, grows or fails, by chance in order and time.
    Routine Decide(List<bool> open) {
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
                opened.push_back(pot);
            } else if (level > levelsBefore[pot]) {
                if (pot < grades.size()) co_await grades[pot]->Light(level);
                else GSManager::Play(growSound);
                SetSize(pot, level);
                pots[pot]->Update(std::to_string(counts[pot]));
            } else {
                GSManager::Play(failSound);
                pots[pot]->Fail();
            }
            co_await patience.Pause(this, Random::Range(0.65f, 1.2f), 0.12f);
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
    int bet = 0;                   // counts them, so that what has set off for another one isn't counted
    std::vector<Routine> flights;  // of this spin,
    std::vector<bool> isTried;     // the pots that they go to,
    std::vector<size_t> opened;    // those that play for a bonus, and cheer once that is paid,
    std::vector<int> levelsBefore;
};
DESCRIBE(BetPots, BetFeature,
         FIELDS(symbols, symbolOfAll, pots, fuses, levels, grades, openedBonusId, fliesAtOnce, flown, flySound,
                collectSound, teaseSound, growSound, failSound, openSounds))

}

}
