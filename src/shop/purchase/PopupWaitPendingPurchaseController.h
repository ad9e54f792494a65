#pragma once

#include "views/PopupView.h"

namespace Korvane {

// Stands in front of the game while the store waits for a payment. Its owner closes it with the store's final answer.
class PopupWaitPendingPurchaseController : public PopupView {
    OBJECT(PopupWaitPendingPurchaseController)

    float commaChangeDelay = 1;

    // For when the player doesn't want to wait.
    void SetCalcenCallback(Callback<void()> callback) { cancelCallback = std::move(callback); }
    void OnCancel();

private:
    void SetUp() override;
    Routine LoadingTextCoroutine();

    Callback<void()> cancelCallback;
};

}
