/*
 * Lists the fields by which the spin timing types are described.
 */
#include "core/spin/SpinSequenceSource.h"

namespace RedoDoror {

DESCRIBE_RECORD(SpinSequenceData, FIELDS(spinDelay, reelStopDelays, reelStopConditions))
DESCRIBE(SpinSequenceSource, Asset, FIELDS(type))

}
