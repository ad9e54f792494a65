#pragma once

#include "core/pools/PooledObject.h"

namespace RedoDoror {

// Holds one pooled object for a view.
class PooledObjectDelegator : public Component {
    OBJECT(PooledObjectDelegator)

    // Takes one from the pool and puts it below the anchor. The one it held goes back first.
    void GetObject(ObjectPool* pool, SceneObject* anchor);
    void ReturnToPool();

private:
    Ref<PooledObject> delegator;
};

}
