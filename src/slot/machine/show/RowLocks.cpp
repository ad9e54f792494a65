/*
 * Covers the closed upper rows with copies of one template and opens them from the lowest up.
 * `first` is the first open row: Show sets it, and Open counts it down lock by lock.
 */
#include "slot/machine/show/RowLocks.h"

#include "core/objects/RedoDororSceneObject.h"
#include "engine/ui/layout/Rectangle.h"
#include "slot/engine/sound/GSManager.h"
#include "slot/machine/ReelWindow.h"

namespace ZaruDovido::Slot {

void RowLocks::Show(int firstRow) {
    const int rows = sceneObject->GetAbove<ReelWindow>()->data().row;
    // Veils are made once and kept, so a later call adds only those still lacking.
    while (std::ssize(locks) < firstRow) {
        const auto row = static_cast<float>(locks.size()), height = 1.0f / static_cast<float>(rows);
        SceneObject& made = RedoDororSceneObject::ShowCopy(*lock->sceneObject);
        // Anchors count from the bottom but rows from the top: of 4 rows, row 1 spans 0.5 to 0.75.
        Ref(made.Get<Rectangle>())->SetAnchors({0, 1 - (row + 1) * height}, {1, 1 - row * height});
        locks.emplace_back(made.Get<Animator>());
    }
    for (int row = 0; row < std::ssize(locks); ++row) {
        locks[row]->sceneObject->SetActive(false);  // those that are open already are locked anew
        locks[row]->sceneObject->SetActive(row < firstRow);
    }
    first = firstRow;
}

Routine RowLocks::Open(int firstRow) {
    while (first > firstRow) {
        locks.at(--first)->SetTrigger("Unlock");
        GSManager::Play("Row Unlock");
        if (first == 0) frame->SetTrigger("Win");
        co_await Seconds(0.5f);
    }
}

DESCRIBE(RowLocks, Component, FIELDS(lock, frame))

}
