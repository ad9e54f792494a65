/*
 * Shows the coins collected in free spins as a gauge, with the multiplier they have reached. After
 * a stop the visible coins fly to the panel, and only when all have arrived does Show take over
 * the server's count and multiplier. Show is the one place that writes the gauge, and IsFull reads
 * the slider back, so there is no separate flag for a full gauge. The panel's being active is what
 * tells the win steps that the feature is on.
 */
#include "engine/object/SceneEvent.h"
#include "engine/ui/control/Slider.h"
#include "engine/ui/graphic/Image.h"
#include "slot/engine/sound/GSManager.h"
#include "slot/machine/Answers.h"
#include "slot/machine/Awaiting.h"
#include "slot/machine/MachineFlow.h"
#include "slot/machine/show/Flights.h"

namespace ZaruDovido::Slot::SYC {  // odeon

namespace {

// The coins of free spins fly into a gauge, which tells by what the wins are multiplied. The server counts.
class SYCFreeSpinGauge : public MachineFeature {
    OBJECT(SYCFreeSpinGauge)

    int coinSymbol = 0;
    Ref<SceneObject> panel;
    Ref<Slider> gaugeSlider;
    Ref<Label> multiplierText, countText;
    Ref<Image> fill;
    Color lateColor;  // of that, once more than that many coins have come
    int lateCount = 30;
    Ref<Animator> indicatorAnimator;  // with "Arrive", "Charge", "Multiplier Win" and "Grand"
    Ref<FlightPool> flights;
    SceneEvent<int> onCollected;  // with all coins so far
    SceneEvent<> onMultiplied;    // a win
    SceneEvent<> onMoreSpins;

    // Taken before the first call of Show, which may overwrite the fill's color.
    void OnCreate() override { earlyColor = fill->color; }

    void SetPlaying(bool isOn) {
        panel->SetActive(isOn);
        // Turning it on or off empties the gauge alike, so no count is left over from earlier free
        // spins.
        Show(0, 1);
    }

    Routine AfterStop() override {
        const auto counts = SpinValue<List<int>>("coinCountPerReel");
        // Once the gauge is full, later coins neither fly nor count until SetPlaying resets it.
        if (counts.empty() || IsFull()) co_return;
        std::vector<Routine> arrivals;
        flow().reels().machine().VisitVisible([&](const BaseSymbol& symbol) {
            if (symbol.symbolIndex() == coinSymbol) arrivals.push_back(flights->Fly(symbol.sceneObject, panel, {}));
        });
        if (arrivals.empty()) co_return;
        GSManager::Play("Coin Fly");
        co_await AwaitAll(this, arrivals);
        // Read before Show overwrites it, to tell a step up of the multiplier from a mere charge.
        // A full gauge goes before both.
        const int64_t before = shown;
        const int count = SpinValue<int>("coinCount");
        Show(count, SpinValue<int64_t>("multiplier"));
        onCollected(count);
        if (IsFull()) {
            indicatorAnimator->SetTrigger("Grand");
            GSManager::Play("Multiplier Grand Complete");
            co_await PauseUnlessPressed(this, 1.5f);
        } else if (shown > before) {
            indicatorAnimator->SetTrigger("Arrive");
            GSManager::Play(fmt::format("Multiplier Up {}", LevelOf(count)));
            co_await PauseUnlessPressed(this, 1.2f);
        } else {
            indicatorAnimator->SetTrigger("Charge");
            GSManager::Play("Coin Collect");
            co_await PauseUnlessPressed(this, 0.4f);
        }
    }

    Routine BeforeWins() override {
        // Nothing to celebrate with a multiplier of 1 or without a win.
        if (!panel->IsActive() || shown < 2 || BlackboardUtils::FindValue<int64_t>("./spin/earnCredit") == 0) co_return;
        indicatorAnimator->SetTrigger("Multiplier Win");
        GSManager::Play("Multiplier Complete");
        onMultiplied();
    }
    Routine AfterWins() override {
        if (panel->IsActive() && SpinValue<int>("addedSpinCount") > 0) onMoreSpins();
        co_return;
    }

private:
    void Show(int count, int64_t multiplier) {
        shown = multiplier;
        constexpr float LEAST = 0.06f;  // so that it is seen to be a gauge
        const int full = BlackboardUtils::FindValue<int>("./game/requireCoinCountForJackpot");
        // With 50 coins needed, 25 give 0.5, while 2 would give 0.04 and are raised to 0.06. If
        // the game names no positive number, the gauge counts as full.
        gaugeSlider->SetValue(full > 0 ? std::max(LEAST, static_cast<float>(count) / static_cast<float>(full)) : 1);
        // At lateCount the late color is already on: with 30, the 29th coin is early and the 30th
        // late.
        fill->color = count < lateCount ? earlyColor : lateColor;
        multiplierText->SetText(MachineText("TIMES", {multiplier}));
        // IsFull asks the slider, so this has to come after its value is set.
        countText->SetText(IsFull() ? MachineText("JACKPOT_0") : MachineText("PROGRESS", {count, full}));
    }
    bool IsFull() const { return gaugeSlider->GetValue() >= 1; }
    // Of the multipliers, from 1 on.
    static int64_t LevelOf(int count) {
        const auto levels = BlackboardUtils::FindValue<List<int>>("./game/requireCoinCountPerIndex");
        // With levels at 0, 10 and 20, a count of 12 reaches two of them and gives 1. A count
        // below the first level gives -1.
        return std::ranges::count_if(levels, [=](int level) { return level <= count; }) - 1;
    }

    int64_t shown = 1;
    Color earlyColor;
};
DESCRIBE(SYCFreeSpinGauge, MachineFeature,
         FIELDS(coinSymbol, panel, gaugeSlider, multiplierText, countText, fill, lateColor, lateCount,
                indicatorAnimator, flights, onCollected, onMultiplied, onMoreSpins),
         OPERATIONS(SetPlaying))

}

}
