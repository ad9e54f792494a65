#include "slot/engine/tasks/CellTask.h"

namespace RedoDoror::Tasks::Actions {

DESCRIBE(SlotMachineTask, ActionTask, FIELDS(slotMachine))

namespace Contents {

DESCRIBE(CellTask, SlotMachineTask, FIELDS(cell))

}

}
