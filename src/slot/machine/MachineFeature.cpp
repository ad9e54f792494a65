/*
 * Gives features their way up to the flow, tells those that show the bet when it changes, and lets
 * content build a feature out of tasks alone. The flow awaits the routine that a hook returns, so
 * its task holds up the turn until it is done, except at the turn's end.
 */
#include "slot/machine/MachineFeature.h"

#include "slot/machine/Awaiting.h"
#include "slot/machine/MachineFlow.h"

namespace ZaruDovido::Slot {

MachineFlow& MachineFeature::flow() const { return *Ref(sceneObject->GetAbove<MachineFlow>()); }

DESCRIBE(MachineFeature, SlotChannelBehaviour, FIELDS(bonusId, music))

BetFeature::BetFeature() {
    // What fails here must not keep the bet from whoever else hears of it.
    const auto tell = [this](const EventData&) { Guarded(*this, [this] { OnBetChanged(); }); };
    Listen("OnCreditEvent", {{"UpdatedTotalBetCredit", tell}});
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
    // The hook returns nothing, so the routine is dropped here: the flow goes on to show the base
    // reels without awaiting the task.
    void OnTurnEnd() override { RunTask(this, onTurnEnd); }
};
DESCRIBE(TaskFeature, MachineFeature,
         FIELDS(onEnter, beforeSpin, onResult, beforeStop, afterStop, beforeWins, afterWins, playBonus, onTurnEnd))

}

}
