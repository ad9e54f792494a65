/*
 * Runs a move of the row in timed steps: the first object shrinks away, the rest slide forward,
 * and it grows again at the back. The places in targetList stay put while objectList is rotated,
 * so the same index means the same spot once a move is done. Hooks for the subclass are called
 * between the steps, and a flag keeps two moves from overlapping.
 */
#include "meta/lucky_five/LuckyFiveMoveContainerController.h"

#include "events/AsyncActionUtils.h"

namespace Korvane {

using AsyncActionUtils::ProgressiveActionCoroutine;

namespace {

Quaternion Blend(Quaternion from, Quaternion to, float part) {
    const Quaternion mixed{Lerp(from.x, to.x, part), Lerp(from.y, to.y, part), Lerp(from.z, to.z, part),
                           Lerp(from.w, to.w, part)};
    // Mixing part by part shortens a quaternion, so it is brought back to length 1: halfway from
    // (0, 0, 0, 1) to (0, 0, 1, 0) lies (0, 0, 0.5, 0.5), with a length of about 0.71.
    const float length = std::sqrt(mixed.x * mixed.x + mixed.y * mixed.y + mixed.z * mixed.z + mixed.w * mixed.w);
    return {mixed.x / length, mixed.y / length, mixed.z / length, mixed.w / length};
}

}

// A move ends with the activity of its object, which leaves the row where it was cut off.
void LuckyFiveMoveContainerController::OnEnable() {
    // A move that was cut off never gets to clear this flag, and while it is set MoveCoroutine
    // returns at once.
    isProcess = false;
    InitPosition();
    MetaGameButton::OnEnable();
}

void LuckyFiveMoveContainerController::InitPosition() const {
    for (size_t i = 0; i < objectList.size(); ++i) objectList[i]->transform = targetList.at(i)->transform;
}

Routine LuckyFiveMoveContainerController::MoveCoroutine() {
    if (std::exchange(isProcess, true)) co_return;
    co_await MoveProcess();
    isProcess = false;
}

Routine LuckyFiveMoveContainerController::MoveProcess() {
    const Ref first = objectList.front();
    const Transform front = targetList.front()->transform, back = targetList.back()->transform;
    const auto scaleFirst = [first](Vector3 from, Vector3 to) {
        return [=](float part) { first->transform.scale = Lerp(from, to, std::min(part, 1.0f)); };
    };
    co_await ProgressiveActionCoroutine(disappearTime, {}, scaleFirst(front.scale, {}), {});
    first->transform = back;
    // The copy of the back place brings its full scale along, which would show the object before
    // it is to grow.
    first->transform.scale = {};
    first->SetIndex(static_cast<int>(first->GetParent()->GetChildren().size()) - 1);
    RemoveFirstContainer(*first);

    const auto follow = [this](float part) {
        part = std::min(part, 1.0f);
        for (size_t i = 1; i < objectList.size(); ++i) {
            const Transform &from = targetList[i]->transform, &to = targetList[i - 1]->transform;
            objectList[i]->transform = {Lerp(from.position, to.position, part), Blend(from.rotation, to.rotation, part),
                                        Lerp(from.scale, to.scale, part)};
        }
    };
    co_await ProgressiveActionCoroutine(moveTime, {}, follow, {});
    // A, B, C becomes B, C, A. RemoveFirstContainer has seen the old order, while the hooks from
    // here on see the new one.
    std::ranges::rotate(objectList, objectList.begin() + 1);
    AddLastContainer(*first);

    co_await ProgressiveActionCoroutine(appearTime, {}, scaleFirst({}, back.scale), {});
    MoveComplete(*first);
    co_await Seconds(waitOpenTime);
    OpenComplete();
}

DESCRIBE(LuckyFiveMoveContainerController, MetaGameButton,
         FIELDS(targetList, objectList, appearTime, disappearTime, moveTime, waitOpenTime),
         OPERATIONS(InitPosition, MoveCoroutine))

}
