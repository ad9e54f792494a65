#pragma once

#include "core/events/MessageDispatcher.h"
#include "engine/object/Component.h"

namespace ZaruDovido::Slot {

// Hears content events by their names while it is enabled.
class FeatureEvents : public Component {
    OBJECT(FeatureEvents)

    void OnEnable() override;
    void OnDisable() override;

protected:
    FeatureEvents() = default;

    // One handler for each name: throws std::logic_error for a second one.
    void RegisterEvent(std::string_view eventName, MessageDispatcher::EventDelegate handler);
    void UnRegisterEvent(std::string_view eventName);

private:
    void Dispatch(const EventData& event);

    OrderedMap<std::string, MessageDispatcher::EventDelegate> delegates;
};

// A part of a machine, such as respins or a pick game, that its graph starts with content events. What it does over
// several frames ends when it is disabled.
class FeatureModule : public FeatureEvents {
    OBJECT(FeatureModule)

    void OnDisable() override;
};

// A feature that plays from a begin event to an end event.
class FeatureController : public FeatureModule {
    OBJECT(FeatureController)

    void OnEnable() override;
    void OnDisable() override;

protected:
    virtual std::string_view ON_FEATURE_BEGIN_EVENT() const = 0;
    virtual std::string_view ON_FEATURE_END_EVENT() const = 0;
    virtual void OnStart() {}
    virtual void OnFinish() {}
    virtual Routine OnPlayCoroutine() = 0;

private:
    Routine Play();
    void Begin(const EventData&) { Play(); }
};

}
