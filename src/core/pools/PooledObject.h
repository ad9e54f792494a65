#pragma once

#include "core/pools/ObjectPool.h"

namespace RedoDoror {

// On a copy that belongs to a pool.
class PooledObject : public Component {
    OBJECT(PooledObject)

    Ref<ObjectPool> pool;

    // Destroys it when the pool is gone.
    virtual void ReturnToPool();
    virtual void WaitAndReturnToPool(float seconds) { CallLater("ReturnToPool", seconds); }

private:
    friend class ObjectPool;
    bool isWaiting = false;  // in the pool
};

}
