#pragma once

#include "core/Namespaces.h"
#include "engine/object/Component.h"
#include "graph/EventData.h"

namespace Engine {
class MessageRouter;
}

namespace RedoDoror {

// Hands each event of one channel to the graphs of its scene object, as a message with the name of the channel. Nothing
// while the scene object has no message router.
class ChannelBridge : public Component {
    OBJECT(ChannelBridge)

    void OnEnable() override;
    void OnDisable() override;
    virtual void Dispatch(const EventData& eventData);

    // Hands an event to the bridge of its channel on that scene object alone. False, with an error, where it has none.
    static bool DispatchOn(SceneObject& object, std::string_view channel, const EventData& event);

    const std::string_view channel;

protected:
    explicit ChannelBridge(std::string_view channel) : channel(channel) {}

private:
    Ref<MessageRouter> router;
};

#define CHANNEL_BRIDGE(Self_, CONSTANT_, channel_)              \
    class Self_ : public ChannelBridge {                        \
        OBJECT(Self_)                                           \
        static constexpr std::string_view CONSTANT_ = channel_; \
        Self_() : ChannelBridge(CONSTANT_) {}                   \
    };

CHANNEL_BRIDGE(SlotDetailEventDispatcher, ON_SLOT_DETAIL_EVENT, "OnSlotDetailEvent")
CHANNEL_BRIDGE(SlotEventDispatcher, ON_SLOT_EVENT, "OnSlotEvent")
CHANNEL_BRIDGE(SoundEventDispatcher, ON_SOUND_EVENT, "OnSoundEvent")
CHANNEL_BRIDGE(SpinButtonEventDispatcher, ON_SPINBUTTON_EVENT, "OnSpinButtonEvent")
CHANNEL_BRIDGE(WinEventDispatcher, ON_WIN_EVENT, "OnWinEvent")

}
