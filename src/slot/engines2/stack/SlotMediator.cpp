#include "slot/engines2/stack/SlotMediator.h"

#include "slot/engines2/stack/SpinOutputExpectationSubset.h"

namespace RedoDoror {

int SlotMediator::GetReelIndex(ReelInstance& reel) const {
    return instance ? instance->layers.at(reel.z).reels.IndexOf(&reel) : -1;
}

DESCRIBE(ReelInstance, Component, FIELDS(z))
DESCRIBE(SlotMediator, Asset)
DESCRIBE_RECORD(SlotLayer, FIELDS(reels))
DESCRIBE(SlotInstance, Component, FIELDS(mediator, layers))
DESCRIBE(SpinOutputExpectationSubset, Asset)

}
