#include "views/timers/EventTags.h"

#include "app/objects/MetaStringDefine.h"
#include "views/timers/EventTagController.h"

namespace Korvane {

MetaContextElementUtils::CommonRemainingTimer CountdownTo(int64_t endTimestamp) {
    return {.targetTimestamp = endTimestamp,
            .textFormatKey = MetaStringDefine::TIME_FORMAT_HHMMSS_TOTALHOUR,
            .expireText = "Ended",
            .useCommonTimer = true};
}

void ShowEventTag(Element tag, int64_t endTimestamp, std::vector<std::string> texts) {
    if (const auto controller = tag.Get<EventTagController>())
        controller->Initialize({.timer = CountdownTo(endTimestamp), .textList = std::move(texts), .changeDelay = 4});
}

}
