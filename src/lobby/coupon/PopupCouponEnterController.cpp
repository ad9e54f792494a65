/*
 * Collects a coupon code and hands it over by a global event, then waits for one of two answers:
 * failure shows the popup again, success closes it.
 */
#include "engine/text/Trim.h"
#include "views/PopupView.h"

namespace Korvane {

// Takes the code of a coupon. It hides while that is redeemed, and comes back after a refusal.
class PopupCouponEnterController : public PopupView {
    OBJECT(PopupCouponEnterController)

    void OnChangeInputCode(const std::string& code) { Find("Button OK").SetBool(!code.empty()); }
    void OnRedeem() {
        GetAnimator()->SetBool("Active", false);
        // Sent after the hiding, so that OnIdle has the last word on "Active". If trimming leaves
        // nothing, the code is refused without a request.
        EventSender::SendGlobalMetaEvent({"RedeemCoupon", 0, TrimCode(Text("Input Field"))});
    }
    void OnIdle() { GetAnimator()->SetBool("Active", true); }

protected:
    void SetUp() override {
        Find("Input Field").OnChange(Act<std::string>(&PopupCouponEnterController::OnChangeInputCode));
        // The field has not changed yet, so the button is set here for an empty code.
        OnChangeInputCode("");
        OnClick("Button OK", &PopupCouponEnterController::OnRedeem);
        OnMetaEvent("OnRedeemFailure", &PopupCouponEnterController::OnIdle);
        OnMetaEvent("OnRedeemSuccess", &PopupCouponEnterController::Close);
    }
    void OnClose() override { EventSender::SendGlobalMetaEvent({"OnLeaveCoupon"}); }
};

DESCRIBE(PopupCouponEnterController, PopupView, OPERATIONS(OnRedeem, OnIdle))

}
