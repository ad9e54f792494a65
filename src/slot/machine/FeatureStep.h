#pragma once

#include "slot/engine/features/FeatureModule.h"

namespace ZaruDovido::Slot {

class MachineFlow;

// A controller that is one step of a feature, and stands on the same scene object as that.
class FeatureStep : public FeatureController {
    OBJECT(FeatureStep)

    // Runs the step beside a component that this event begins. Throws std::out_of_range where there is none.
    static Routine RunBeside(const Component& component, std::string_view beginEvent);

protected:
    FeatureStep(std::string beginEvent, std::string endEvent)
        : beginEvent(std::move(beginEvent)), endEvent(std::move(endEvent)) {}
    // For the events "<name>Begin" and "<name>End".
    explicit FeatureStep(const std::string& name) : FeatureStep(name + "Begin", name + "End") {}

    std::string_view ON_FEATURE_BEGIN_EVENT() const override { return beginEvent; }
    std::string_view ON_FEATURE_END_EVENT() const override { return endEvent; }
    MachineFlow& flow() const;

private:
    const std::string beginEvent, endEvent;
};

}
