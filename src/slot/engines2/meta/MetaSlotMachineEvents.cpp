/*
 * Translates between the events of small machines and those of the classic engine. Spin, respin
 * and stop orders come in under their own names and go to the base class under the classic ones,
 * while stops and wins use their own names throughout. Other components here pass a reel's
 * preparation to stop on to its symbols, and send what the spin button does.
 */
#include "core/events/ChannelBridges.h"
#include "slot/engine/records/SlotData.h"
#include "slot/engine/reels/machine/SlotMachineMovement.h"
#include "slot/engine/tasks/events/SlotMachineEventForwarder.h"
#include "slot/engine/tasks/events/StopEvents.h"
#include "slot/engines2/meta/MetaSlotMachine.h"

// The small machines share the channels and the slot indices with the open game, so their events have other names.
namespace RedoDoror {

class MetaSlotMachineMovement : public SlotMachineMovement {
    OBJECT(MetaSlotMachineMovement)

protected:
    // An event with a classic name matches no entry and is dropped, so a spin of the open game
    // doesn't turn a small machine with the same index.
    void OnSlotEvent(const EventData& eventData) override {
        for (const auto& [own, classic] : {std::pair{"SpinMetaSlotMachine", ON_SPIN_SLOT_EVENT},
                                           {"ReSpinMetaSlotMachine", ON_RESPIN_SLOT_EVENT},
                                           {"StopMetaSlotMachine", ON_STOP_SLOT_EVENT}})
            if (eventData.name == own) SlotMachineMovement::OnSlotEvent({std::string(classic), eventData.id});
    }
};
DESCRIBE(MetaSlotMachineMovement, SlotMachineMovement)

class MetaSlotMachineEventForwarder : public SlotMachineEventForwarder {
    OBJECT(MetaSlotMachineEventForwarder)

    void OnStoppedSlotMachine() override {
        // Replaces the base class's handling without calling it, so this name is the one sent from
        // here.
        MessageDispatcher::Dispatch(StopEvents::ON_SLOT_EVENT, {"StoppedMetaSlotMachine", machine().slotIndex});
    }

protected:
    void OnWinEvent(const EventData& eventData) override {
        // The value has to hold a list of SymbolWin, since it is converted without a test.
        if (eventData.name == "TotalMetaSlotMachineWin") OnTotalWin(eventData.value.To<List<SymbolWin>>());
    }
};
DESCRIBE(MetaSlotMachineEventForwarder, SlotMachineEventForwarder)

// Content binds its operations to the movement of a reel.
class MetaSlotMachineReelEventForwarder : public Component {
    OBJECT(MetaSlotMachineReelEventForwarder)

    void OnPrepareStoppedReel(Ref<BaseReel> reel) {
        reel->Visit([](BaseSymbol& symbol) { symbol.Play("PrepareStop"); });
    }
    void OnPrepareStoppedSpecialReel(Ref<BaseReel> reel) {
        const auto& spots = reel->slotMachine->GetSlotData()->expectation.expectationSpots;
        // The list of spots may be shorter than the row of reels: with 3 entries, the reel with
        // index 4 plays nothing. An empty entry also means no effect.
        if (reel->reelIndex < std::ssize(spots) && !spots[reel->reelIndex].empty())
            reel->Play(StopEvents::STOP_EFFECT_ANIMATION_NAME);
    }
    void OnPrepareStoped(Ref<BaseReel> reel) {
        // The result of the cast is used at once, so each symbol on such a reel has to be a
        // MetaSlotMachineSymbol.
        reel->Visit([](BaseSymbol& symbol) { Ref(symbol.Cast<MetaSlotMachineSymbol>())->Stop(); });
    }
};
DESCRIBE(MetaSlotMachineReelEventForwarder, Component,
         OPERATIONS(OnPrepareStoppedReel, OnPrepareStoppedSpecialReel, OnPrepareStoped))

CHANNEL_BRIDGE(MetaSlotMachineSpinButtonEventDispatcher, CHANNEL, "OnMetaSlotSpinButtonEvent")
DESCRIBE(MetaSlotMachineSpinButtonEventDispatcher, ChannelBridge)

// For the spin button of a small machine: tells everyone, or the graphs of its own scene object.
class MetaSlotMachineSendEvent : public Component {
    OBJECT(MetaSlotMachineSendEvent)

    bool sendGlobal = false;
    // Goes out as the id of the event on both routes.
    int eventId = 0;

    void DispatchMetaSlotMachineSpinButtonEvent(std::string eventName) {
        // Both routes use the channel of the bridge above, so its name is written in one place.
        constexpr std::string_view CHANNEL = MetaSlotMachineSpinButtonEventDispatcher::CHANNEL;
        if (sendGlobal) MessageDispatcher::Dispatch(CHANNEL, {eventName, eventId});
        else ChannelBridge::DispatchOn(*sceneObject, CHANNEL, {eventName, eventId});
    }
};
DESCRIBE(MetaSlotMachineSendEvent, Component, FIELDS(sendGlobal, eventId),
         OPERATIONS(DispatchMetaSlotMachineSpinButtonEvent))

}
