#pragma once

#include "state/rules/TimeUtils.h"
#include "ui/context/ContextElement.h"

// What the elements of the views around the games have in common.
namespace Korvane::MetaContextElementUtils {

// What an element with a countdown of its own has to know: the moments, the keys of TimeUtils::GetRemainingTimeText,
// and who gets which event at the end.
struct CommonRemainingTimer {
    int64_t targetTimestamp = 0, warningTimestamp = 0;
    std::string textFormatKey, outputFormatKey, outputWarningKey;
    std::string expireText;
    bool useCommonTimer = false;
    Ref<SceneObject> caller;
    std::string endEvent;
};
// Nothing for an element without a blackboard.
void SetCommonRemainingTimer(ContextElement& element, const CommonRemainingTimer& timer);

}
