/*
 * Runs one seat as a small queue of scenes. PushSeatEvent stores a copy of the news below
 * eventList, and PlayNext takes one from there when the seat is idle and starts its scene through
 * Play. The scene calls EndSeatEvent when it is done, which starts the next. seatEventEnable is
 * the lock that keeps two scenes from playing at once, and it also decides which buttons can be
 * pressed. When the player changes, Fill throws away whatever was waiting or playing.
 */
#include "lobby/ingame/seats/InGameSeat.h"

#include "analytics/SocialEvents.h"
#include "app/objects/MetaObjectUtils.h"
#include "core/text/PlayerText.h"
#include "net/KorvaneClientAPI.h"
#include "state/Lists.h"
#include "state/social/Seats.h"
#include "views/Profiles.h"
#include "views/icons/ProfilePicture.h"
#include "wire/messages/Common.h"
#include "wire/messages/Social.h"

namespace Korvane {

using namespace BlackboardQueryUtils;

void InGameSeat::SetUp() {
    const Element like = Find("Button Area/Button Like Seat");
    like.Find("Text").SetGlobalText("BUTTON_LIKE");
    like.OnClick(Act<>(&InGameSeat::OnLike));
    OnClick("Button Empty", [this] { OpenPopup("Popup Invite Friends Scene"); });
    OnClick("Button Seat", [this] { OpenProfile(userId, sceneObject, "seat"); });
    UpdateButtonInteractable();
}

// The new userId is stored before the seat is cleared, so anything that starts from there is
// already about the new player. If the player is the same, his queue and scene go on and only what
// is displayed is refreshed. Someone leaving counts as a change, but returns false.
bool InGameSeat::Fill(Blackboard* userProfile) {
    const std::string before = std::exchange(userId, ReadValue<std::string>(userProfile, "userId"));
    const bool hasChanged = userId != before;
    if (hasChanged) ClearSeatEvent();
    emptyButton->sceneObject->SetActive(!userProfile);
    seatButton->sceneObject->SetActive(userProfile != nullptr);
    Find("Button Seat/Profile").Get<ProfilePicture>()->Show(userProfile);
    SetText("Button Seat/Text Name", AsLetters(ReadValue<std::string>(userProfile, "name")));
    SetActive("Signs", userProfile);
    if (userProfile) {
        SceneObject* const badgeArea = Find("Signs/Badge Area").GetObject();
        std::vector<SceneObject*> badges;
        for (const auto& badge : badgeArea->GetChildren()) badges.push_back(badge.get());
        info.Show(Find("Signs"), *userProfile, *badgeArea, badges);
    }
    return hasChanged && userProfile;
}

void InGameSeat::JoinUser() {
    // An introduction isn't queued: if a scene is playing, it is dropped.
    if (seatEventEnable) Play("Seat Event Join Scene");
}

void InGameSeat::PushSeatEvent(const Blackboard& notification) {
    // The name must be the one that PlayNext searches for below eventList.
    Blackboard* const copy = BlackboardUtils::CreateBlackboard("seatEvent");
    BlackboardUtils::CopyBlackboardVariables(&notification, copy);
    copy->sceneObject->SetParent(eventList);
    PlayNext();
}

void InGameSeat::PlayNext() {
    if (userId.empty() || !seatEventEnable) return;
    SceneObject* const waiting = eventList->FindChild("seatEvent");
    if (!waiting) return;
    Blackboard* const news = Blackboard::Of(*waiting);
    const auto type = news->GetValue<ClientModels::PollType>("__event__");
    std::string kind = Value(type).Text();
    if (type == ClientModels::PollType::WIN)
        kind += " " + Value(news->GetValue<ClientModels::WinType>("winType")).Text();
    SceneObject* const scene = Play("Seat Event " + kind + " Scene");
    // News without a scene is discarded, or it would be found again and hold up what waits behind
    // it. Play hasn't locked the seat in this case.
    if (!scene) return Destroy(*waiting);
    // This takes the news out of the queue, and it now goes away together with the scene.
    waiting->SetParent(scene);
    BlackboardUtils::SetOrCreateValue(Blackboard::Of(*scene), "eventData", news);
}

SceneObject* InGameSeat::Play(const std::string& sceneName) {
    SceneObject* const scene = MetaObjectUtils::MakeScene(sceneName, eventAnchor);
    if (!scene) return nullptr;
    BeginSeatEvent();
    BlackboardUtils::SetOrCreateValue(Blackboard::Of(*scene), "userProfile", GetSeatBlackboard(userId));
    BlackboardUtils::SetOrCreateValue(Blackboard::Of(*scene), "seatAnimator", seatAnimator);
    return scene;
}

void InGameSeat::BeginSeatEvent() {
    seatEventEnable = false;
    likeButtonInteractable = true;
    UpdateButtonInteractable();
}

// PlayNext has to come last. It does nothing unless seatEventEnable is true, and the scene it
// starts opens the like button again, which the lines above would otherwise shut.
void InGameSeat::EndSeatEvent() {
    seatEventEnable = true;
    likeButtonInteractable = false;
    UpdateButtonInteractable();
    seatAnimator->SetBool("IsLikeButton", false);
    PlayNext();
}

void InGameSeat::ClearSeatEvent() {
    for (const SceneObject* const holder : {eventList.Get(), eventAnchor.Get(), likeAnchor.Get()})
        for (const auto& child : holder->GetChildren()) Destroy(*child);
    EndSeatEvent();
    seatAnimator->SetBool("Activate", true);
}

void InGameSeat::OnLike() {
    // The exchange uses up the one like of this scene, so a second tap ends here.
    if (userId.empty() || !std::exchange(likeButtonInteractable, false)) return;
    UpdateButtonInteractable();
    Ask(KorvaneClientAPI::UserLike, {.targetUserId = userId}, {.unlisted = Unlisted::GoOn, .showsLoading = false})
        .Start();
    BiEventUtils::SendLike("in_game", userId);
    // InGameSeats listens for this and lets the like fly at once, without waiting for the answer
    // to the request.
    EventSender::SendGlobalMetaEvent({"SeatLike", 0, userId});
}

// The buttons work in turn: those of the seat while it is idle, the like button while a scene
// plays.
void InGameSeat::UpdateButtonInteractable() const {
    for (Button* const button : {emptyButton.Get(), seatButton.Get()}) button->SetInteractable(seatEventEnable);
    Find("Button Area/Button Like Seat").SetBool(likeButtonInteractable);
}

DESCRIBE(InGameSeat, View, FIELDS(emptyButton, seatButton, seatAnimator, eventAnchor, eventList, likeAnchor),
         OPERATIONS(JoinUser, BeginSeatEvent, EndSeatEvent, ClearSeatEvent, OnLike))

namespace {

// The scene of a piece of news at a seat: a text with one of its values, and the like button beside it.
class SeatEventScene : public View {
    OBJECT(SeatEventScene)

    std::string key, valuePath;
    float seconds = 4;

protected:
    void SetUp() override { Show(); }

private:
    // With the default of 4 seconds the seat is taken for 4.2, as 0.2 more pass between switching
    // "Active" off and removing the scene.
    Routine Show() {
        SetGlobalText("Text", key, BlackboardUtils::FindValue(&Board(), valuePath));
        Read<Ref<Animator>>("seatAnimator")->SetBool("IsLikeButton", true);
        GetAnimator()->SetBool("Active", true);
        co_await Seconds(seconds);
        GetAnimator()->SetBool("Active", false);
        co_await Seconds(0.2f);
        Destroy(*sceneObject);
        Ref(sceneObject->GetAbove<InGameSeat>())->EndSeatEvent();
    }
};
DESCRIBE(SeatEventScene, View, FIELDS(key, valuePath, seconds))

}

}
