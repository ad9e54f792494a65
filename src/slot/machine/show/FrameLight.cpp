#include "core/events/ChannelBehaviour.h"
#include "engine/motion/animator/Animator.h"

namespace ZaruDovido::Slot {

namespace {

// Lets a frame answer what happens under it. Its animator has "Land" for special symbols, "Win", and the flag "Awaits".
class FrameLight : public SlotChannelBehaviour {
    OBJECT(FrameLight)

    Ref<Animator> animator;

    FrameLight()
        : SlotChannelBehaviour("OnSlotDetailEvent",
                               {{"PrepareStoppedSpecialSymbol", [this](auto&) { animator->SetTrigger("Land"); }},
                                {"BeginExpectation", [this](auto&) { animator->SetBool("Awaits", true); }},
                                {"EndExpectation", [this](auto&) { animator->SetBool("Awaits", false); }}}) {
        const auto win = [this](auto&) { animator->SetTrigger("Win"); };
        ListenToSlot("OnWinEvent", {{"TotalWin", win}, {"TriggerWin", win}});
    }
};
DESCRIBE(FrameLight, SlotChannelBehaviour, FIELDS(animator))

}

}
