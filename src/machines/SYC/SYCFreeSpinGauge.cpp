/*
 * Plays the collecting of coins in free spins: when the reels have stopped, the visible coin
 * symbols fly to the panel, and only then do slider, texts and indicator take the totals from the
 * spin's answer. The flights themselves add nothing up. SetPlaying resets the gauge to 0 coins and
 * times 1, and that multiplier is what the next collection is compared with.
 */
#include "engine/object/SceneEvent.h"
#include "engine/ui/control/Slider.h"
#include "slot/engine/sound/GSManager.h"
#include "slot/machine/Answers.h"
#include "slot/machine/Awaiting.h"
#include "slot/machine/MachineFlow.h"

namespace ZaruDovido::Slot::SYC {  // odeon

namespace {

// The coins of free spins fly into a gauge, which tells by what the wins are multiplied. The server counts.
class SYCFreeSpinGauge : public MachineFeature {
    OBJECT(SYCFreeSpinGauge)

    int coinSymbol = 0;
    Ref<SceneObject> panel;
    Ref<Slider> gaugeSlider;
    Ref<Label> multiplierText, countText;
    Ref<Animator> indicatorAnimator;  // with "Arrive" and "Charge"
    Ref<FlightPool> flights;
    SceneEvent<int> onCollected;  // with all coins so far

    void SetPlaying(bool isOn) {
        panel->SetActive(isOn);
        Show(0, 1);
    }

    Routine AfterStop() override {
        const auto counts = SpinValue<List<int>>("coinCountPerReel");
        if (counts.empty()) co_return;
        std::vector<Routine> arrivals;
        flow().reels().machine().VisitVisible([&](const BaseSymbol& symbol) {
            if (symbol.symbolIndex() == coinSymbol) arrivals.push_back(flights->Fly(symbol.sceneObject, panel, {}));
        });
        // Without a coin in view the gauge keeps its old totals and onCollected isn't raised.
        if (arrivals.empty()) co_return;
        GSManager::Play("Coin Fly");
        co_await AwaitAll(this, arrivals);
        GSManager::Play("Coin Collect");
        // Kept because Show overwrites it. From 2 to 3 the indicator gets "Arrive", from 3 to 3
        // "Charge".
        const int64_t before = shown;
        Show(SpinValue<int>("coinCount"), SpinValue<int64_t>("multiplier"));
        indicatorAnimator->SetTrigger(shown > before ? "Arrive" : "Charge");
        if (shown > before) GSManager::Play("Multiplier Up");
        onCollected(SpinValue<int>("coinCount"));
        co_await PauseUnlessPressed(this, 0.4f);
    }

private:
    void Show(int count, int64_t multiplier) {
        shown = multiplier;
        const int full = BlackboardUtils::FindValue<int>("./game/requireCoinCountForJackpot");
        // The casts keep the fraction: 3 of 10 gives 0.3, where whole numbers would give 0. A
        // requirement that isn't positive shows a full gauge instead of dividing by it.
        gaugeSlider->SetValue(full > 0 ? static_cast<float>(count) / static_cast<float>(full) : 1);
        multiplierText->SetText(MachineText("TIMES", {multiplier}));
        countText->SetText(MachineText("PROGRESS", {count, full}));
    }

    int64_t shown = 1;
};
DESCRIBE(SYCFreeSpinGauge, MachineFeature,
         FIELDS(coinSymbol, panel, gaugeSlider, multiplierText, countText, indicatorAnimator, flights, onCollected),
         OPERATIONS(SetPlaying))

}

}
