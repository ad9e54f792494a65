/*
 * Takes a symbol through the states of a spin, from waiting to standing in its cell. Spin computes
 * the cell and leaves the symbol where it is, Stop turns on the body and the fixed steps, and from
 * there either the strategy or plain physics leads to OnPrepareStopped and then to Land. Both pass
 * the news on to the listeners and the reel. Land turns the body and the steps off again.
 */
#include "slot/engine/symbols/movement/CascadeSymbolMovement.h"

#include "core/graph/FieldAs.h"
#include "engine/motion/physics/Physics.h"
#include "engine/object/World.h"
#include "slot/engine/reels/BaseReel.h"
#include "slot/engine/reels/movement/ReelMovement.h"
#include "slot/engine/tasks/events/StopEvents.h"

namespace RedoDoror {

ReelMovement& CascadeSymbolMovement::reelMovement() const { return *symbol->reel->movement; }

void CascadeSymbolMovement::OnCreate() {
    rigidbody->SetEnabled(false);  // but while it falls
    rigidbody->gravityScale = 0;   // its own comes with each step
    if (strategyAsset) strategy = strategyAsset->Create(*this);
}

// A symbol that leaves its reel doesn't keep that waiting.
void CascadeSymbolMovement::OnDisable() {
    if (!IsStopped()) Land();
}

void CascadeSymbolMovement::OnFixedStep() {
    if (strategy) return strategy->OnFixedStep();
    AddGravity();
    const Vector3 velocity = rigidbody->GetVelocity();
    // The threshold is compared with a squared speed: 0.04 stands for a speed of 0.2. A single
    // faster step starts the count again.
    sleepTime = Dot(velocity, velocity) < sleepThreshold ? sleepTime + World::Current().clock.fixedDelta : 0;
    if (sleepTime > timeToSleep) ForceStop();
}

void CascadeSymbolMovement::OnTouchBegin(const Touch& touch) {
    // Only the first touch counts, as OnPrepareStopped moves the state on from Stopping.
    if (!strategy && IsStopping() && touch.velocity.y != 0) OnPrepareStopped();
}

float CascadeSymbolMovement::GetVelocity() const { return Length(rigidbody->GetVelocity()); }

void CascadeSymbolMovement::UpdateSymbolPosition() {
    targetPosition = symbol->reel->CalcSymbolPosition(*symbol);
    symbol->rectTransform().SetAnchoredPosition3D({targetPosition.x, GetHeight(), targetPosition.z});
}

void CascadeSymbolMovement::Spin() {
    UpdateSymbolPosition();
    // A symbol already at the height of its cell has nothing to fall, so it neither spins nor
    // reports to the reel. The comparison can be exact because Land sets the very target.
    if (CompleteMovement()) return;
    spinState = SpinState::Spinning;
    reelMovement().OnSpinSymbol();
}

void CascadeSymbolMovement::Stop() {
    if (!IsSpinning()) return;
    spinState = SpinState::Stopping;
    rigidbody->SetEnabled(true);
    if (strategy) strategy->Reset();
    SetCalled(Moment::FixedStep, true);
}

void CascadeSymbolMovement::ForceStop() {
    // A symbol stopped before it has touched down still reports that first, so the reel hears of
    // both events in order.
    if (IsSpinning() || IsStopping()) OnPrepareStopped();
    if (!IsStopped()) Land();
}

void CascadeSymbolMovement::Land() {
    // The state, the body and the steps are all settled before anyone hears of it, so nothing here
    // undoes what a listener starts.
    spinState = SpinState::Stopped;
    symbol->rectTransform().SetAnchoredPosition3D(targetPosition);
    rigidbody->SetVelocity({});
    rigidbody->SetEnabled(false);
    sleepTime = 0;
    SetCalled(Moment::FixedStep, false);
    onStopped(symbol);
    reelMovement().OnStoppedSymbol(symbol->row);
}

void CascadeSymbolMovement::OnPrepareStopped() {
    // The special symbol is prepared once a fall; the notices below go out at each call.
    if (spinState < SpinState::PrepareStopped) {
        StopEvents::PrepareStoppedSpecialSymbol(*symbol);
        spinState = SpinState::PrepareStopped;
    }
    onPrepareStopped(symbol);
    reelMovement().OnPrepareStoppedSymbol(symbol->row);
    StopEvents::SendPrepareStoppedSymbol(*symbol);
}

float CascadeSymbolMovement::GetNextHeight() const {
    // Velocity is in world units, height in those of the parent. With a parent axis of length
    // 0.01, a velocity of -5.2 after gravity and a step of 0.02, the height changes by -5.2 / 0.01
    // * 0.02 = -10.4.
    const float unit = Length(sceneObject->GetParent()->WorldMatrix().y);
    const float velocity = rigidbody->GetVelocity().y - GetStepSpeed();
    return GetHeight() + velocity / unit * World::Current().clock.fixedDelta;
}

void CascadeSymbolMovement::MoveTo(float height) {
    const Vector3 way = sceneObject->GetParent()->WorldMatrix().y * (height - GetHeight());
    rigidbody->MoveTo(sceneObject->WorldPosition() + way);
}

void CascadeSymbolMovement::AddGravity() {
    rigidbody->AddForce(Physics::GetGravity() * gravityScale, ForceMode::Acceleration);
}

float CascadeSymbolMovement::GetStepSpeed() const {
    return Length(Physics::GetGravity()) * gravityScale * World::Current().clock.fixedDelta;
}

DESCRIBE(SymbolMovement, SpinMovement)
DESCRIBE(CascadeSymbolMovement, SymbolMovement,
         FIELD_AS(rigidbody, _rigidbody, symbol, gravityScale, sleepThreshold, timeToSleep, strategyAsset,
                  onPrepareStopped, onStopped),
         OPERATIONS(Spin, Stop, ForceStop))

}
