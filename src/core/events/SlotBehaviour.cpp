/*
 * Ties three events of the slot channel, for the start, the stop request and the standstill, to
 * scene events without parameters. The base class receives the channel's name and the table.
 */
#include "core/events/ChannelBehaviour.h"

namespace RedoDoror {

// Calls what content has bound to the reels.
class SlotBehaviour : public ChannelBehaviour {
    OBJECT(SlotBehaviour)

    SceneEvent<> onSpinSlotMachine, onStopSlotMachine, onStoppedSlotMachine;

    SlotBehaviour()
        : ChannelBehaviour("OnSlotEvent", {{"SpinSlotMachine", Raise(onSpinSlotMachine)},
                                           {"StopSlotMachine", Raise(onStopSlotMachine)},
                                           {"StoppedSlotMachine", Raise(onStoppedSlotMachine)}}) {}
};

DESCRIBE(SlotBehaviour, ChannelBehaviour, FIELDS(onSpinSlotMachine, onStopSlotMachine, onStoppedSlotMachine))

}
