#include "events/EventBehaviour.h"

namespace Korvane {

namespace {

// For content that answers events beside it by itself.
class EarlyAccessController : public EventBehaviour {
    OBJECT(EarlyAccessController)
};
DESCRIBE(EarlyAccessController, EventBehaviour)

}

}
