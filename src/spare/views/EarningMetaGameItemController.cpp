/*
 * Runs the end of an item's flight: a wait, the trigger if there is an animator, and the removal
 * after a second wait.
 */
#include "spare/views/EarningMetaGameItemController.h"

namespace Korvane {

Routine EarningMetaGameItemController::Disappear() {
    co_await Seconds(flyingTime);
    if (Animator* const animator = GetAnimator()) animator->SetTrigger("Collect");
    // A negative time keeps the object too.
    if (destroyWaitTime <= 0) co_return;
    co_await Seconds(destroyWaitTime);
    Destroy(*sceneObject);
}

DESCRIBE(EarningMetaGameItemController, View, FIELDS(flyingTime, destroyWaitTime))

}
