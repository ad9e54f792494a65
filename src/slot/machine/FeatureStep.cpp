/*
 * Finds the controller beside a component by its begin event and runs it.
 */
#include "slot/machine/FeatureStep.h"

#include "slot/machine/MachineFlow.h"

namespace ZaruDovido::Slot {

Routine FeatureStep::RunBeside(const Component& component, std::string_view beginEvent) {
    for (FeatureStep* const step : component.sceneObject->GetAll<FeatureStep>())
        if (step->beginEvent == beginEvent) return step->Run();
    // Thrown by the call itself, before there is a routine to await.
    throw std::out_of_range(fmt::format("{} has no step for {}", component.Path(), beginEvent));
}

MachineFlow& FeatureStep::flow() const { return *Ref(sceneObject->GetAbove<MachineFlow>()); }

DESCRIBE(FeatureStep, FeatureController)

}
