#pragma once

#include "core/singleton/WeakComponentSingleton.h"

namespace Korvane {

// Records whether the player allows advertisers to follow him, on a device that asks him.
class IDFAHelper : public WeakComponentSingleton<IDFAHelper> {
    OBJECT(IDFAHelper)

    // The context in which his answer is reported; a new one when it is empty.
    void GetIDFAResult(const std::string& contextID);

private:
    void OnIDFAResult(const std::string& result);

    std::string biContextID;
};

}
