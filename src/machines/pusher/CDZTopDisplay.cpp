/*
 * Lights a place per reel by slot events, and sends a prize from all places to the table. A spin
 * puts the lights out, and each special symbol that is prepared lights the place of its column.
 */
#include "machines/pusher/CDZTopDisplay.h"

#include "slot/engine/sound/GSManager.h"
#include "slot/engine/symbols/BaseSymbol.h"
#include "slot/machine/Awaiting.h"

namespace ZaruDovido::Slot::CDZ {  // pusher

CDZTopDisplay::CDZTopDisplay()
    : SlotChannelBehaviour("OnSlotEvent", {{"SpinSlotMachine", [this](const EventData&) {
                                                for (const auto& place : places) place->SetBool("IsLit", false);
                                            }}}) {
    ListenToSlot("OnSlotDetailEvent",
                 {{"PrepareStoppedSpecialSymbol", [this](const EventData& event) {
                       // The column is the index, so there must be a place for every reel that can
                       // send this.
                       places.at(event.value.To<Ref<BaseSymbol>>()->column)->SetBool("IsLit", true);
                   }}});
}

Routine CDZTopDisplay::Collect(Ref<Picture> prize, Ref<SceneObject> table) {
    const Patience patience;
    std::vector<Routine> ways;
    for (const auto& place : places) {
        place->SetTrigger("Win");
        GSManager::Play("Item Collect");
        ways.push_back(flights->Fly(place->sceneObject, table, {}, prize, patience));
        co_await patience.Pause(this, 0.4f);
    }
    // Awaiting each flight inside the loop would hold the next place back until the prize had
    // landed.
    co_await AwaitAll(this, ways);
    co_await patience.Pause(this, 0.3f);
}

DESCRIBE(CDZTopDisplay, SlotChannelBehaviour, FIELDS(places, flights))

}
