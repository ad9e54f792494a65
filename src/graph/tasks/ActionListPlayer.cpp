/*
 * Plays its action list step by step, from its own updates after Play or by hand through Step.
 * Every end passes through Finish, which stops the updates and tells the caller.
 */
#include "graph/tasks/ActionListPlayer.h"

namespace Engine {

void ActionListPlayer::OnEnable() {
    SetCalled(Moment::Update, playing);
    if (playOnEnable) Play();
}

void ActionListPlayer::OnDisable() { Stop(); }

void ActionListPlayer::OnUpdate() { Step(); }

void ActionListPlayer::Play(Callback<void(bool)> finished) {
    Stop();
    onFinished = std::move(finished);
    if (Step() == Status::Running) SetCalled(Moment::Update, true);
}

Status ActionListPlayer::Step() {
    playing = true;
    const Status status = list->Execute(this, Blackboard::Above(*sceneObject));
    // The list may have stopped this player during the step; then Finish has already run.
    if (status != Status::Running && playing) Finish(status == Status::Success);
    return status;
}

Status ActionListPlayer::Skip() {
    if (!skippable) return Status::Running;
    list->Skip(this, Blackboard::Above(*sceneObject));
    if (playing) Finish(true);
    return Status::Success;
}

void ActionListPlayer::Stop() {
    if (!playing) return;
    list->Stop();
    Finish(false);
}

void ActionListPlayer::Finish(bool success) {
    playing = false;
    SetCalled(Moment::Update, false);
    // Taken out before the call, so that the callback may start another play with its own
    // callback.
    std::exchange(onFinished, {})(success);
}

DESCRIBE(ActionListPlayer, Component, FIELDS(list, playOnEnable, skippable), OPERATIONS(Skip, Stop))

}
