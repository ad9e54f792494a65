/*
 * Registers the common base of bonuses on a stage, which adds no fields.
 */
#include "slot/machine/bonus/BonusController.h"

namespace ZaruDovido::Slot {

DESCRIBE(BonusController, MachineFeature)

}
