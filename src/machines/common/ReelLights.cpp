/*
 * Turns slot events into animator triggers on a list of lights, indexed by reel. A spin or a win
 * reaches all lights at once, while the detail events name one reel, by its number or by a symbol
 * that lies on it. Nothing is remembered between events.
 */
#include "core/events/ChannelBehaviour.h"
#include "core/events/MessageDispatcher.h"
#include "engine/motion/animator/Animator.h"
#include "slot/engine/records/SymbolWin.h"
#include "slot/engine/symbols/BaseSymbol.h"

namespace ZaruDovido::Slot {

namespace {

// A light around each reel. Its animator has "Spin", "Stop", "Land" for special symbols, "Win", and
// the ways in which a reel moves on.
class ReelLights : public SlotChannelBehaviour {
    OBJECT(ReelLights)

    std::vector<Ref<Animator>> lights;

    ReelLights()
        : SlotChannelBehaviour("OnSlotEvent", {{"SpinSlotMachine", [this](const EventData&) { PlayAll("Spin"); }}}) {
        ListenToSlot("OnSlotDetailEvent",
                     {{"PrepareStoppedReel", Play("Stop")},
                      {"PrepareStoppedSpecialSymbol",
                       [this](const EventData& event) {
                           // This event carries the symbol itself, so its column picks the light;
                           // at() throws where a reel has none.
                           lights.at(event.value.To<Ref<BaseSymbol>>()->column)->SetTrigger("Land");
                       }},
                      {"ReadyNudgeDown", Play("Down")},
                      {"ReadyNudgeUp", Play("Up")},
                      {"EndNudge", Play("Stop")}});
        ListenToSlot("OnWinEvent", {{"TotalWin", [this](const EventData& event) {
                                         // An empty list of wins triggers nothing.
                                         if (!event.value.To<List<SymbolWin>>().empty()) PlayAll("Win");
                                     }}});
    }

private:
    // The handler keeps the bare pointer, so the name must outlive it, as string literals do.
    MessageDispatcher::EventDelegate Play(const char* name) {
        return [this, name](const EventData& event) { lights.at(event.value.To<int>())->SetTrigger(name); };
    }
    void PlayAll(const char* name) const {
        for (const auto& light : lights) light->SetTrigger(name);
    }
};
DESCRIBE(ReelLights, SlotChannelBehaviour, FIELDS(lights))

}

}
