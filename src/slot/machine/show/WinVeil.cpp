#include "core/events/ChannelBehaviour.h"
#include "engine/motion/animator/Animator.h"
#include "engine/object/World.h"
#include "engine/ui/layout/Rectangle.h"
#include "slot/machine/ReelWindow.h"

namespace ZaruDovido::Slot {

namespace {

// Dims the symbols of the slot machine beside it while others win, there or in another window, and the reels that have
// stopped while the next one is awaited. Its animator has "Show" for a win, "Trigger" for the symbols that have won a
// bonus, and "Await".
class WinVeil : public SlotChannelBehaviour {
    OBJECT(WinVeil)

    Ref<SceneObject> veil;

    WinVeil() {
        const auto show = [this](const EventData&) { Cover("Show", 1, WasLiftedNow() ? 1 : -1); };
        const auto lift = [this](const EventData&) { Lift(); };
        ListenToSlot("OnWinEvent", {{"TotalWin", show},
                                    {"SingleWin", show},
                                    {"OtherWin", show},
                                    {"TriggerWin", [this](const EventData&) { Cover("Trigger", 1, 0); }},
                                    {"SkipWin", lift}});
        ListenToSlot("OnSlotDetailEvent",
                     {{"BeginExpectation", [this](const EventData& event) { CoverBefore(event.value.To<int>()); }},
                      {"EndExpectation", lift}});
        ListenToSlot("OnSlotEvent", {{"SpinSlotMachine", lift}});
    }

private:
    // From a point of that state, or going on.
    void Cover(const char* state, float width, double from) const {
        veil->SetActive(true);
        veil->Get<Rectangle>()->SetAnchors({}, {width, 1});
        veil->Get<Animator>()->PlayFrom(state, from);
    }
    void CoverBefore(int reelIndex) const {
        const ReelWindow* const window = Get<ReelWindow>();
        if (window && !window->isBoard)
            Cover("Await", static_cast<float>(reelIndex) / static_cast<float>(window->data().column), 0);
    }
    void Lift() {
        if (veil->IsActive()) liftedIn = World::Current().clock.frame;
        veil->SetActive(false);
    }
    // One win follows the other: it stays dark.
    bool WasLiftedNow() const { return liftedIn == World::Current().clock.frame; }

    int64_t liftedIn = -1;
};
DESCRIBE(WinVeil, SlotChannelBehaviour, FIELDS(veil))

}

}
