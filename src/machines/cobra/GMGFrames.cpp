/*
 * Keeps the frames on the reels and the meter beside them in step with the server's answers.
 * Before a spin, frames that have run out begin to fade; after the stop new ones are added, and an
 * event tells the meter the count. Free spins fade the frames at their start and end, and have
 * those of the bet redrawn when the turn is over.
 */
#include "machines/cobra/GMGCommonUtils.h"
#include "slot/engine/reels/machine/BaseSlotMachineOverlay.h"
#include "slot/engine/sound/GSManager.h"
#include "slot/machine/Answers.h"
#include "slot/machine/FreeSpins.h"
#include "slot/machine/MachineEvents.h"
#include "slot/machine/MachineFlow.h"
#include "slot/machine/show/Meter.h"

namespace ZaruDovido::Slot::GMG {  // cobra

using namespace BlackboardUtils;
using namespace GMGCommonUtils;
using namespace MachineEvents;

namespace {

// Not 0, which is a real count: the frames are then still shown until the next spin.
constexpr int NO_FRAMES = -1;  // in place of the spins that they stay

// Shows on the meter beside it for how many spins the frames stay.
class GMGFrameSpinCount : public ChannelBehaviour {
    OBJECT(GMGFrameSpinCount)

    GMGFrameSpinCount() {
        const auto show = [this](const EventData& event) {
            // Keeps the text that OnFreeSpinsChanged has set.
            if (*Noted<bool>("isFreeSpin")) return;
            const int left = event.value.To<int>();
            Ref(Get<Meter>())
                ->Update(left == NO_FRAMES ? MachineText("NO_FRAMES") : MachineText("FRAMES_LEFT", {left}));
        };
        Listen(SendContentUIEvent.name, {{"ForceUpdateSpinCount", show}, {"Update Frame Spin Count", show}});
    }

    void OnFreeSpinsChanged(bool areUnderWay) {
        if (areUnderWay) Ref(Get<Meter>())->Update(MachineText("FRAMES_STAY"));
    }
};
DESCRIBE(GMGFrameSpinCount, ChannelBehaviour, OPERATIONS(OnFreeSpinsChanged))

// The frames on the reels. Each bet has its own, which stay for some spins, and go when the next one begins.
class GMGFrames : public BetFeature {
    OBJECT(GMGFrames)

    Routine OnEnter() override {
        hasReels = true;
        Redraw();
        co_return;
    }
    Routine BeforeSpin() override {
        AddFrames(flow().reels(), GetInsGameSpacialFrameData());
        // An empty optional differs from every bet, so this also leaves when nothing has run out.
        if (endedAtBet != FindValue<int64_t>("./betCredit")) co_return;
        endedAtBet.reset();
        // Isn't awaited, so the reels can spin meanwhile. After a change of bet the overlay may be
        // empty, with nothing to fade.
        if (CountFrames() > 0) fading = FadeOut(&flow().reels());
    }
    Routine AfterStop() override {
        // The fade ends by clearing the overlay, which would take the new frames with it.
        if (fading.IsRunning()) co_await fading;
        const SpacialFrameInfo frames =
            *Noted<bool>("isFreeSpin") ? GetFreeGameSpacialFrameData() : GetCurrentSpacialFrameData();
        const int before = CountFrames();
        AddFrames(flow().reels(), frames);
        // Framed cells are skipped, so a higher count means that new ones came.
        if (CountFrames() > before) GSManager::Play("Chime");
        if (frames.spinCountForEnd == 0) endedAtBet = FindValue<int64_t>("./betCredit");
        else endedAtBet.reset();
        // The overlay decides, since in free spins the count is above 0 even without frames.
        SendContentUIEvent("Update Frame Spin Count", CountFrames() > 0 ? frames.spinCountForEnd : NO_FRAMES);
    }

    // Those of the bet that is set, and no others.
    void Redraw() const {
        const SpacialFrameInfo frames = GetCurrentSpacialFrameData();
        // Needed first, as AddFrames adds and doesn't remove.
        ClearSlotOverlay(*flow().baseReels);
        AddFrames(*flow().baseReels, frames);
        SendContentUIEvent("ForceUpdateSpinCount", frames.positionList.empty() ? NO_FRAMES : frames.spinCountForEnd);
    }
    // They fade, and are still there, until they are drawn anew.
    void ShutOverlaySymbols() {
        // Keeps the next spin from fading them once more.
        endedAtBet.reset();
        PlayOverlaySymbolAnimation(flow().reels(), "FSTransition");
    }

protected:
    void OnBetChanged() override {
        // The bet can change before OnEnter, when there is nothing to draw on yet.
        if (hasReels) Redraw();
    }

private:
    int CountFrames() const { return flow().reels().machine().overlay->symbolCount(); }

    // Holds on to the window it began with, even if the flow moves to other reels during the wait.
    Routine FadeOut(Ref<ReelWindow> window) {
        PlayOverlaySymbolAnimation(*window, "Disable Overlay");
        co_await Seconds(0.25f);
        ClearSlotOverlay(*window);
    }

    bool hasReels = false;
    // The bet whose frames ran out at the last stop, if they did.
    std::optional<int64_t> endedAtBet;
    SoleRoutine fading;
};
DESCRIBE(GMGFrames, BetFeature)

// They have reels and frames of their own.
class GMGFreeSpins : public FreeSpins {
    OBJECT(GMGFreeSpins)

    Ref<GMGFrames> frames;

    void OnTurnEnd() override {
        FreeSpins::OnTurnEnd();
        // Lets this run once after free spins, and not after other turns.
        if (!std::exchange(hasShutFrames, false)) return;
        ClearSlotOverlay(*reels);
        frames->Redraw();
    }

protected:
    Routine Introduce(int count, int64_t multiplier) override {
        hasShutFrames = true;
        frames->ShutOverlaySymbols();
        return FreeSpins::Introduce(count, multiplier);
    }
    Routine Conclude() override {
        frames->ShutOverlaySymbols();
        return FreeSpins::Conclude();
    }

private:
    bool hasShutFrames = false;
};
DESCRIBE(GMGFreeSpins, FreeSpins, FIELDS(frames))

}

}
