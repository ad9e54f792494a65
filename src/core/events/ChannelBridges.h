#pragma once

#include "core/Namespaces.h"
#include "engine/object/Component.h"
#include "graph/runtime/EventData.h"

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

    const std::string_view channel;

protected:
    explicit ChannelBridge(std::string_view channel) : channel(channel) {}

private:
    Ref<MessageRouter> router;
};

class SlotDetailEventDispatcher : public ChannelBridge {
    OBJECT(SlotDetailEventDispatcher)
    static constexpr std::string_view ON_SLOT_DETAIL_EVENT = "OnSlotDetailEvent";
    SlotDetailEventDispatcher() : ChannelBridge(ON_SLOT_DETAIL_EVENT) {}
};

class SlotEventDispatcher : public ChannelBridge {
    OBJECT(SlotEventDispatcher)
    static constexpr std::string_view ON_SLOT_EVENT = "OnSlotEvent";
    SlotEventDispatcher() : ChannelBridge(ON_SLOT_EVENT) {}
};

class SoundEventDispatcher : public ChannelBridge {
    OBJECT(SoundEventDispatcher)
    static constexpr std::string_view ON_SOUND_EVENT = "OnSoundEvent";
    SoundEventDispatcher() : ChannelBridge(ON_SOUND_EVENT) {}
};

class SpinButtonEventDispatcher : public ChannelBridge {
    OBJECT(SpinButtonEventDispatcher)
    static constexpr std::string_view ON_SPINBUTTON_EVENT = "OnSpinButtonEvent";
    SpinButtonEventDispatcher() : ChannelBridge(ON_SPINBUTTON_EVENT) {}
};

class WinEventDispatcher : public ChannelBridge {
    OBJECT(WinEventDispatcher)
    static constexpr std::string_view ON_WIN_EVENT = "OnWinEvent";
    WinEventDispatcher() : ChannelBridge(ON_WIN_EVENT) {}
};

}
