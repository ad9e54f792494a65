/*
 * Gives the counted number its written form, chosen by a field, and announces on the UI channel
 * that a count has arrived.
 */
#include "slot/engine/content/ContentCountAnimator.h"

#include "core/events/MessageDispatcher.h"
#include "core/text/FormatUtility.h"

namespace RedoDoror {

std::string ContentCountAnimator::Format(int64_t number) const {
    switch (countNumberFormat) {
    case CountFormat::SimpleNumberFormat: return FormatUtility::SimpleNumberFormat(number);
    case CountFormat::CommaNumberFormat: return FormatUtility::CommaNumberFormat(number);
    // Leaves the switch for the plain digits below, as does a value outside the enum.
    case CountFormat::NumberFormat: break;
    }
    return std::to_string(number);
}

void ContentCountAnimator::OnArrived() {
    MessageDispatcher::Dispatch("OnContentUIEvent", {"OnFinishContentCountAnimator"});
}

DESCRIBE(ContentCountAnimator, CountUp, FIELDS(countNumberFormat))

}
