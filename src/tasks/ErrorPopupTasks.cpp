/*
 * These graph tasks put error popups on the screen. One takes its title, text and button from
 * graph parameters and keeps running until the popup's callback ends it, so the branch behind it
 * waits for the player. The other two open a popup with fixed contents and are done at once, so
 * the graph goes on while that popup may still be open.
 */
#include "app/errors/ErrorPopupHandler.h"
#include "app/errors/GlobalErrorHandler.h"
#include "core/text/StringTableUtils.h"
#include "graph/tasks/ActionTask.h"
#include "graph/tasks/InstantTask.h"

namespace RedoDoror::Tasks::Actions {

using Korvane::ErrorPopupHandler, Korvane::ErrorPopupType;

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
        // This returns with the action still running. The bound callback is the only way here to
        // EndAction, so the task object has to live for as long as the popup can call back.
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

class OpenLobbySessionExpiredPopup : public InstantTask {
    OBJECT(OpenLobbySessionExpiredPopup)

    std::string info() const override { return "Open lobby session expired Popup"; }

protected:
    void Perform() override {
        // No callback is passed, so this task never learns of the button; what happens on the
        // press is left to the handler and the SystemReset type.
        ErrorPopupHandler::Instance()->OpenError({.type = ErrorPopupType::SystemReset,
                                                  .text = StringTableUtils::GetGlobalText("ERROR_SESSION_EXPIRED"),
                                                  .buttonText1 = StringTableUtils::GetGlobalText("BUTTON_OKAY")});
    }
};
DESCRIBE(OpenLobbySessionExpiredPopup, InstantTask)

// The player then leaves the game.
class OpenNotInRoomPopup : public InstantTask {
    OBJECT(OpenNotInRoomPopup)

    std::string info() const override { return "Open not in room Popup"; }

protected:
    void Perform() override { Korvane::GlobalErrorHandler::OpenNotInRoomPopup(); }
};
DESCRIBE(OpenNotInRoomPopup, InstantTask)

}

}
