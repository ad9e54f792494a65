#include "state/rules/MetaFeedUtils.h"

#include <fmt/format.h>

#include "blackboard/BlackboardTree.h"
#include "events/EventSender.h"

namespace Korvane::MetaFeedUtils {

using namespace BlackboardUtils;

void SendMaintenanceFeed(const std::string& message) {
    Blackboard* const feed = CreateBlackboard("Poll");  // belongs to who listens
    SetOrCreateValue(feed, "localFeedEventType", LocalFeedEventType::MAINTENANCE);
    SetOrCreateValue(feed, "id", int64_t{0});
    SetOrCreateValue(feed, "isHighlighted", true);
    SetOrCreateValue(feed, "message",
                     fmt::format("Our app will undergo maintenance in {}.<br>Sorry for the interruption. We will be "
                                 "back soon!",
                                 message));
    EventSender::SendGlobalEvent("OnLocalFeedEvent", {"MAINTENANCE", 0, Ref(feed)});
}

}
