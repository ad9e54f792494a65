#pragma once

#include "core/singleton/WeakComponentSingleton.h"
#include "engine/base/Dictionary.h"

namespace Korvane {

// The device's service for app analytics. It hears the events that the attribution service has tokens for.
class FIREventManager : public RedoDoror::WeakComponentSingleton<FIREventManager> {
    OBJECT(FIREventManager)

    static void SendEvent(const std::string& eventName);
    void Initialize(const Dictionary<std::string, std::string>& eventTokens) { eventTokenDict = eventTokens; }

private:
    Dictionary<std::string, std::string> eventTokenDict;
};

}
