#include "core/events/MessageDispatcher.h"
#include "core/text/StringTableUtils.h"
#include "graph/runtime/tasks/ActionTask.h"
#include "net/ErrorPopupHandler.h"

namespace RedoDoror::Tasks::Actions {

using Korvane::ErrorPopupHandler, Korvane::ErrorPopupInfo, Korvane::ErrorPopupType;

namespace {

// Tells the player something, and ends when the button is pressed.
class OpenCommonErrorPopup : public ActionOn<SceneObject> {
    OBJECT(OpenCommonErrorPopup)

    Parameter<std::string> textString;
    Parameter<std::string> titleString;
    Parameter<std::string> buttonString;
    Parameter<bool> useXbutton;

    std::string info() const override { return "Open Common Error Popup"; }

protected:
    void OnExecute() override {
        ErrorPopupHandler::Instance()->OpenError({.type = ErrorPopupType::OK,
                                                  .title = titleString,
                                                  .text = textString,
                                                  .buttonText1 = buttonString,
                                                  .useXButton = useXbutton,
                                                  .callback1 = Bind(this, &OpenCommonErrorPopup::Finish)});
    }

private:
    void Finish() { EndAction(); }
};
DESCRIBE(OpenCommonErrorPopup, ActionTask, FIELDS(textString, titleString, buttonString, useXbutton))

// An error of which the app knows the text.
ErrorPopupInfo MakeError(ErrorPopupType type, std::string_view key) {
    return {.type = type,
            .text = StringTableUtils::GetString(StringTableType::Global, key),
            .buttonText1 = StringTableUtils::GetString(StringTableType::Global, "BUTTON_OKAY")};
}

class OpenLobbySessionExpiredPopup : public ActionTask {
    OBJECT(OpenLobbySessionExpiredPopup)

    std::string info() const override { return "Open lobby session expired Popup"; }

protected:
    void OnExecute() override {
        ErrorPopupHandler::Instance()->OpenError(MakeError(ErrorPopupType::SystemReset, "ERROR_SESSION_EXPIRED"));
        EndAction();
    }
};
DESCRIBE(OpenLobbySessionExpiredPopup, ActionTask)

// The player then leaves the game.
class OpenNotInRoomPopup : public ActionTask {
    OBJECT(OpenNotInRoomPopup)

    std::string info() const override { return "Open not in room Popup"; }

protected:
    void OnExecute() override {
        ErrorPopupInfo error = MakeError(ErrorPopupType::OK, "ERROR_NOT_EXIST_ROOM");
        error.callback1 = [] { MessageDispatcher::Dispatch("OnContentEvent", {"LeaveGame"}); };
        ErrorPopupHandler::Instance()->OpenError(std::move(error));
        EndAction();
    }
};
DESCRIBE(OpenNotInRoomPopup, ActionTask)

}

}
