/*
 * Closes a popup once, with an answer, and lets other code wait for that answer. The link is an
 * outcome held by shared pointer: CloseWith fills it, and a waiting coroutine keeps its own
 * pointer, so it can read the answer after the popup is destroyed. A hook on failures adds a
 * WayOut to the popup around the failing object, which rewires the close and back buttons to
 * leave.
 */
#include "views/PopupView.h"

#include "engine/object/FailureHook.h"
#include "engine/object/World.h"
#include "engine/ui/canvas/CanvasGroup.h"
#include "engine/ui/control/Button.h"
#include "ui/popup/PopupManager.h"

namespace Korvane {

namespace {

constexpr std::string_view CLOSE_BUTTON = "Button Close";

bool IsOnStack(const SceneObject& object) {
    const auto* const popup = object.Get<Popup>();
    const PopupManager* const manager = PopupManager::Instance();
    return popup && manager && manager->Holds(*popup);
}

// One that hides already would show again for it.
bool PlaysClose(const Animator& animator) {
    return animator.IsActive() && animator.HasParameter("Close") && !animator.GetState().Is("Hide");
}

// Lets the player out of a popup in which something has failed, whatever it is busy with.
class WayOut : public View {
    OBJECT(WayOut)

    void OnCreate() override {
        View::OnCreate();
        const Element close = Optional(CLOSE_BUTTON);
        if (!close) return Leave();
        close.SetActive(true);
        close.SetBool(true);
        close.OnClick(Bind(this, &WayOut::Leave));
        HoldBackButton(&WayOut::Leave);
    }

private:
    void Leave() { Ref(Get<PopupView>())->Close(); }
};
DESCRIBE(WayOut, View)

void OpenWayOut(const SceneObject& place) {
    const auto* const popup = place.GetAbove<PopupView>();
    if (popup && !popup->IsClosed())
        World::RunNextFrame([popup = Ref(popup->sceneObject)] {
            // The popup may be gone by the next frame, hence the check; GetOrAdd keeps a second
            // failure from adding another WayOut.
            if (popup) popup->GetOrAdd<WayOut>();
        });
}
// Exists for its initialiser, which installs the hook during static initialisation; the comma only
// yields a value to store.
const bool LETS_OUT = (onFailureIn = OpenWayOut, true);

Task<Value> WaitForOutcome(Ref<SceneObject> popup, std::shared_ptr<std::optional<Value>> outcome) {
    while (!*outcome && popup && IsOnStack(*popup)) co_await NextFrame();
    co_return outcome->value_or(Value());
}

}

void PopupView::OnCreate() {
    View::OnCreate();
    Optional(CLOSE_BUTTON).OnClick(Bind(this, &PopupView::Close));
    HoldBackButton(&PopupView::PressBack);
}

void PopupView::PressBack() {
    if (!CanvasGroup::AllowsInput(*sceneObject) || CanvasGroup::IsDeaf(*sceneObject)) return;
    if (!IsOnStack(*sceneObject) || PopupManager::Instance()->Peek() == Get<Popup>()) OnBack();
}

void PopupView::OnBack() {
    // A close button that exists but is hidden makes back do nothing. The search for a lone button
    // is for popups without one, and with two buttons nothing is pressed.
    if (const Element close = Optional(CLOSE_BUTTON)) {
        if (close.GetObject()->IsActiveInScene()) close.Click();
    } else if (const auto buttons = sceneObject->GetAllBelow<Button>(); buttons.size() == 1) {
        buttons[0]->Click();
    }
}

void PopupView::CloseWith(const Value& answer) {
    // The outcome is set before OnClose runs, so a Close called from there ends here instead of
    // starting over.
    if (IsClosed()) return;
    *outcome = answer;
    OnClose();
    ReleaseBackButton();
    if (IsOnStack(*sceneObject)) PopupManager::Instance()->Close(*sceneObject);
    if (auto* const popup = Get<Popup>()) popup->Retire();

    // Read before Destroy, because the event goes out after it.
    const Ref caller = GetCaller();
    Animator* const animator = GetAnimator();
    if (animator && PlaysClose(*animator)) animator->SetTrigger("Close");
    else Destroy(*sceneObject);
    EventSender::SendEvent(caller, {std::string(EventSender::ON_CALLEE_CALLBACK), 0, answer});
}

Task<Value> PopupView::AnswerOf(Ref<SceneObject> popup) {
    const auto* const view = popup ? popup->Get<PopupView>() : nullptr;
    // A popup of another kind gets an outcome that nobody fills, so its wait ends when it leaves
    // the stack, with an empty Value.
    return WaitForOutcome(popup, view ? view->outcome : std::make_shared<std::optional<Value>>());
}

Task<Value> PopupView::AnswerOfUnasked(Ref<SceneObject> popup) {
    if (popup) Ref(popup->Get<Popup>())->GiveWayToFirstClicks();
    return AnswerOf(popup);
}

Task<bool> PopupView::IsSeenOut(Ref<SceneObject> popup) {
    if (!popup) co_return true;  // it will never come
    const auto outcome = popup->Get<PopupView>()->outcome;
    while (!*outcome && popup) co_await NextFrame();
    // CloseWith({}) counts as seen, since the outcome then holds an empty Value; a popup destroyed
    // without any CloseWith gives false.
    co_return outcome->has_value();
}

Task<bool> PopupView::IsSeenOutUnasked(Ref<SceneObject> popup) {
    if (popup) Ref(popup->Get<Popup>())->GiveWayToFirstClicks();
    return IsSeenOut(popup);
}

DESCRIBE(PopupView, View, OPERATIONS(Close, CloseWith))

}
