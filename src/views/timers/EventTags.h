#pragma once

#include "views/Element.h"
#include "views/MetaContextElementUtils.h"

// How the time that is left is told nearly everywhere: in days, on the last day by the second, and then "Ended".
namespace Korvane {

MetaContextElementUtils::CommonRemainingTimer CountdownTo(int64_t endTimestamp);
// For an element with an EventTagController. Its texts take turns with the time.
void ShowEventTag(Element tag, int64_t endTimestamp, std::vector<std::string> texts = {});

}
