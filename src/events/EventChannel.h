#pragma once

#include <string_view>

namespace Korvane {

// A channel of events that graphs wait for and send.
struct EventChannel {
    std::string_view name;  // as MessageDispatcher and the message routers have it
    // Several slot machines share it: the id of an event is the slot index of the machine that it concerns.
    bool hasSlotIndex = false;
};

inline constexpr EventChannel CONTENT{"OnContentEvent"};
inline constexpr EventChannel CONTENT_UI_DETAIL{"OnContentUIDetailEvent"};
inline constexpr EventChannel CONTENT_UI{"OnContentUIEvent"};
inline constexpr EventChannel CREDIT{"OnCreditEvent"};
inline constexpr EventChannel GESTURE{"OnGestureEvent"};
inline constexpr EventChannel LONG_POLL{"OnLongPollEvent"};
inline constexpr EventChannel META_UI{"OnMetaUIEvent"};
inline constexpr EventChannel PASSIVE{"OnPassiveEvent"};
inline constexpr EventChannel SLOT_DETAIL{"OnSlotDetailEvent", true};
inline constexpr EventChannel SLOT{"OnSlotEvent", true};
inline constexpr EventChannel SOUND{"OnSoundEvent"};
inline constexpr EventChannel SYMBOL{"OnSymbolEvent"};
inline constexpr EventChannel SYSTEM{"OnSystemEvent"};
inline constexpr EventChannel WIN{"OnWinEvent", true};

}
