#pragma once

#include "core/Namespaces.h"
#include "events/EventBehaviour.h"

// How components, utilities and graph tasks send events:
//
//     EventSender::SendEvent(popup, {"OnClose"});                       to one receiver
//     EventSender::SendCalleeCallback(sceneObject, {"OnPicked", 0, id});  to who opened it
//     EventSender::SendGlobalEvent("OnMetaUIEvent", {"OpenMainShop"});  to everyone
//
// Without a channel it is that of custom events. What is not delayed has reached its handlers when the call returns.
namespace Korvane::EventSender {

inline constexpr std::string_view ON_CALLEE_CALLBACK = "OnCalleeCallback";

// To the first event behaviour of the receiver, enabled or not, and to its graphs. Nothing for a receiver that is gone.
void SendEvent(SceneObject* receiver, std::string_view eventType, const EventData& eventData);
// After seconds of game time, or after so many ends of frames, unless the receiver is gone or inactive by then.
void SendEvent(SceneObject* receiver, std::string_view eventType, const EventData& eventData, float delay);
void SendEvent(SceneObject* receiver, std::string_view eventType, const EventData& eventData, int skipFrame);
inline void SendEvent(SceneObject* receiver, const EventData& eventData) {
    SendEvent(receiver, ON_CUSTOM_EVENT, eventData);
}
inline void SendEvent(SceneObject* receiver, const EventData& eventData, float delay) {
    SendEvent(receiver, ON_CUSTOM_EVENT, eventData, delay);
}
inline void SendEvent(SceneObject* receiver, const EventData& eventData, int skipFrame) {
    SendEvent(receiver, ON_CUSTOM_EVENT, eventData, skipFrame);
}
// At the end of the next frame, when what was begun in this one is in place.
inline void SendEventOnCompletion(SceneObject* receiver, std::string_view eventType, const EventData& eventData) {
    SendEvent(receiver, eventType, eventData, 2);
}
inline void SendEventOnCompletion(SceneObject* receiver, const EventData& eventData) {
    SendEvent(receiver, ON_CUSTOM_EVENT, eventData, 2);
}
inline void SendMetaUIEvent(SceneObject* receiver, const EventData& eventData) {
    SendEvent(receiver, "OnMetaUIEvent", eventData);
}

// To the scene object that the callee's blackboard names as its "caller".
void SendCalleeCallback(SceneObject* callee, const EventData& eventData = {std::string(ON_CALLEE_CALLBACK)});

void SendGlobalEvent(std::string_view eventType, const EventData& eventData);
inline void SendGlobalEvent(const EventData& eventData) { SendGlobalEvent(ON_CUSTOM_EVENT, eventData); }
inline void SendGlobalMetaEvent(const EventData& eventData) { SendGlobalEvent("OnMetaUIEvent", eventData); }

}
