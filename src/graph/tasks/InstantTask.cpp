/*
 * Ends the action in the same call that does its work.
 */
#include "graph/tasks/InstantTask.h"

namespace Engine {

void InstantTask::OnExecute() {
    Perform();
    EndAction();
}

DESCRIBE(InstantTask, ActionTask)

}
