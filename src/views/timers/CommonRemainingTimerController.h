#pragma once

#include "views/timers/RemainingTimerController.h"

namespace Korvane {

// The countdown of the template "Remaining Timer": it shows in its "Text" what SetCommonRemainingTimer has written into
// its blackboard, and tells the caller of its end.
class CommonRemainingTimerController : public RemainingTimerController {
    OBJECT(CommonRemainingTimerController)

    // After its blackboard has changed.
    void Restart();

private:
    void TellEnd();
};

}
