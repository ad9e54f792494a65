/*
 * Builds feed entries on the client and announces them with the global event OnLocalFeedEvent.
 * Each sender picks a type and its values, and SendLocalFeed puts them on a fresh blackboard that
 * travels with the event.
 */
#include "state/rules/MetaFeedUtils.h"

#include <fmt/format.h>

#include "blackboard/BlackboardTree.h"
#include "events/EventSender.h"

namespace Korvane::MetaFeedUtils {

namespace {

void SendLocalFeed(LocalFeedEventType type, std::initializer_list<std::pair<const char*, Value>> values = {}) {
    Blackboard* const feed = BlackboardUtils::CreateBlackboard("Poll");  // belongs to who listens
    feed->SetValue("localFeedEventType", type);
    // Filled in before the event goes out, so that listeners find a complete entry.
    for (const auto& [key, value] : values) feed->SetValue(key, value);
    EventSender::SendGlobalEvent("OnLocalFeedEvent", {Value(type).Text(), 0, Ref(feed)});
}

}

// The message is only the length of time, since it lands inside the sentence: "10 minutes" gives
// "maintenance in 10 minutes."
void SendMaintenanceFeed(const std::string& message) {
    const std::string notice = fmt::format(
        "Our app will undergo maintenance in {}.<br>Sorry for the interruption. We will be back soon!", message);
    SendLocalFeed(LocalFeedEventType::MAINTENANCE, {{"id", int64_t{0}}, {"isHighlighted", true}, {"message", notice}});
}

void SendDidaRuvevozFeed(const std::string& message) {
    SendLocalFeed(LocalFeedEventType::DIDARUVEVOZ,
                  {{"id", int64_t{0}}, {"isHighlighted", false}, {"message", message}});
}

void SendClubArenaRevenge(const std::string& message) {
    SendLocalFeed(LocalFeedEventType::CLUBARENA_REVENGE, {{"message", message}});
}

void SendClubArenaReward() { SendLocalFeed(LocalFeedEventType::CLUBARENA_REWARD); }

void SendClubArenaStart() { SendLocalFeed(LocalFeedEventType::CLUBARENA_START); }

}
