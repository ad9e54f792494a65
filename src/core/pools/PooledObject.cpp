/*
 * Gives a copy back through its own link to the pool, so its user needn't know the pool.
 */
#include "core/pools/PooledObject.h"

#include "engine/base/Log.h"

namespace RedoDoror {

void PooledObject::ReturnToPool() {
    if (pool) return pool->AddObject(*this);
    Log::Warning("PooledObject has not pool.");
    Destroy(*sceneObject);
}

DESCRIBE(PooledObject, Component, OPERATIONS(ReturnToPool, WaitAndReturnToPool))

}
