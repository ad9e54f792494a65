#include "slot/machine/MachineFeature.h"

#include "slot/machine/Awaiting.h"
#include "slot/machine/MachineEvents.h"
#include "slot/machine/MachineFlow.h"

namespace ZaruDovido::Slot {

MachineFlow& MachineFeature::flow() const { return *Ref(sceneObject->GetAbove<MachineFlow>()); }

DESCRIBE(MachineFeature, Component, FIELDS(bonusId, music))

void BetFeature::OnEnable() {
    MessageDispatcher::Register(MachineEvents::SendCreditEvent.name, Bind(this, &BetFeature::OnCreditEvent));
}

void BetFeature::OnDisable() {
    MessageDispatcher::UnRegister(MachineEvents::SendCreditEvent.name, Bind(this, &BetFeature::OnCreditEvent));
}

void BetFeature::OnCreditEvent(const EventData& event) {
    // What fails here must not keep the bet from whoever else hears of it.
    if (event.name == "UpdatedTotalBetCredit") Guarded(*this, [this] { OnBetChanged(); });
}

DESCRIBE(BetFeature, MachineFeature)

namespace {

// A feature that content makes of tasks.
class TaskFeature : public MachineFeature {
    OBJECT(TaskFeature)

    Owned<ActionTask> onEnter, beforeSpin, onResult, beforeStop, afterStop, beforeWins, afterWins, playBonus, onTurnEnd;

    Routine OnEnter() override { return RunTask(this, onEnter); }
    Routine BeforeSpin() override { return RunTask(this, beforeSpin); }
    Routine OnResult() override { return RunTask(this, onResult); }
    Routine BeforeStop() override { return RunTask(this, beforeStop); }
    Routine AfterStop() override { return RunTask(this, afterStop); }
    Routine BeforeWins() override { return RunTask(this, beforeWins); }
    Routine AfterWins() override { return RunTask(this, afterWins); }
    Routine PlayBonus() override { return RunTask(this, playBonus); }
    void OnTurnEnd() override { RunTask(this, onTurnEnd); }
};
DESCRIBE(TaskFeature, MachineFeature,
         FIELDS(onEnter, beforeSpin, onResult, beforeStop, afterStop, beforeWins, afterWins, playBonus, onTurnEnd))

}

}
