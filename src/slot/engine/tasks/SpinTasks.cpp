/*
 * Graph tasks that start and stop the reels of a machine and time what lies between. Some act at
 * once: they call the movement of one reel or of all, look up a delay or swap a movement. Others
 * wait, and check at each update whether a time has passed or a reel has come far enough. Their
 * delays come from the spin sequence of ContentCustomData, except in SpinCascadeSlotMachine, which
 * has its own list and runs a whole cascade from spin to standstill.
 */
#include <fmt/format.h>

#include "blackboard/BlackboardUtils.h"
#include "core/events/MessageDispatcher.h"
#include "engine/object/World.h"
#include "graph/tasks/InstantTask.h"
#include "slot/engine/records/ContentCustomData.h"
#include "slot/engine/reels/machine/SlotMachine.h"
#include "slot/engine/reels/machine/SlotMachineMovement.h"
#include "slot/engine/reels/movement/ReelMovement.h"
#include "slot/engine/tasks/SlotMachineTask.h"

namespace RedoDoror::Tasks::Actions {

namespace {

class SpinSlotMachine : public InstantOn<SlotMachine> {
    OBJECT(SpinSlotMachine)

protected:
    void Perform() override {
        for (const auto& reel : agent->reels) reel->movement->Spin();
    }
};
DESCRIBE(SpinSlotMachine, InstantTask)

// Tells the movement of one reel something.
class ReelTask : public InstantOn<SlotMachine> {
    OBJECT(ReelTask)

    Parameter<int> reelIndex;

    std::string info() const override { return fmt::format("{}({})", verb, reelIndex.Text()); }

protected:
    // Derived tasks differ only in the operation and its name, which they hand over here.
    ReelTask(std::string_view verb, void (ReelMovement::*operation)()) : verb(verb), operation(operation) {}

    // The index goes to GetReel as it is, so the graph has to name a reel that the machine has.
    void Perform() override { (*agent->GetReel(reelIndex).movement.*operation)(); }

private:
    // A view doesn't own its text, which must outlive the task; the derived classes pass literals.
    const std::string_view verb;
    void (ReelMovement::* const operation)();
};
DESCRIBE(ReelTask, InstantTask, FIELDS(reelIndex))

class SpinReel : public ReelTask {
    OBJECT(SpinReel)
    SpinReel() : ReelTask("Spin", &ReelMovement::Spin) {}
};
class StopReel : public ReelTask {
    OBJECT(StopReel)
    StopReel() : ReelTask("Stop", &ReelMovement::Stop) {}
};
class ForceStopReel : public ReelTask {
    OBJECT(ForceStopReel)
    ForceStopReel() : ReelTask("ForceStop", &ReelMovement::ForceStop) {}
};
DESCRIBE(SpinReel, ReelTask)
DESCRIBE(StopReel, ReelTask)
DESCRIBE(ForceStopReel, ReelTask)

// Spins the reels that have lost symbols, and stops them one after another. The player can shorten that with the spin
// button.
class SpinCascadeSlotMachine : public ActionOn<BaseSlotMachine> {
    OBJECT(SpinCascadeSlotMachine)

    static constexpr std::string_view ON_SPINBUTTON_EVENT = "OnSpinButtonEvent";

    Parameter<List<float>> stopDelays;
    Parameter<bool> enableForceSkip;

protected:
    void OnExecute() override {
        // Reels whose beginRow is 0 aren't spun, and OnUpdate later passes over those that stand.
        for (const auto& reel : agent->reels)
            if (reel->beginRow != 0) reel->movement->Spin();
        // Cleared at each run, or a skip from the last one would cut this one short.
        skip = false;
        nextReel = nextDelay = 0;
        delay = 0;
        MessageDispatcher::Register(ON_SPINBUTTON_EVENT, Bind(this, &SpinCascadeSlotMachine::OnSpinButton));
    }

    void OnUpdate() override {
        delay -= World::Current().clock.delta;
        // One update may stop several reels: the loop goes on while no delay is left, and skip
        // disregards delays altogether.
        while (skip || delay <= 0) {
            // By now each reel has had its turn, but some may still be moving, so the action lasts
            // until all stand. The return is needed, as skip would otherwise keep the loop
            // running.
            if (nextReel == agent->reels.size()) {
                const auto stands = [](const auto& reel) { return reel->movement->IsStopped(); };
                if (std::all_of(agent->reels.begin(), agent->reels.end(), stands)) EndAction();
                return;
            }
            ReelMovement& movement = *agent->reels[nextReel++]->movement;
            // A reel that isn't spinning uses up no delay. With delays of 0.2 and 0.3 and only
            // reels 0, 2 and 3 spinning, reel 0 stops in the first update, reel 2 about 0.2
            // seconds later and reel 3 about 0.3 after that.
            if (!movement.IsSpinning()) continue;
            movement.Stop();
            const List<float> delays = stopDelays;
            // Once the list is used up, the remaining reels follow without delay.
            delay = nextDelay < delays.size() ? delays[nextDelay++] : 0;
        }
    }

    void OnStop(bool) override {
        // Bound to the same object and method as in OnExecute, to name the same handler.
        MessageDispatcher::UnRegister(ON_SPINBUTTON_EVENT, Bind(this, &SpinCascadeSlotMachine::OnSpinButton));
    }

private:
    void OnSpinButton(const EventData&) {
        skip = true;
        // Without force skip the button only drops the delays: the next update stops the remaining
        // reels, and they come to rest in their own time.
        if (!enableForceSkip) return;
        for (const auto& reel : agent->reels)
            if (!reel->movement->IsStopped()) reel->movement->ForceStop();
        EndAction();
    }

    bool skip = false;
    size_t nextReel = 0, nextDelay = 0;
    float delay = 0;  // until the next reel stops
};
DESCRIBE(SpinCascadeSlotMachine, ActionTask, FIELDS(stopDelays, enableForceSkip))

float GetDelay(int spinType, int reelIndex) {
    return ContentCustomData::GetSpinSequence()->GetReelStopDelay(spinType, reelIndex);
}

class GetReelStopDelay : public InstantTask {
    OBJECT(GetReelStopDelay)

    Parameter<int> spinType, reelIndex;
    Parameter<float> saveAs;

protected:
    void Perform() override { saveAs = GetDelay(spinType, reelIndex); }
};
DESCRIBE(GetReelStopDelay, InstantTask, FIELDS(spinType, reelIndex, saveAs))

class WaitReelStopDelay : public ActionTask {
    OBJECT(WaitReelStopDelay)

    Parameter<int> spinType, reelIndex;

protected:
    // Looked up once, so the length of the wait is fixed when it begins.
    void OnExecute() override { waitTime = GetDelay(spinType, reelIndex); }
    void OnUpdate() override {
        if (GetElapsedTime() >= waitTime) EndAction();
    }

private:
    float waitTime = 0;
};
DESCRIBE(WaitReelStopDelay, ActionTask, FIELDS(spinType, reelIndex))

// Counts from when the reels began to spin, however long the result took.
class WaitSpinDelay : public ActionTask {
    OBJECT(WaitSpinDelay)

    Parameter<int> movementType, spinType;
    Parameter<float> spinTime;

protected:
    void OnExecute() override { waitTime = ContentCustomData::GetSpinSequence()->GetSpinDelay(spinType); }
    void OnUpdate() override {
        // For a spin begun at 10 with a delay of 2 this ends just after 12. If the result came at
        // 11.5, about half a second is left to wait; if it came at 13, none is.
        if (World::Current().clock.time > spinTime + waitTime) EndAction();
    }

private:
    float waitTime = 0;
};
DESCRIBE(WaitSpinDelay, ActionTask, FIELDS(movementType, spinType, spinTime))

class WaitPrevReelState : public ActionOn<SlotMachine> {
    OBJECT(WaitPrevReelState)

    Parameter<int> reelIndex;
    Parameter<SpinState> condition = SpinState::PrepareStopped;

    std::string info() const override { return fmt::format("Wait Reel State({} - 1)", reelIndex.Text()); }

protected:
    void OnExecute() override {
        // The first reel has no other before it to wait for.
        if (reelIndex < 1) return EndAction();
        // Looked up once; a movement that is switched in during the wait isn't followed.
        movement = agent->GetReel(reelIndex - 1).movement;
    }
    void OnUpdate() override {
        // Later states count too, so a reel that passes the condition between two updates isn't
        // missed.
        if (movement->GetSpinState() >= condition) EndAction();
    }

private:
    Ref<ReelMovement> movement;
};
DESCRIBE(WaitPrevReelState, ActionTask, FIELDS(reelIndex, condition))

// 1 while the game spins by itself or in a bonus, else 0.
class UpdateMovementType : public InstantTask {
    OBJECT(UpdateMovementType)

    Parameter<int> movementType;

protected:
    void Perform() override {
        // Where this variable doesn't exist, the game counts as not spinning by itself.
        const bool isAutomatic = BlackboardUtils::FindVariable<bool>("./autoSpin").Or(false);
        movementType = isAutomatic || BlackboardUtils::FindVariable(nullptr, "./bonus") ? 1 : 0;
    }
};
DESCRIBE(UpdateMovementType, InstantTask, FIELDS(movementType))

class SwitchReelMovement : public InstantTask {
    OBJECT(SwitchReelMovement)

    Parameter<Ref<SceneObject>> reel, targetMovement;

protected:
    void Perform() override {
        BaseReel& moved = *Ref(reel.Get()->Get<BaseReel>());
        moved.movement = &*Ref(targetMovement.Get()->Get<ReelMovement>());
        // The new movement has to be given its reel as well, as the assignment above links them
        // one way only.
        moved.movement->SetReel(moved);
    }
};
DESCRIBE(SwitchReelMovement, InstantTask, FIELDS(reel, targetMovement))

}

}
