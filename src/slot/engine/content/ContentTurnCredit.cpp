#include "slot/engine/content/ContentTurnCredit.h"

#include "core/events/MessageDispatcher.h"
#include "core/text/FormatUtility.h"

namespace RedoDoror {

std::string ContentTurnCredit::Format(int64_t number) const { return FormatUtility::CommaNumberFormat(number); }

void ContentTurnCredit::OnArrived() { MessageDispatcher::Dispatch("OnCreditEvent", {"UpdatedTurnCredit"}); }

DESCRIBE(ContentTurnCredit, CountUp, FIELDS(extraTimeY))

}
