#include "slot/engines2/reels/Reel2D.h"

#include "engine/object/World.h"

namespace RedoDoror::Zerad {

void Reel2D::OnFirstFrame() {
    if (startShuffle == StartAction::StartBehaviour) Shuffle();
}

void Reel2D::OnFixedStep() {
    oldPosition = position.y;
    commandQueue.Execute(fixedDeltaTime());
    Integrate(fixedDeltaTime());
    if (commandQueue.PostExecute(deltaTime())) commandQueue.Execute(fixedDeltaTime());
}

// The picture trails the steps by up to one, and moves evenly between them.
void Reel2D::OnUpdate() {
    const Clock& clock = World::Current().clock;
    const bool isAtRest = oldPosition == position.y;
    Render(Lerp(oldPosition, position.y, static_cast<float>(clock.time - clock.fixedTime) / clock.fixedDelta));
    if (isAtRest && commandQueue.Count() == 0 && velocity == Vector3() && finalForce == Vector3()) SetAwake(false);
}

void Reel2D::Integrate(float seconds) {
    velocity = (velocity + std::exchange(finalForce, {})) * (1 - damping * seconds);
    const float loss = drag * seconds;
    velocity = Length(velocity) > loss ? velocity - Normalized(velocity) * loss : Vector3();
    position = position + velocity * seconds;
}

void Reel2D::SetAwake(bool isAwake) {
    SetCalled(Moment::FixedStep, isAwake);
    SetCalled(Moment::Update, isAwake);
}

void Reel2D::SendEvent(const std::string& name) {
    commandQueue.Enqueue(commands.Get(name));
    SetAwake(true);
}

void Reel2D::AddFirstCommand(const std::string& name) {
    commandQueue.AddFirst(commands.Get(name));
    SetAwake(true);
}

void Reel2D::Skip() {
    commandQueue.Skip();
    if (GetSpinState() <= SpinState::Stopping) AddFirstCommand("Skip");
}

// Its commands run in the next step: until then it still has the state of the spin before.
bool Reel2D::HasReached(SpinState state) const {
    return GetSpinState() == SpinState::Stopped ? commandQueue.Count() == 0 : GetSpinState() >= state;
}

void Reel2D::AddForce(Vector3 force, ForceMode forceMode) {
    const bool lasts = forceMode == ForceMode::Force || forceMode == ForceMode::Acceleration;
    const bool isWeighed = forceMode == ForceMode::Force || forceMode == ForceMode::Impulse;
    finalForce = finalForce + force * ((lasts ? fixedDeltaTime() : 1) / (isWeighed ? mass : 1));
    SetAwake(true);
}

void Reel2D::SetVelocity(Vector3 newVelocity) {
    velocity = newVelocity;
    SetAwake(true);
}

void Reel2D::OnSpinState(SpinState state) {
    if (state == SpinState::Spinning) isPatched = false;
    if (state == SpinState::Stopped) Settle();
    ReelInstance::OnSpinState(state);
}

// The picture catches up, so that who hears of the stop finds the symbols in their cells. The origin moves by whole
// rows, so no error is carried from one spin to the next.
void Reel2D::Settle() {
    Render(position.y);
    if (!dynamicStrips.empty()) frontRow = -RowsAbove(position.y);
    for (DynamicSymbolStrip& column : dynamicStrips) column.ClearPatch();
    position = desiredPosition = velocity = finalForce = {};
    damping = drag = oldPosition = 0;
    Render(0);
}

DESCRIBE(Reel2D, ReelInstance,
         FIELDS(index, strips, symbolTemplates, patchStrategy, commandAsset, startShuffle, mass, damping, drag),
         OPERATIONS(AddFirstCommand))

}
