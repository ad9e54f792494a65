#pragma once

#include "core/Namespaces.h"
#include "engine/object/Ref.h"
#include "events/EventChannel.h"

namespace Korvane {

// A task that exists for every channel, and on each for every kind of value: a class template over the channel, which
// says how content names it. The event's word goes into the name: SlotEvent.
#define CHANNEL_CLASS(Self_, Base_, ...)                                                                    \
public:                                                                                                     \
    using Self = Self_;                                                                                     \
    static const ::Engine::Class& StaticClass() {                                                           \
        static const ::Engine::Class description = ::Engine::Detail::Described<Self, Base_>({__VA_ARGS__}); \
        return description;                                                                                 \
    }                                                                                                       \
    const ::Engine::Class& GetClass() const override { return itsClass ? *itsClass : StaticClass(); }       \
                                                                                                            \
private:                                                                                                    \
    const ::Engine::Class* const itsClass = ::Engine::Class::InMaking();                                    \
                                                                                                            \
public:

// Its fields, with the slot index on the channels that have one.
#define CHANNEL_FIELDS(...) CHANNEL.hasSlotIndex ? FIELDS(__VA_ARGS__, slotIndex) : FIELDS(__VA_ARGS__)

template <template <const EventChannel&> class ChannelTask, const EventChannel&... CHANNELS>
struct OnChannels {
    Class::Registration classes[sizeof...(CHANNELS)] = {Class::Registration(&ChannelTask<CHANNELS>::StaticClass)...};
};

template <template <const EventChannel&> class ChannelTask>
using OnEveryChannel = OnChannels<ChannelTask, CONTENT, CONTENT_UI_DETAIL, CONTENT_UI, CREDIT, GESTURE, LONG_POLL,
                                  META_UI, PASSIVE, SLOT_DETAIL, SLOT, SOUND, SYMBOL, SYSTEM, WIN>;

}

template <template <const Korvane::EventChannel&> class ChannelTask, const Korvane::EventChannel& CHANNEL>
struct Engine::Detail::ClassName<ChannelTask<CHANNEL>> {
    static std::string Of() { return ChannelTask<CHANNEL>::Named(CHANNEL.name.substr(2)); }
};
