/*
 * Writes the turn's win with commas, reports its arrival and builds the handlers for those who
 * wait for it.
 */
#include "slot/engine/content/ContentTurnCredit.h"

#include "core/events/MessageDispatcher.h"
#include "core/text/FormatUtility.h"

namespace RedoDoror {

std::string ContentTurnCredit::Format(int64_t number) const { return FormatUtility::CommaNumberFormat(number); }

void ContentTurnCredit::OnArrived() { MessageDispatcher::Dispatch("OnCreditEvent", {"UpdatedTurnCredit"}); }

MessageDelegates::Map WhenTurnCreditShows(std::function<void()> act) {
    const auto actIfAtOnce = [act](const EventData& update) {
        // False means that the win counts up, so acting is left to "UpdatedTurnCredit".
        if (update.value.To<bool>()) act();
    };
    return {{"UpdateTurnCredit", actIfAtOnce}, {"UpdatedTurnCredit", [act](const EventData&) { act(); }}};
}

DESCRIBE(ContentTurnCredit, CountUp, FIELDS(extraTimeY))

}
