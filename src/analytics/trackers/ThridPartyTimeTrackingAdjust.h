#pragma once

#include "core/singleton/WeakComponentSingleton.h"

namespace Korvane {

// A partner rewards those who came by its link for the time that they play. Once on, it stays on in later runs.
class ThridPartyTimeTrackingAdjust : public RedoDoror::WeakComponentSingleton<ThridPartyTimeTrackingAdjust> {
    OBJECT(ThridPartyTimeTrackingAdjust)

    static void EnableTracking(std::string_view linkName);

    void Initialize();
    // For developers: on above 0, else off.
    void TestMistPlayInstallButton(int value);

private:
    void CreateEventSender();

    bool shouldMistplayTrack = false;
};

}
