#pragma once

#include "views/View.h"

namespace Korvane {

// A mission of a challenge, of the player's own or of an event of his club. A list of event missions fills its
// blackboard and hands it the mission, or null for a place that stays empty.
class ChallengeMissionCellController : public View {
    OBJECT(ChallengeMissionCellController)

    void UpdateView(Ref<Blackboard> newMission);

protected:
    void SetUp() override;

private:
    struct Action {
        const char* text = nullptr;
        void (ChallengeMissionCellController::*run)() = nullptr;
    };
    Action GetAction() const;
    void ShowTexts() const;
    std::string GetReward() const;
    void ShowIcon();
    void ShowLeaders() const;
    void OpenLeadersPopup() const;

    void ClosePopup() const;
    void ReportGame(int target) const;
    void EnterGame();
    void OpenShop();
    void WatchVideo();
    void JoinAccount();
    void AddFriends();
    void JoinClub();

    Ref<Blackboard> mission;
    Ref<SceneObject> icon;
    Action action;
    int gameId = -1;
    bool isPersonal = true;
};

}
