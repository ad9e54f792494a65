#include "views/effects/Suspense.h"

#include "blackboard/MainBlackboard.h"
#include "events/EventSender.h"
#include "state/StateValue.h"

namespace Korvane {

namespace {

constexpr BlackboardQueryUtils::StateValue<bool> BARS_COUNT{"/isPossibleUpdateNavi"};

}

Suspense::Suspense() { BARS_COUNT.Set(false); }

Suspense::~Suspense() {
    if (!MainBlackboard::Instance()) return;
    BARS_COUNT.Set(true);
    for (const char* const event : {"UpdateNaviCredit", "UpdateNaviGem"})
        EventSender::SendGlobalEvent("OnCreditEvent", {event});
}

}
