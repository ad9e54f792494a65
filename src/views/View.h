#pragma once

#include "app/popup/Ask.h"
#include "app/popup/MetaPopupUtils.h"
#include "blackboard/BlackboardUtils.h"
#include "engine/motion/animator/Animator.h"
#include "events/EventSender.h"
#include "state/Changes.h"
#include "views/Element.h"

namespace Korvane {

// The base of whatever shows something around the games: a screen, a button, a row, and as PopupView a popup.
//
//     void GiftCell::SetUp() {
//         SetGlobalText("Text Sender", "GIFT_FROM", Read<std::string>("gift/name"));
//         OnClick("Button Collect", &GiftCell::Collect);
//         OnMetaEvent("OnCollectAll", [this] { SetActive("Check", true); });
//     }
//
// An action is a member function, routine or not, or a lambda. It may hold `this`: none is called once the view is
// gone. It may leave out the argument that it is offered. A subclass that has one of the hooks calls the base's first.
class View : public EventBehaviour {
    OBJECT(View)

    // Sets it up, once. That happens by itself before its first frame, so that who has made it can fill it until then;
    // an operation that others call right away begins with this.
    void InitProperty();

    void OnFirstFrame() override { InitProperty(); }
    void OnEnable() override;
    void OnDisable() override;

    Element Root() const { return Element::Of(sceneObject); }
    // Added to its scene object if that has none.
    Blackboard& Board() const;
    Ref<Animator> GetAnimator() const { return Get<Animator>(); }
    // Who has opened it, if anyone.
    SceneObject* GetCaller() const;
    // What ties its analytics events to those that have led to it. One that was given none has that of the popup around
    // it, or from which it was opened, or makes one, and keeps it.
    std::string GetContextId() const;

protected:
    virtual void SetUp() {}

    // Its elements by their paths. Element can do more with them.
    Element Find(std::string_view path) const { return Root().Find(path); }
    Element Optional(std::string_view path) const { return Root().Optional(path); }
    std::string Text(std::string_view path) const { return Find(path).GetText(); }
    void SetText(std::string_view path, const std::string& text) const { Find(path).SetText(text); }
    template <class... A>
    void SetGlobalText(std::string_view path, std::string_view key, const A&... arguments) const {
        Find(path).SetGlobalText(key, arguments...);
    }
    void SetNumber(std::string_view path, int64_t number) const { Find(path).SetNumber(number); }
    void SetActive(std::string_view path, bool active) const { Find(path).SetActive(active); }

    // Variables by their paths, from its own blackboard or from "/". Without a fallback a missing one is an error.
    template <class T>
    T Read(std::string_view path) const {
        return BlackboardUtils::FindValue<T>(&Board(), path);
    }
    template <class T>
    T Read(std::string_view path, std::type_identity_t<T> fallback) const {
        return BlackboardUtils::FindVariable<T>(&Board(), path).Or(std::move(fallback));
    }
    void Write(std::string_view key, const auto& value) const {
        BlackboardUtils::SetOrCreateValue(&Board(), key, value);
    }
    // An analytics event, with that as its "context_id".
    void SendAE(const std::string& eventName, const Dictionary<std::string, Value>& columns = {}) const;

    void OnClick(std::string_view path, auto action) { Find(path).OnClick(Act<>(action)); }
    // Events of a channel, heard while it is enabled and offered as EventData. Without a channel, custom ones.
    void OnEvent(std::string_view channel, std::string_view name, auto action) {
        RegisterHandleEventType(channel);
        Register(channel, name, Act<const EventData&>(action));
    }
    void OnEvent(std::string_view name, auto action) { OnEvent(ON_CUSTOM_EVENT, name, action); }
    void OnMetaEvent(std::string_view name, auto action) { OnEvent("OnMetaUIEvent", name, action); }
    // For whoever shows an amount, or anything that hangs on who the player is.
    void FollowChanges(auto action) { OnMetaEvent(Changes::EVENT, action); }
    // The back button is its own while it is enabled, until a later view takes it.
    void HoldBackButton(auto action) { SetBackAction(Act<>(action)); }
    void ReleaseBackButton() { SetBackAction(nullptr); }
    // An action as a callback for others.
    template <class... A, class Action>
    Callback<void(A...)> Act(Action action);

    // Opens a popup with itself as the caller, and these variables in its blackboard. Empty when there is no such
    // popup.
    Ref<SceneObject> OpenPopup(const PopupScene& scene, const PopupValues& values = {}) const;
    // The same, and waits until it is closed: see PopupView::AnswerOf.
    Task<Value> ShowPopup(const PopupScene& scene, const PopupValues& values = {}) const;
    // A message with "OK", and a question with "Yes" and "No".
    Task<Value> ShowMessage(const std::string& text) const;
    Task<bool> Confirm(std::string question);

private:
    template <class Member, class Owner>
    static Owner* OwnerOf(Member Owner::*, View* view) {
        return static_cast<Owner*>(view);
    }
    void SetBackAction(Callback<void()> action);
    void SubscribeBack(bool subscribes);

    Callback<void()> backAction;
    bool isSetUp = false;
};

template <class... A, class Action>
Callback<void(A...)> View::Act(Action action) {
    return [self = Ref(this), action](A... offered) {
        if (!self || self->sceneObject->IsDestroyed()) return;
        const auto call = [&](auto... receiver) {
            if constexpr (std::invocable<const Action&, decltype(receiver)..., A&...>)
                std::invoke(action, receiver..., offered...);
            else std::invoke(action, receiver...);
        };
        if constexpr (std::is_member_function_pointer_v<Action>) call(OwnerOf(action, self));
        else call();
    };
}

}
