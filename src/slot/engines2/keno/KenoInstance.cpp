/*
 * Holds the state of one game and joins its ticket, its balls and the mediator. OnCreate enters
 * the game in the mediator, whose queries then read this ticket. Play charges the balls with the
 * given numbers before it draws them.
 */
#include "slot/engines2/keno/KenoInstance.h"

namespace RedoDoror::Keno {

void KenoInstance::OnCreate() {
    if (mediator) mediator->kenoInstance = this;
}

void KenoInstance::SetState(KenoState state) {
    // The new state is stored before anyone is told, so listeners already read it from GetState;
    // setting Ready on a game that is Ready tells nobody.
    if (std::exchange(kenoState, state) == state) return;
    switch (state) {
    case KenoState::Ready: return Tell(*this, onReady, &KenoMediator::onReady);
    case KenoState::Play: return Tell(*this, onPlay, &KenoMediator::onPlay);
    case KenoState::Wait: return Tell(*this, onWait, &KenoMediator::onWait);
    }
}

void KenoInstance::Play(const List<int>& numbers) {
    ballGenerator->ChargeNumbers(numbers);
    ballGenerator->Draw();
}

void KenoInstance::Win(const KenoWin& win) const {
    for (const auto& spot : win.spots) spot->SendEvent("Win");
}

List<int> KenoInstance::GetPickResult() const {
    auto numbers = List<int>::Empty();
    for (const auto& spot : mediator->GetSpots())
        if (spot->IsMarked()) numbers.push_back(spot->spotInfo.number);
    return numbers;
}

void KenoInstance::Release() const {
    for (const auto& spot : mediator->GetSpots()) spot->Release();
}

void KenoInstance::Erase() const {
    for (const auto& spot : mediator->GetSpots()) {
        // Pick toggles, so it is called on marked spots only: on an idle one it would set a mark.
        // CanPick lets a marked spot through at any count, so this can't end in onPickFail.
        if (spot->IsMarked()) spot->Pick();
        spot->Release();
    }
}

KenoInstance& KenoInstance::Save() const {
    auto& snapshot = SceneObject::Create("Keno Instance").Add<KenoInstance>();
    snapshot.ticket = &ticket->Save();
    snapshot.ticket->sceneObject->SetParent(snapshot.sceneObject);
    return snapshot;
}

DESCRIBE(KenoInstance, Component, FIELDS(ticket, ballGenerator, mediator, kenoState, onReady, onPlay, onWait),
         OPERATIONS(Initialize, Play, Release, Erase))

}
