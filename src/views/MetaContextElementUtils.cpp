#include "views/MetaContextElementUtils.h"

#include "blackboard/BlackboardUtils.h"
#include "engine/object/SceneObject.h"

namespace Korvane {

void MetaContextElementUtils::SetCommonRemainingTimer(ContextElement& element, const CommonRemainingTimer& timer) {
    Blackboard* const board = Blackboard::Of(*element.sceneObject);
#define WRITE(field_) BlackboardUtils::SetOrCreateValue(board, #field_, timer.field_);
    ENGINE_EACH(WRITE, targetTimestamp, warningTimestamp, textFormatKey, outputFormatKey, outputWarningKey, expireText,
                useCommonTimer)
#undef WRITE
    BlackboardUtils::SetOrCreateValue(board, "_initTimer", true);
    if (!timer.caller) return;
    if (!timer.endEvent.empty()) BlackboardUtils::SetOrCreateValue(board, "OnEndTimerEvent", timer.endEvent);
    BlackboardUtils::SetOrCreateValue(board, "caller", timer.caller);
}

}
