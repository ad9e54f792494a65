#pragma once

#include "engine/object/Component.h"
#include "slot/engine/content/ContentEvent.h"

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

// What a feature of either kind adds to its module to play from a begin event to an end event. A play that fails or is
// ended ends without the latter.
template <class Module>
class PlayedFeature : public Module {
public:
    void OnEnable() override {
        Module::OnEnable();
        this->RegisterEvent(ON_FEATURE_BEGIN_EVENT(), Bind(this, &PlayedFeature::Begin));
    }
    void OnDisable() override {
        Module::OnDisable();
        this->UnRegisterEvent(ON_FEATURE_BEGIN_EVENT());
    }

protected:
    virtual std::string_view ON_FEATURE_BEGIN_EVENT() const = 0;
    virtual std::string_view ON_FEATURE_END_EVENT() const = 0;
    virtual void OnStart() {}
    virtual void OnFinish() {}

    // Lasts no longer than the first argument allows: a component, or the token of what is to end it.
    template <class Lifetime>
    static Routine Play(Lifetime, Ref<PlayedFeature> self) {
        self->OnStart();
        co_await self->RunPlay();
        self->OnFinish();
        ContentEvent::SendEvent(self->ON_FEATURE_END_EVENT());
    }

private:
    virtual void Begin(const EventData&) = 0;
    virtual Routine RunPlay() = 0;
};

class FeatureController : public PlayedFeature<FeatureModule> {
    OBJECT(FeatureController)

    // As the begin event would. Who awaits it hears of a failure too, which sends no end event.
    Routine Run() { return Play(RoutineOwner(), this); }

protected:
    virtual Routine OnPlayCoroutine() = 0;

private:
    void Begin(const EventData&) override { Run(); }
    Routine RunPlay() override { return OnPlayCoroutine(); }
};

}
