#include "views/timers/CommonRemainingTimerController.h"

#include "events/EventSender.h"
#include "graph/Blackboard.h"
#include "views/Element.h"

namespace Korvane {

void CommonRemainingTimerController::Restart() {
    const Ref board = Blackboard::Of(*sceneObject);
    const auto text = [&](std::string_view key) { return board->GetValue<std::string>(key); };
    Init({.textElement = static_cast<ContextElement*>(Element::Of(sceneObject).Find("Text")),
          .timeFormatKey = text("textFormatKey"),
          .outputFormatKey = text("outputFormatKey"),
          .warningFormatKey = text("outputWarningKey"),
          .expireText = text("expireText"),
          .useCommonTimer = board->GetValue<bool>("useCommonTimer"),
          .callback = Bind(this, &CommonRemainingTimerController::TellEnd)});
    StartTimer(board->GetValue<int64_t>("targetTimestamp"), board->GetValue<int64_t>("warningTimestamp"));
}

// A frame later: who hears of it may well set the next moment, and one that is over already would end at once again.
void CommonRemainingTimerController::TellEnd() {
    Blackboard* const board = Blackboard::Of(*sceneObject);
    if (!board) return;  // what it counted for goes in this very frame
    if (const std::string event = board->GetValue<std::string>("OnEndTimerEvent"); !event.empty())
        EventSender::SendEventOnCompletion(board->GetValue<Ref<SceneObject>>("caller"), {event});
}

DESCRIBE(CommonRemainingTimerController, RemainingTimerController, OPERATIONS(Restart))

}
