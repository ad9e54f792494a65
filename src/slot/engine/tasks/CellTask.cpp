/*
 * Describes the machine task and the cell task with their fields.
 */
#include "slot/engine/tasks/CellTask.h"

namespace RedoDoror::Tasks::Actions {

DESCRIBE(SlotMachineTask, InstantTask, FIELDS(slotMachine))

namespace Contents {

DESCRIBE(CellTask, SlotMachineTask, FIELDS(cell))

}

}
