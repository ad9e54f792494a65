/*
 * Keeps a waiting message moving while a payment is pending, and passes the player's wish to stop
 * on to its owner before it closes.
 */
#include "shop/purchase/PopupWaitPendingPurchaseController.h"

#include "core/text/StringTableUtils.h"

namespace Korvane {

void PopupWaitPendingPurchaseController::SetUp() {
    OnClick("Button Close", &PopupWaitPendingPurchaseController::OnCancel);
    LoadingTextCoroutine();
}

Routine PopupWaitPendingPurchaseController::LoadingTextCoroutine() {
    const std::string message = StringTableUtils::GetGlobalText("POPUP_PURCHASE_PENDING_MESSAGE_TEXT");
    // The count goes 1, 2, 3 and back to 1, as 3 % 3 + 1 is 1.
    for (size_t dots = 1;; dots = dots % 3 + 1) {
        SetText("Text", message + std::string(dots, '.'));
        co_await Seconds(commaChangeDelay);
    }
}

void PopupWaitPendingPurchaseController::OnCancel() {
    // The callback must have been set before. It is taken out of the member and runs once; on a
    // popup that is already closed, a further click does nothing to the purchase.
    if (!IsClosed()) std::exchange(cancelCallback, nullptr)();
    Close();
}

DESCRIBE(PopupWaitPendingPurchaseController, PopupView, FIELDS(commaChangeDelay), OPERATIONS(OnCancel))

}
