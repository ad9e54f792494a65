/*
 * Relays events from the app's MessageDispatcher to the MessageRouter of one scene object, under
 * the same channel names. A handler is given the event without its channel, so each channel has a
 * Dispatch of its own, made from its index.
 */
#include "core/events/MessageDispatcher.h"
#include "graph/MessageRouter.h"

namespace RedoDoror::Zerad {

// Hands the channels of the app on to the graphs of its scene object, while it is enabled.
class InGameMessageDispatcher : public Component {
    OBJECT(InGameMessageDispatcher)

    void OnEnable() override { Connect(MessageDispatcher::Register); }
    void OnDisable() override { Connect(MessageDispatcher::UnRegister); }

private:
    static constexpr std::array CHANNELS{"OnMetaUIEvent", "OnCreditEvent", "OnContentEvent", "OnContentUIEvent",
                                         "OnSpinButtonEvent"};

    template <size_t INDEX>
    void Dispatch(const EventData& event) {
        MessageRouter::On(*sceneObject).Dispatch(CHANNELS[INDEX], event);
    }
    template <size_t INDEX = 0>
    void Connect(auto change) {
        // Enabling and disabling take the same walk, so whatever was registered is also taken
        // back. A new channel only needs an entry in CHANNELS.
        change(CHANNELS[INDEX], Bind(this, &InGameMessageDispatcher::Dispatch<INDEX>));
        if constexpr (INDEX + 1 < CHANNELS.size()) Connect<INDEX + 1>(change);
    }
};
DESCRIBE(InGameMessageDispatcher, Component)

}
