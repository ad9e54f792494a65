/*
 * Passes content events on to handlers that are looked up by event name. Being enabled and having
 * handlers are separate: enabling connects the one Dispatch to the content events, and the
 * handlers stay in their map until they are taken out by name.
 */
#include "slot/engine/features/FeatureModule.h"

namespace ZaruDovido::Slot {

void FeatureEvents::OnEnable() { ContentEvent::Register(Bind(this, &FeatureEvents::Dispatch)); }
void FeatureEvents::OnDisable() { ContentEvent::UnRegister(Bind(this, &FeatureEvents::Dispatch)); }

void FeatureEvents::RegisterEvent(std::string_view eventName, MessageDispatcher::EventDelegate handler) {
    if (delegates.Contains(eventName)) throw std::logic_error(Path() + " has a handler of " + std::string(eventName));
    delegates[eventName] = std::move(handler);
}

void FeatureEvents::UnRegisterEvent(std::string_view eventName) { delegates.Remove(eventName); }

void FeatureEvents::Dispatch(const EventData& event) {
    const auto* const found = delegates.Find(event.name);
    // Names without a handler are normal here, as each feature hears the events meant for others
    // too.
    if (!found) return;
    const auto handler = *found;  // it may take itself out
    handler(event);
}

void FeatureModule::OnDisable() {
    // Hearing ends before the routines do.
    FeatureEvents::OnDisable();
    StopRoutines();
}

DESCRIBE(FeatureEvents, Component)
DESCRIBE(FeatureModule, FeatureEvents)
DESCRIBE(FeatureController, FeatureModule, OPERATIONS(Run))

}
