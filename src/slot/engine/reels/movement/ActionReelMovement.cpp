/*
 * Runs action lists in fixed steps and turns the velocity they set into movement of the symbols.
 * Spin and Play queue lists, while the list set by Stop waits until the queue is empty. A step
 * runs the list at hand and then Move. OnUpdate draws the symbols between two steps and switches
 * both calls off once nothing is left to do, so whatever gives the reel new work has to call Wake.
 */
#include "slot/engine/reels/movement/ActionReelMovement.h"

#include "engine/object/World.h"
#include "slot/engine/records/SlotData.h"
#include "slot/engine/records/SlotUtils.h"
#include "slot/engine/reels/machine/BaseSlotMachine.h"
#include "slot/engine/reels/machine/SlotMachineMovement.h"
#include "slot/engine/reels/strips/BaseReelStrip.h"

namespace RedoDoror {

void ActionReelMovement::Wake() {
    SetCalled(Moment::FixedStep, true);
    SetCalled(Moment::Update, true);
}

void ActionReelMovement::OnFixedStep() {
    // After a long frame the reel is late. It doesn't jump.
    constexpr int MOST_STEPS = 2;
    if (++fixedCount <= MOST_STEPS) {
        reel().ReplaceLostSymbols();
        RunActions();
        Move(World::Current().clock.fixedDelta);
    }
    updateTime = World::Current().clock.fixedTime;
    acceleration = {};
}

void ActionReelMovement::OnUpdate() {
    fixedCount = 0;
    const Clock& clock = World::Current().clock;
    // Drawing lags by up to one step. With steps of 0.02, the last at 1.00 and the time at 1.005,
    // this is (1.00 - 0.985) / 0.02 = 0.75, so the symbols appear three quarters of the last
    // movement behind.
    const double ahead = (updateTime - (clock.time - clock.fixedDelta)) / clock.fixedDelta;
    reel().symbolsTransform->SetAnchoredPosition3D(movement * -Clamp01(static_cast<float>(ahead)));
    if (!IsResting() || !(movement == Vector3()) || !pendingActions.empty() || stopAction) return;
    SetCalled(Moment::FixedStep, false);
    SetCalled(Moment::Update, false);
}

void ActionReelMovement::RunActions() {
    const bool isQueued = !pendingActions.empty();
    const Ref<ActionListPlayer> player = isQueued ? pendingActions.front() : stopAction;
    if (player && WithVariables([&] { return player->Step(); }) == Status::Running) return;
    // The queue is checked again because the list that just ran may have emptied it, for example
    // through ForceStop.
    if (!isQueued) stopAction = nullptr;
    else if (!pendingActions.empty()) pendingActions.erase(pendingActions.begin());
}

template <class F>
Status ActionReelMovement::WithVariables(F&& run) {
    if (!variables.position)
        if (Blackboard* const blackboard = Blackboard::Above(*sceneObject))
            variables = {blackboard->GetOrAdd<Vector3>(Name("position")),
                         blackboard->GetOrAdd<Vector3>(Name("velocity")),
                         blackboard->GetOrAdd<Vector3>(Name("acceleration"))};
    // Without a blackboard the list still runs, but can't change how the reel moves.
    if (!variables.position) return run();
    variables.position->SetExact(displacement * -1);
    variables.velocity->SetExact(velocity);
    variables.acceleration->SetExact(acceleration);
    const Status status = run();
    // Position isn't read back: a list changes the way that is left through Aim, not by writing
    // the variable.
    velocity = variables.velocity->Get<Vector3>();
    acceleration = variables.acceleration->Get<Vector3>();
    return status;
}

void ActionReelMovement::Translate(float seconds) {
    // Velocity changes first, so the acceleration already counts in this step: -1000 with -500
    // over 0.02 gives -1010 and a movement of -20.2.
    velocity = velocity + acceleration * seconds;
    movement = velocity * seconds;
    displacement = displacement - movement;
    reel().TranslateSymbols(movement);
}

void ActionReelMovement::Aim(Vector3 way) {
    displacement = way;
    aimed = true;
    // The list that aims goes on with it.
    if (variables.position) variables.position->SetExact(way * -1);
}

void ActionReelMovement::SetSpinState(SpinState value) {
    if (value == SpinState::Stopped && std::exchange(aimed, false)) {
        // The rest of the way is made up in one go, and only if Aim was called since the last
        // standstill.
        reel().TranslateSymbols(displacement);
        UpdateEnds();
        reel().UpdateSymbolsTransform();
        displacement = velocity = {};
        // A list may be making this call. WithVariables reads the velocity back after it, and
        // would otherwise bring the old speed back.
        if (variables.velocity) variables.velocity->SetExact(velocity);
    }
    spinState = value;
    Wake();
}

ActionListPlayerCollection* ActionReelMovement::GetActions() const {
    return actions.at(reel().slotMachine->movement->movementType);
}

ActionListPlayer* ActionReelMovement::GetAction(int actionIndex) const {
    return Ref(GetActions())->GetActionListPlayer(actionIndex);
}

void ActionReelMovement::Queue(ActionListPlayer* player) {
    if (player) pendingActions.push_back(player);
    Wake();
}

void ActionReelMovement::Play(const std::string& actionName) {
    Queue(Ref(GetActions())->FindActionListPlayer(actionName));
}

void ActionReelMovement::Spin() {
    ActionListPlayer* const player = GetAction(0);
    if (!player) return;
    Queue(player);
    // Its list begins with the next step. Until then, too, nobody may take the reel for one that stands.
    SetSpinState(SpinState::Spinning);
}

void ActionReelMovement::Stop() {
    stopAction = GetAction(1);
    Wake();
}

void ActionReelMovement::ForceStop() {
    if (spinState >= SpinState::PrepareStopped) return;
    std::erase_if(pendingActions, [&](const Ref<ActionListPlayer>& player) {
        return !player || WithVariables([&] { return player->Skip(); }) != Status::Running;
    });
    // Set after the lists were skipped, as WithVariables overwrites the velocity with each of
    // them. A list that is still running keeps its own speed.
    if (pendingActions.empty()) velocity = forceStopVelocity;
    if (!stopAction) Stop();
}

Shared<SymbolInfo> ActionReelMovement::GetStripSymbol(int index) const {
    const Ref<BaseReelStrip> strip = reel().strip();
    return SlotUtils::GetSymbolOf(reel().slotMachine->GetSlotData(), reel().reelIndex, *strip, strip->CalcIndex(index));
}

DESCRIBE(ActionReelMovement, ReelMovement, FIELDS(actions, forceStopVelocity, lockedOutOfBound, blankSolver),
         OPERATIONS(SetSpinState, Spin, Stop, ForceStop, OnSpin, OnPrepareStopped, OnStopped))

}
