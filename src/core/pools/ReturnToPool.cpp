#include "core/pools/PooledObject.h"

namespace RedoDoror {

// Gives the pooled object beside it back a while after it appeared.
class ReturnToPool : public Component {
    OBJECT(ReturnToPool)

    float delay = 1;

    void OnEnable() override { Wait(); }

private:
    Routine Wait() {
        co_await Seconds(delay);
        Ref(Get<PooledObject>())->ReturnToPool();
    }
};

DESCRIBE(ReturnToPool, Component, FIELDS(delay))

}
