/*
 * Marks the answer as the start of a ticketed bonus, has it deserialized in place, and writes the
 * ticket id last, so that the deserialized contents can't replace it.
 */
#include "state/games/TicketBonus.h"

#include "blackboard/BlackboardUtils.h"
#include "blackboard/contents/ContentsSerializer.h"

namespace Korvane::BlackboardQueryUtils {

void ReadTicketBonus(Blackboard* bonus, int ticketId) {
    BlackboardUtils::SetOrCreateValue(bonus, "requestType", static_cast<int>(ContentsRequestType::TicketedBonusStart));
    ContentsSerializer::Deserialize(bonus, true);
    BlackboardUtils::SetOrCreateValue(bonus, "ticketId", ticketId);
}

}
