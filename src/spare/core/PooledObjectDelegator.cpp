/*
 * Swaps the pooled object that a view holds; returning it when none is held does nothing.
 */
#include "spare/core/PooledObjectDelegator.h"

namespace RedoDoror {

void PooledObjectDelegator::GetObject(ObjectPool* pool, SceneObject* anchor) {
    ReturnToPool();
    delegator = Ref(pool)->GetObject(true);
    delegator->sceneObject->SetParent(anchor, false);
}

void PooledObjectDelegator::ReturnToPool() {
    // The field is emptied first, so a second call finds nothing to return.
    if (const Ref<PooledObject> held = std::exchange(delegator, nullptr)) held->ReturnToPool();
}

DESCRIBE(PooledObjectDelegator, Component, OPERATIONS(ReturnToPool))

}
