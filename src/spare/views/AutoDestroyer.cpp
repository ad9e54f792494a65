/*
 * Adds the component to the owner and sets its target in the function handed to Add.
 */
#include "spare/views/AutoDestroyer.h"

namespace Korvane {

AutoDestroyer& AutoDestroyer::ApplyChaining(SceneObject& owner, SceneObject* chainTarget) {
    return owner.Add<AutoDestroyer>([&](AutoDestroyer& added) { added.ChangeTarget(chainTarget); });
}

DESCRIBE(AutoDestroyer, Component, FIELDS(target, isInit), OPERATIONS(ChangeTarget))

}
