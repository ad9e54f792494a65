/*
 * Forwards an event by its name, never its token; the dictionary merely decides which names pass,
 * checked before colons are replaced.
 */
#include "analytics/trackers/FIREventManager.h"

#include "device/NativeHelper.h"

namespace Korvane {

void FIREventManager::SendEvent(const std::string& eventName) {
    if (!Instance() || !Instance()->eventTokenDict.Contains(eventName)) return;
    std::string name = eventName;
    std::ranges::replace(name, ':', '_');  // the service takes no colon
    NativeHelper::SendFIREvent(name);
}

DESCRIBE(FIREventManager, Component)

}
