#pragma once

#include "lobby/ingame/BarView.h"
#include "lobby/ingame/icons/MetaGameInGameList.h"

namespace Korvane {

// The icons of the features beside a machine: all of them while it is open, else the first, or the one that turns go on
// earning for. At the end of a turn one of them gets what the spin has earned flying in, the others at once.
//
// Each icon is a template of the lobby's bundle: the feature's button, or what makes that in itself, as its "caller".
// The button is reported to the group by "OnMakeEventButton".
class InGameMetaIconGroupController : public BarView {
    OBJECT(InGameMetaIconGroupController)

    static constexpr size_t MAX_BUTTON_COUNT = 7;
    static constexpr int64_t GROUP_INTERACTING_COOLDOWN_MS = 300;

    // The player can't do it right after the last change.
    void OpenGroup(bool open, bool manually);
    void ShowGroup();
    void HideGroup() { GetAnimator()->SetBool("isShow", false); }
    void UpdateLevelUpDashState();
    void ResumeEndTurn() { isShowUI = true; }

protected:
    void SetUp() override;

private:
    void Listen();
    unsigned UpdateMembers();
    void OnMembersChanged(unsigned change);
    Routine CloseOnceSeen();
    void OnChangeBet();
    void OnMakeEventButton(SceneObject* button);

    void UpdateButtonOrder();
    void UpdateButtonActive();
    void MakeEventButton(MetaGameType type, size_t place);
    void Place(SceneObject* eventButton, size_t place) const;
    bool IsGroupInteractable() const;

    Routine LearnCommonGame();
    void OnEndTurnMetaGame();
    void EarnAllInstantly();
    void ForceStopEarningEffects();
    Routine Earn(MetaGameType type, size_t place);
    Routine SendGuestAway();
    Routine ShowGuest(MetaGameType next);

    void ReportClick(Ref<SceneObject> button) const;
    void Report(std::string type, const Value& target = {}, const Value& contextId = {}) const;
    Routine MetaInterruption();

    MetaGameInGameList list;
    std::vector<Element> buttonAreaElements;
    SoleRoutine earning, interrupting, learning;
    MetaGameType guest = MetaGameType::NONE;  // what a closed group shows in place of the first
    bool isOpen = true;
    bool isReady = false;  // a turn has begun
    bool isShowUI = true;
    int64_t lastGroupInteractingTimestamp = 0, lastSpinServerTimestamp = 0;
};

}
