#pragma once

#include <deque>

#include "core/singleton/WeakComponentSingleton.h"
#include "graph/runtime/GraphOwner.h"

namespace RedoDoror {

enum class ErrorPopupType { None, TextOnly, OK, OkWithTitle, YesNo, SystemReset };
ENUM_NAMES(ErrorPopupType, None, TextOnly, OK, OkWithTitle, YesNo, SystemReset)

struct ErrorPopupInfo {
    ErrorPopupType type = ErrorPopupType::None;
    std::string title;
    std::string text;
    std::string buttonText1;
    std::string buttonText2;
    bool useXButton = false;
    bool buttonAutoClose1 = true;  // the button closes the popup too
    bool buttonAutoClose2 = true;
    Callback<void()> callback1;
    Callback<void()> callback2;
    Callback<void()> callbackX;
};

// Tells the player of errors, one after the other. Their popup is content: a graph shows the first one that waits,
// calls back with the button that the player presses, closes the error and asks for the next one.
class ErrorPopupHandler : public WeakComponentSingleton<ErrorPopupHandler> {
    OBJECT(ErrorPopupHandler)

    bool isBlock = false;
    Ref<GraphOwner> handlerOwner;
    Ref<BlackboardHolder> handlerBB;

    void OpenError(ErrorPopupInfo info);

    void ShowPopup();
    // 0 is the first button, 1 the second one, 2 the one that closes.
    void ExecuteCallback(int buttonIndex);
    void CloseErrorPopup();
    void ClearErrorList() { errorList.clear(); }
    void Init() { isBlock = false; }
    void BloackErrorHandler() { isBlock = true; }

private:
    std::deque<ErrorPopupInfo> errorList;
};

}
