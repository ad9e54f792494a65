/*
 * Holds only the description of the class; its default finalizing ends at once.
 */
#include "views/metagames/PassiveMetaSystemInstance.h"

namespace Korvane {

DESCRIBE(PassiveMetaSystemInstance, EventBehaviour)

}
