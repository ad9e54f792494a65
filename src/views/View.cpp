/*
 * Gives a view its one-time set-up, its blackboard, its hold on the back button, and ways to open
 * popups and wait for them. The back action is kept while the view is disabled but subscribed only
 * while it is active. OpenPopup names the view's object as caller, whereas messages and questions
 * name none; the waits all go through PopupView::AnswerOf.
 */
#include "views/View.h"

#include "analytics/BiEventUtils.h"
#include "app/input/BackButtonManager.h"
#include "app/objects/MetaObjectUtils.h"
#include "app/popup/CommonPopups.h"
#include "core/text/StringTableUtils.h"
#include "graph/BlackboardHolder.h"
#include "ui/popup/PopupManager.h"
#include "views/PopupView.h"

namespace Korvane {

void View::InitProperty() {
    // The flag is raised before SetUp, so a call from within SetUp doesn't run it again.
    if (!std::exchange(isSetUp, true)) SetUp();
}

void View::OnEnable() {
    EventBehaviour::OnEnable();
    if (backAction) SubscribeBack(true);
}

void View::OnDisable() {
    EventBehaviour::OnDisable();
    if (backAction) SubscribeBack(false);
}

Blackboard& View::Board() const { return sceneObject->GetOrAdd<BlackboardHolder>()->GetBlackboard(); }

std::string View::GetContextId() const {
    auto id = Read<std::string>("_biContextID", "");
    if (!id.empty()) return id;
    const auto* popup = sceneObject->GetAbove<PopupView>();
    // A popup's search finds itself first, so it turns to the popup that its caller sits in. If a
    // popup with the id "x" opens another, that one stores "x" too; where no such popup is found,
    // a fresh id is made and kept.
    if (popup == this) popup = GetCaller() ? GetCaller()->GetAbove<PopupView>() : nullptr;
    id = popup && popup != this ? popup->GetContextId() : BiEventUtils::GenerateContextID();
    Write("_biContextID", id);
    return id;
}

void View::SendAE(const std::string& eventName, const Columns& columns) const {
    // The copy keeps context_id out of the caller's columns.
    const Columns all = columns.Copy();
    all["context_id"] = GetContextId();
    AEUtils::SendAE(eventName, all);
}

SceneObject* View::GetCaller() const { return MetaObjectUtils::GetCaller(*sceneObject); }

void View::SetBackAction(Callback<void()> action) {
    // The old subscription goes first. An inactive view then only stores the new action, and
    // OnEnable subscribes it later.
    SubscribeBack(false);
    backAction = std::move(action);
    if (backAction && IsActive()) SubscribeBack(true);
}

void View::SubscribeBack(bool subscribes) {
    BackButtonManager* const manager = BackButtonManager::Instance();
    if (!manager) return;
    // Made from the address, so unsubscribing finds what the same view has subscribed.
    const int ownerHash = static_cast<int>(std::hash<View*>()(this));
    if (subscribes) manager->SubscribeBackButton(backAction, ownerHash);
    else manager->UnSubscribeBackButton(ownerHash);
}

Ref<SceneObject> View::OpenPopup(const PopupScene& scene, const PopupValues& values) const {
    return MetaPopupUtils::OpenPopup(scene, sceneObject, values);
}

Task<Value> View::ShowPopup(const PopupScene& scene, const PopupValues& values) const {
    return PopupView::AnswerOf(OpenPopup(scene, values));
}

Task<Value> View::ShowMessage(const std::string& text) const {
    SceneObject* const popup = MetaPopupUtils::OpenOKPopup();
    if (popup)
        MetaPopupUtils::SetCommonOKPopupData(*popup, nullptr, text, StringTableUtils::GetGlobalText("BUTTON_OK"));
    return PopupView::AnswerOf(popup);
}

// The question goes with who has asked it.
Task<bool> View::Confirm(std::string text) {
    const struct Question {
        ~Question() {
            // Reached also when the asking coroutine is destroyed while it waits, which dismisses
            // the open question; one that has left the stack is left alone.
            auto* const open = popup ? popup->Get<Popup>() : nullptr;
            const auto& manager = PopupManager::Instance();
            if (open && manager && manager->Holds(*open)) open->Dismiss();
        }
        const Ref<SceneObject> popup;
    } question{MetaPopupUtils::OpenYesNo(text, nullptr)};
    co_return (co_await PopupView::AnswerOf(question.popup)).To<bool>();
}

DESCRIBE(View, EventBehaviour, OPERATIONS(InitProperty))

}
