#pragma once

#include <deque>

#include "core/singleton/WeakComponentSingleton.h"
#include "graph/GraphOwner.h"

namespace Korvane {

enum class ErrorPopupType { None, TextOnly, OK, OkWithTitle, YesNo, SystemReset };

struct ErrorPopupInfo {
    ErrorPopupType type = ErrorPopupType::None;
    std::string title;
    std::string text;
    std::string buttonText1;
    std::string buttonText2;
    bool useXButton = false;
    bool buttonAutoClose1 = true;  // the button also closes the popup
    bool buttonAutoClose2 = true;
    Callback<void()> callback1;
    Callback<void()> callback2;
    Callback<void()> callbackX;
};

// The errors that the player has to hear of, one after the other. A graph shows them: it gets the texts in its
// blackboard and an event for the kind of popup, and calls the operations here.
class ErrorPopupHandler : public WeakComponentSingleton<ErrorPopupHandler> {
    OBJECT(ErrorPopupHandler)

    bool isBlock = false;
    Ref<GraphOwner> handlerOwner;
    Ref<Blackboard> handlerBB;  // the owner's unless it is set

    void OpenError(ErrorPopupInfo info);

    // Shows the first error that is left.
    void ShowPopup();
    // What the buttons do: 0 is the first one, 1 the second, 2 the one that closes.
    void ExecuteCallback(int buttonIndex);
    void CloseErrorPopup();
    void ClearErrorList() { errorList.clear(); }
    void Init() { isBlock = false; }
    void BloackErrorHandler() { isBlock = true; }

private:
    std::deque<ErrorPopupInfo> errorList;  // the first one is on show
};

}
