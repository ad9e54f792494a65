/*
 * Keeps errors in a queue and offers the first to a graph through its blackboard and an event.
 * Closing removes that error but does not show the next, so ShowPopup has to be called afterwards.
 */
#include "app/errors/ErrorPopupHandler.h"

#include "blackboard/BlackboardUtils.h"
#include "engine/describe/Describe.h"

namespace Korvane {

void ErrorPopupHandler::OpenError(ErrorPopupInfo info) {
    errorList.push_back(std::move(info));
    // With others waiting this offers the first one again, not the new one, which gets its turn
    // later.
    ShowPopup();
}

void ErrorPopupHandler::ShowPopup() {
    if (errorList.empty()) return;
    const ErrorPopupInfo& info = errorList.front();
    if (!handlerBB) handlerBB = handlerOwner->GetBlackboard();
    const auto set = [this](const char* key, auto value) {
        BlackboardUtils::SetOrCreateValue(handlerBB.Get(), key, std::move(value));
    };
    set("popupTitle", info.title);
    set("popupText", info.text);
    set("popupButtonText1", info.buttonText1);
    set("popupButtonText2", info.buttonText2);
    set("useXButton", info.useXButton);
    set("buttonAutoClose1", info.buttonAutoClose1);
    set("buttonAutoClose2", info.buttonAutoClose2);

    // Indexed by ErrorPopupType, so both must keep the same order. None has no event and is kept
    // out by the check below.
    static constexpr const char* EVENTS[] = {nullptr,       "OnOpenText",       "OnOpenOk", "OnOpenOkWithTitle",
                                             "OnOpenYesNo", "OnOpenSystemReset"};
    if (info.type != ErrorPopupType::None) handlerOwner->SendEvent({EVENTS[static_cast<int>(info.type)]});
}

void ErrorPopupHandler::ExecuteCallback(int buttonIndex) {
    if (errorList.empty()) return;
    const ErrorPopupInfo info = errorList.front();  // a callback may close it
    if (buttonIndex == 0) info.callback1();
    else if (buttonIndex == 1) info.callback2();
    else if (buttonIndex == 2) info.callbackX();
}

void ErrorPopupHandler::CloseErrorPopup() {
    // The callbacks are not run here; ExecuteCallback has to come before this, while the error is
    // still first.
    if (!errorList.empty()) errorList.pop_front();
}

DESCRIBE(ErrorPopupHandler, Component, FIELDS(isBlock, handlerOwner, handlerBB),
         OPERATIONS(ShowPopup, ExecuteCallback, CloseErrorPopup, ClearErrorList, Init, BloackErrorHandler))

}
