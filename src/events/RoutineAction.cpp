/*
 * Runs an action to its end and keeps its exceptions from the awaiting loop: a cancellation passes
 * silently, others are logged. An action that has ended at once is not awaited.
 */
#include "events/RoutineAction.h"

#include "engine/object/Component.h"
#include "engine/object/Guard.h"

namespace Korvane {

Routine RunToEnd(Component* agent, std::function<Routine()> begin) {
    try {
        const Routine action = begin();
        if (action.Start(agent).IsRunning()) co_await action;
    } catch (const Cancelled&) {
    } catch (...) {
        LogFailure(*agent);
    }
}

}
