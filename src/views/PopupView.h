#pragma once

#include "views/View.h"

namespace Korvane {

// The view of a popup. It holds the back button while it is open, and its "Button Close", if it has one, closes it.
//
//     Routine CouponPopup::Redeem() {
//         const auto answer = co_await Ask(KorvaneClientAPI::CouponRedeem, {.code = Text("Input Field")});
//         if (answer) Close();
//     }
class PopupView : public View {
    OBJECT(PopupView)

    // Leaves the stack and tells its caller by "OnCalleeCallback", at once; it is destroyed when its motion "Close" has
    // ended. Only the first call counts.
    void Close() { CloseWith({}); }
    void CloseWith(const Value& answer);
    bool IsClosed() const { return outcome->has_value(); }

    // Waits until a popup of any kind is closed or gone. None unless it was closed with an answer.
    static Task<Value> AnswerOf(Ref<SceneObject> popup);
    // The same with one that nobody has asked for: the first clicks go to what lies behind it.
    static Task<Value> AnswerOfUnasked(Ref<SceneObject> popup);
    // Waits likewise, and tells whether he has seen it out or answered it. What has gone with its screen before that is
    // still news, which whoever holds it tells again.
    static Task<bool> IsSeenOut(Ref<SceneObject> popup);
    static Task<bool> IsSeenOutUnasked(Ref<SceneObject> popup);

    void OnCreate() override;

protected:
    // What the back button does while it is on top: the same as "Button Close", if the player sees one.
    virtual void OnBack();
    // Before it leaves, however it was asked to.
    virtual void OnClose() {}

private:
    void PressBack();

    const std::shared_ptr<std::optional<Value>> outcome = std::make_shared<std::optional<Value>>();  // outlives it
};

}
