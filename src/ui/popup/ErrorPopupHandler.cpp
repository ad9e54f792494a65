/*
 * Queues errors and shows the one at the front. ShowPopup writes that entry to the blackboard and
 * sends the event for its type. ExecuteCallback and CloseErrorPopup work on the front entry too,
 * so a button's callback has to run before its error is closed. Closing only removes the entry;
 * the next one appears when ShowPopup is called again.
 */
#include "ui/popup/ErrorPopupHandler.h"

#include "blackboard/BlackboardUtils.h"

namespace RedoDoror {

namespace {

std::string_view OpeningEvent(ErrorPopupType type) {
    switch (type) {
    case ErrorPopupType::None: break;
    case ErrorPopupType::TextOnly: return "OnOpenText";
    case ErrorPopupType::OK: return "OnOpenOk";
    case ErrorPopupType::OkWithTitle: return "OnOpenOkWithTitle";
    case ErrorPopupType::YesNo: return "OnOpenYesNo";
    case ErrorPopupType::SystemReset: return "OnOpenSystemReset";
    }
    return {};
}

}

void ErrorPopupHandler::OpenError(ErrorPopupInfo info) {
    errorList.push_back(std::move(info));
    ShowPopup();
}

void ErrorPopupHandler::ShowPopup() {
    if (errorList.empty()) return;
    const ErrorPopupInfo& shown = errorList.front();
    Blackboard* const board = &handlerBB->GetBlackboard();
    BlackboardUtils::SetOrCreateValue(board, "popupTitle", shown.title);
    BlackboardUtils::SetOrCreateValue(board, "popupText", shown.text);
    BlackboardUtils::SetOrCreateValue(board, "popupButtonText1", shown.buttonText1);
    BlackboardUtils::SetOrCreateValue(board, "popupButtonText2", shown.buttonText2);
    BlackboardUtils::SetOrCreateValue(board, "useXButton", shown.useXButton);
    BlackboardUtils::SetOrCreateValue(board, "buttonAutoClose1", shown.buttonAutoClose1);
    BlackboardUtils::SetOrCreateValue(board, "buttonAutoClose2", shown.buttonAutoClose2);
    // Sent last, so that whoever receives the event finds the values already written. A type
    // without an event sends nothing.
    if (const auto event = OpeningEvent(shown.type); !event.empty()) handlerOwner->SendEvent({std::string(event)});
}

void ErrorPopupHandler::ExecuteCallback(int buttonIndex) {
    if (errorList.empty()) return;
    const ErrorPopupInfo& shown = errorList.front();
    // These are copies, so a callback that closes its own error doesn't destroy itself while it
    // runs. Index 2 is the X button, and others out of range do nothing.
    const Callback<void()> callbacks[] = {shown.callback1, shown.callback2, shown.callbackX};
    if (buttonIndex >= 0 && buttonIndex < 3) callbacks[buttonIndex]();
}

void ErrorPopupHandler::CloseErrorPopup() {
    if (!errorList.empty()) errorList.pop_front();
}

DESCRIBE(ErrorPopupHandler, Component, FIELDS(isBlock, handlerOwner, handlerBB),
         OPERATIONS(ShowPopup, ExecuteCallback, CloseErrorPopup, ClearErrorList, Init, BloackErrorHandler))

}
