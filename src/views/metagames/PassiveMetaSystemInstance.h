#pragma once

#include "events/EventBehaviour.h"

namespace Korvane {

// What a feature does for as long as its timed event is on, whichever scene shows. PassiveMetaSystemManager makes it.
class PassiveMetaSystemInstance : public EventBehaviour {
    OBJECT(PassiveMetaSystemInstance)

    // Its event has ended, or given way to another. It is destroyed when this has.
    virtual Routine FinalizeMetaSystemCoroutine() { co_return; }
};

}
