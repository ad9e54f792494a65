#pragma once

#include "state/Lists.h"
#include "views/PopupView.h"

namespace Korvane {

class ChallengePage;
enum class MetaChallengeType;

// The popup of all challenges. It claims what is done, one reward after the other, and then shows the challenge to go
// on with.
class PopupChallengeController : public PopupView {
    OBJECT(PopupChallengeController)

    bool IsChosenByPlayer() const { return isChosenByPlayer; }  // the tab that is shown
    bool IsEntering() const { return isEntering; }              // that tab, which otherwise shows what is new
    void SelectTab(MetaChallengeType type);
    void ShowTabs() const;
    // After a challenge has begun anew.
    void UpdateChallengeData();
    // For a mission of the shown challenge that counts them.
    static bool HasVideo();
    Routine WatchVideo();
    // Opens the popup in which a mission is done, and then shows how it stands.
    Routine DoMission(std::string scene);

protected:
    void SetUp() override;
    void OnClose() override;

private:
    Routine Open();
    Routine ClaimCompletedChallengeReward();
    Routine Choose(MetaChallengeType type);
    MetaChallengeType GetDefaultTabType() const;
    Task<bool> Reload();
    Routine TakeNews();
    void OnEndTimer();
    void ShowMultiplier() const;
    ChallengePage* FindPage(MetaChallengeType type) const;

    MetaChallengeType currentTabType{};
    bool isLoadComplete = false, isChosenByPlayer = false, isEntering = false;
};

}
