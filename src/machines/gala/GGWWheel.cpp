/*
 * Plays the wheel bonus of the gala machine along a list of stops that is already decided. A stop
 * with an amount pays at once, while one without climbs a step on the jackpot panel, and the
 * jackpot is paid once after the last spin. The segments must be set up before the first spin,
 * because their number gives the angle of a stop. The count of climbs picks the panel's entry and
 * also raises the number of spins shown.
 */
#include "slot/engine/sound/GSManager.h"
#include "slot/machine/Answers.h"
#include "slot/machine/Awaiting.h"
#include "slot/machine/MachineEvents.h"
#include "slot/machine/bonus/BonusController.h"
#include "slot/machine/bonus/JackpotBonus.h"
#include "slot/machine/show/MachinePopups.h"
#include "slot/machine/show/Meter.h"
#include "slot/machine/show/PrizeWheel.h"
#include "ui/wheels/BigWheel.h"

namespace ZaruDovido::Slot::GGW {  // gala

using namespace BlackboardUtils;

namespace {

// Lights the jackpot that the wheel has climbed to.
class GGWJackpotPanelSelection : public Component {
    OBJECT(GGWJackpotPanelSelection)

    std::vector<Ref<Animator>> jackpotAnimatorList;
    std::vector<std::string> selectingSounds;

    void SelectJackpot(int index) {
        // The former jackpot goes dark first, so one at most is lit. The index must be within both
        // lists, or at() throws.
        ResetJackpot();
        currentJackpot = jackpotAnimatorList.at(index);
        currentJackpot->SetTrigger("Win");
        GSManager::Play(selectingSounds.at(index));
    }
    void ResetJackpot() {
        // The exchange empties the field, so a second call triggers nothing.
        if (currentJackpot) std::exchange(currentJackpot, nullptr)->SetTrigger("Reset");
    }

private:
    Ref<Animator> currentJackpot;
};
DESCRIBE(GGWJackpotPanelSelection, Component, FIELDS(jackpotAnimatorList, selectingSounds))

// Spins the wheel to each of the server's stops. A credit pays; a jackpot segment climbs to the next jackpot and adds a
// spin.
class GGWWheelBonusController : public BonusController {
    OBJECT(GGWWheelBonusController)

    Ref<SceneObject> stage;
    Ref<PrizeWheel> faces;
    Ref<BigWheel> wheel;
    Ref<Meter> infoPanel;
    Ref<GGWJackpotPanelSelection> jackpotPanel;
    Ref<JackpotBonus> jackpots;
    int rotationCount = 3;
    float initialTorque = 0;
    int startCounterSize = 40, stepSize = 5, dotHeight = 15;

    Routine PlayBonus() override {
        co_await flow().Announce(SymbolAttribute::Scatter2, BASE_SPIN_COUNT, MachineText("WHEEL_SPINS"),
                                 MachineText("WHEEL_DETAIL"));
        MachineEvents::SendContentUIEvent("PlayBonusBGM");
        stage->SetActive(true);
        SetUpSegments();
        // Has to come before ShowSpinCount, which adds the climbs to the spins shown; those of an
        // earlier bonus would count otherwise.
        jackpotCount = 0;
        ShowSpinCount(1);
        co_await PauseUnlessPressed(this, 1);
        int spinCount = 0;
        for (const Ref<Blackboard>& spin : BonusValue<BlackboardList>("spinList")) {
            ShowSpinCount(++spinCount);
            const int stopIndex = spin->GetValue<int>("stopIndex"), amount = spin->GetValue<int>("amount");
            // The animator sits on the label of the segment, not on the segment itself.
            const Ref<Animator> segment = Ref(faces->SegmentAt(stopIndex).GetBelow<Label>())->Get<Animator>();
            co_await SpinTo(stopIndex);
            faces->Light(stopIndex);
            segment->SetTrigger("Win");
            // The multiplication is done in 64 bits because the bet is an int64_t, though the
            // amount is an int.
            if (amount != 0) co_await Pay(segment->sceneObject, amount * FindValue<int64_t>("./betCredit"));
            else co_await ClimbJackpots(spinCount);
            segment->SetTrigger("Reset");
        }
        // However many climbs there were, one payment follows; without any there is none.
        if (jackpotCount > 0) co_await jackpots->Pay(jackpots->TakeNext());
        co_await flow().popups->ShowTotal();
        MachineEvents::SendContentUIEvent("StopBonusBGM");
        Reset();
    }

protected:
    void Reset() override {
        wheel->SkipSimulation();
        stage->SetActive(false);
        jackpotPanel->ResetJackpot();
    }

private:
    static constexpr int JACKPOT_SEGMENT_FREQUENCY = 6, BASE_SPIN_COUNT = 4, MOST_ADDED_SPINS = 3;

    void SetUpSegments() {
        std::vector<std::string> texts;
        for (const int amount : FindValue<List<int>>("./game/wheelSegmentsAmount")) {
            // An amount of 0 shows the replacement instead. On a jackpot segment this credit is
            // worked out too, but its text is not used.
            const int64_t credit =
                (amount != 0 ? amount : BonusValue<int>("replaceSegment")) * FindValue<int64_t>("./betCredit");
            // The texts gathered so far give the position: with 5 of them the sixth is next, so
            // indices 5, 11, 17 are jackpots.
            const bool isJackpot = (texts.size() + 1) % JACKPOT_SEGMENT_FREQUENCY == 0;
            texts.push_back(isJackpot ? MachineText("JACKPOT_SEGMENT")
                                      : ToVerticalCounter(MachineText("CASH_VALUE", {credit})));
        }
        segmentCount = static_cast<int>(texts.size());
        faces->SetPrizes(texts);
    }

    // A letter a line, each smaller than the one above.
    std::string ToVerticalCounter(const std::string& text) const {
        const auto isDivider = [](char letter) { return letter == ',' || letter == '.'; };
        std::string lines;
        int size = startCounterSize;
        for (size_t i = 0; i < text.size(); ++i) {
            // With 40, 5 and 15, "1,250" has the sizes 40, 35, 35, 30, 25: the comma doesn't
            // shrink what follows, and the line before it is just 15 high. For the last letter
            // text[i + 1] is the closing null, which std::string allows to be read. Eight letters
            // fit before the size comes to 0.
            lines += fmt::format("<line-height={}><size={}>{}</size>\n", isDivider(text[i + 1]) ? dotHeight : size,
                                 size, text[i]);
            if (!isDivider(text[i])) size -= stepSize;
        }
        return lines;
    }

    void ShowSpinCount(int spinCount) const {
        // 4 spins at first and 7 at most: two climbs show 6, and a fourth climb adds nothing more.
        infoPanel->Update(
            MachineText("FREE_SPIN_COUNT", {spinCount, BASE_SPIN_COUNT + std::min(jackpotCount, MOST_ADDED_SPINS)}));
    }

    Routine SpinTo(int stopIndex) {
        // The watch is set up before the wheel starts, so that a press from the first moment on is
        // heard.
        EventWatch press(MachineEvents::SPIN_BUTTON, MachineEvents::SPIN_BUTTON);
        faces->Dim();
        // With 24 segments, stop 5 lies at 15 * 5 = 75 degrees. The division is in float, so
        // numbers that don't divide 360 keep their fraction.
        wheel->Simulation(initialTorque, 360.0f / segmentCount * stopIndex, rotationCount);
        while (wheel->IsSpinning() && !press.heard) co_await NextFrame();
        // Reached by a press as well as by a wheel that has stopped; after a press it ends the
        // spin early.
        wheel->SkipSimulation();
    }

    Routine Pay(Ref<SceneObject> segment, int64_t credit) {
        GSManager::Play("Win_Small");
        MachineEvents::SendWinEvent("WheelPay", credit);
        co_await flow().Collect(segment, credit);
        co_await PauseUnlessPressed(this, 1.9f);
    }

    Routine ClimbJackpots(int spinCount) {
        GSManager::Play("Wheel Jackpot Land");
        // The old count is the index, so the first climb lights entry 0, while the raised count is
        // what ShowSpinCount reads after the pause.
        jackpotPanel->SelectJackpot(jackpotCount++);
        co_await PauseUnlessPressed(this, 2);
        ShowSpinCount(spinCount);
        co_await PauseUnlessPressed(this, 1);
    }

    int segmentCount = 0, jackpotCount = 0;
};
DESCRIBE(GGWWheelBonusController, BonusController,
         FIELDS(stage, faces, wheel, infoPanel, jackpotPanel, jackpots, rotationCount, initialTorque, startCounterSize,
                stepSize, dotHeight))

}

}
