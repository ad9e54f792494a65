#pragma once

#include <set>

#include "core/singleton/WeakComponentSingleton.h"

namespace Korvane {

// Lets the game go on in a small window when the player leaves it: while something asks for that, and both the server
// and his settings allow it. It stands beside NativeHelper.
class PIPManager : public WeakComponentSingleton<PIPManager> {
    OBJECT(PIPManager)

    void SetPipState(const std::string& key, bool enable);
    // After the settings have changed.
    void UpdatePipState();

private:
    void OnChangePipMode(const std::string& isSmall);

    std::set<std::string> requests;
};

}
