#pragma once

#include "engine/ui/control/Button.h"
#include "lobby/ingame/seats/SeatInfo.h"
#include "views/View.h"

namespace Korvane {

// A seat beside the machine. It shows who sits there, and plays a small scene for each piece of news about him, one
// after the other. During each of them he can be liked once.
class InGameSeat : public View {
    OBJECT(InGameSeat)

    Ref<Button> emptyButton, seatButton;
    Ref<Animator> seatAnimator;
    Ref<SceneObject> eventAnchor;  // the scene that plays stands below it
    Ref<SceneObject> eventList;    // and below this the news that wait
    Ref<SceneObject> likeAnchor;

    const std::string& GetUserId() const { return userId; }
    // A record of the room's players, or none. Returns whether that is somebody new.
    bool Fill(Blackboard* userProfile);

    // Introduces him.
    void JoinUser();
    void PushSeatEvent(const Blackboard& notification);
    void BeginSeatEvent();
    // For the scene, at its end.
    void EndSeatEvent();
    void ClearSeatEvent();
    void OnLike();

protected:
    void SetUp() override;

private:
    void PlayNext();
    SceneObject* Play(const std::string& sceneName);
    void UpdateButtonInteractable() const;

    std::string userId;
    SeatInfo info;
    bool seatEventEnable = true;  // no scene plays
    bool likeButtonInteractable = false;
};

}
