#include "engine/ui/control/Slider.h"
#include "slot/engine/reels/BaseReel.h"
#include "slot/engine/reels/movement/ReelMovement.h"
#include "slot/machine/Answers.h"
#include "slot/machine/Awaiting.h"
#include "slot/machine/BonusUtils.h"
#include "slot/machine/FreeSpins.h"
#include "slot/machine/MachineEvents.h"
#include "slot/machine/MachineFlow.h"
#include "slot/machine/bonus/DeckEdits.h"
#include "slot/machine/show/Flights.h"
#include "slot/machine/symbols/SymbolTable.h"

namespace ZaruDovido::Slot::GNG {  // mine

using namespace BlackboardUtils;

namespace {

constexpr int SCATTER_SYMBOL_INDEX = 11, GOLD_SCATTER_SYMBOL_INDEX = 12, SPACIAL_SYMBOL_INDEX = 13;
constexpr int FULL_PROGRESSION = 315;

// The symbols of those kinds that the reel shows, once it has come down.
Task<std::vector<Ref<BaseSymbol>>> AwaitLanding(Ref<Component>, Ref<BaseReel> reel, int first, int last) {
    while (!reel->movement->IsPrepareStopped() && !reel->movement->IsStopped()) co_await NextFrame();
    if (reel->movement->IsPrepareStopped()) co_await Seconds(0.2f);
    std::vector<Ref<BaseSymbol>> landed;
    reel->VisitVisible([&](BaseSymbol& symbol) {
        if (symbol.symbolIndex() >= first && symbol.symbolIndex() <= last) landed.emplace_back(&symbol);
    });
    co_return landed;
}

// The slider beside it covers what is still missing of the bar, and the text counts what isn't.
class GNGSetContextSlider : public ChannelBehaviour {
    OBJECT(GNGSetContextSlider)

    float timeBetweenBarrel = 0.2f;
    Ref<Label> text;
    int needed = 1;  // barrels that fill it

    GNGSetContextSlider()
        : ChannelBehaviour(MachineEvents::SendContentUIEvent.name,
                           {{"ProgressionWin", [this](const EventData&) { Cheer(); }},
                            {"ProgressionReset", [this](const EventData&) { Show(0); }}}) {}

    int ProgressionOf(int barrels) const { return barrels * FULL_PROGRESSION / needed; }

    // At once.
    void Show(int value) {
        StopRoutines();
        Noted<int>("progressionValue").Set(value);
        Uncover(progression = static_cast<float>(value));
        Ref(Get<Animator>())->Play("Rest");
    }

    // Steps add up also where one comes while the bar still moves.
    void SetValue(float stepProgress) {
        StopRoutines();
        progression += stepProgress;
        Noted<int>("progressionValue").Set(static_cast<int>(std::lround(progression)));
        Glide(this, timeBetweenBarrel, [this, from = FULL_PROGRESSION - slider().GetValue()](float part) {
            Uncover(Lerp(from, progression, part));
        });
    }

private:
    // Also where the bonus was bought.
    void Cheer() {
        Show(FULL_PROGRESSION);
        Ref(Get<Animator>())->SetTrigger("Win");
    }

    void Uncover(float value) const {
        slider().SetValue(FULL_PROGRESSION - value);
        text->SetText(
            MachineText("PROGRESS", {std::lround(value * static_cast<float>(needed) / FULL_PROGRESSION), needed}));
    }
    Slider& slider() const { return *Ref(Get<Slider>()); }

    float progression = 0;
};
DESCRIBE(GNGSetContextSlider, ChannelBehaviour, FIELDS(timeBetweenBarrel, text, needed), OPERATIONS(SetValue))

// Follows the reels of the base game as they stop. The server counts the special symbols for each bet.
class GNGProgression : public BetFeature {
    OBJECT(GNGProgression)

    Ref<GNGSetContextSlider> bar;
    Ref<SceneObject> target;  // of the special symbols, on it
    int fullBonusId = 24802;

    Routine BeforeStop() override {
        steps.clear();
        if (*Noted<bool>("isFreeSpin")) co_return;
        steps = {CheckSpacialSymbols(), CheckScatters()};
    }
    Routine AfterStop() override { return AwaitAll(this, steps); }
    void OnTurnEnd() override {
        for (const Routine& step : std::exchange(steps, {})) step.Stop();
        if (*Noted<int>("progressionValue") != bar->ProgressionOf(GetKeptCount()) ||
            BonusUtils::CheckBonus(fullBonusId))
            OnBetChanged();
    }

protected:
    void OnBetChanged() override { bar->Show(bar->ProgressionOf(GetKeptCount())); }

private:
    static int GetKeptCount() { return BetValue<int>("progress"); }
    // The spin that fills the bar has emptied it on the server already.
    int GetCount() const { return BonusUtils::CheckBonus(fullBonusId) ? bar->needed : GetKeptCount(); }

    // Scatters count only while each reel adds one. They fall still when a reel has ended that hope.
    Routine CheckScatters() {
        constexpr size_t SCATTER_SYMBOL_TRIGGER_COUNT = 5;
        const Ref<ReelWindow> window = &flow().reels();
        window->data().expectation.expectations.at(1) = false;
        std::vector<Ref<BaseSymbol>> scatters;
        for (const auto& reel : window->machine().reels) {
            const auto landed = co_await AwaitLanding(this, reel, SCATTER_SYMBOL_INDEX, GOLD_SCATTER_SYMBOL_INDEX);
            scatters.insert(scatters.end(), landed.begin(), landed.end());
            for (const auto& scatter : landed) scatter->Play("Win");
            if (!landed.empty() || scatters.size() >= SCATTER_SYMBOL_TRIGGER_COUNT) continue;
            for (const auto& scatter : scatters) scatter->Play("Skip");
            break;
        }
    }

    // Each special symbol that lands flies to the bar, one after the other, and moves it by its share of the spin's
    // progression.
    Routine CheckSpacialSymbols() {
        const float step = GetProgressionForSymbol();
        std::vector<Routine> flights;
        for (const auto& reel : flow().reels().machine().reels) {
            const auto landed = co_await AwaitLanding(this, reel, SPACIAL_SYMBOL_INDEX, SPACIAL_SYMBOL_INDEX);
            for (const auto& symbol : landed) {
                flights.push_back(Fly(symbol, step));
                co_await PauseUnlessPressed(this, 0.2f);
            }
        }
        co_await AwaitAll(this, flights);
    }

    float GetProgressionForSymbol() const {
        int count = 0;
        for (const SymbolList& reel : flow().reels().data().deck->deck)
            for (const auto& symbol : reel) count += symbol->symbol == SPACIAL_SYMBOL_INDEX;
        const int added = bar->ProgressionOf(GetCount()) - *Noted<int>("progressionValue");
        return count == 0 ? 0 : static_cast<float>(added) / static_cast<float>(count);
    }

    Routine Fly(Ref<BaseSymbol> symbol, float step) {
        symbol->Play("Fly");
        co_await flow().flights->Fly(symbol->sceneObject, target, {},
                                     SymbolTable::Current().GetSprite(SPACIAL_SYMBOL_INDEX, 0));
        bar->SetValue(step);
    }

    std::vector<Routine> steps;
};
DESCRIBE(GNGProgression, BetFeature, FIELDS(bar, target, fullBonusId))

// The base game goes on from what the last of them shows.
class GNGFreeSpins : public FreeSpins {
    OBJECT(GNGFreeSpins)

    Routine PlayBonus() override {
        co_await FreeSpins::PlayBonus();
        CopySymbols();
        RestoreDeck();
    }

private:
    // With the rows just outside of the reels.
    void CopySymbols() const {
        reels->machine().Visit([this](const BaseSymbol& from) {
            const Ref<BaseSymbol> to = flow().baseReels->machine().GetReel(from.column).FindSymbol(from.row);
            if (!to) return;
            to->Change(from.symbolInfo->Clone());
            to->Apply();
        });
    }
    void RestoreDeck() const {
        reels->machine().VisitVisible([](const BaseSymbol& shown) {
            DeckEdits::SetDeckSymbol(0, {shown.column, shown.row}, shown.symbolIndex(), shown.symbolInfo->mask,
                                     BitwiseOperationMethod::Set);
        });
    }
};
DESCRIBE(GNGFreeSpins, FreeSpins)

}

}
