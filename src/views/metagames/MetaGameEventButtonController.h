#pragma once

#include "state/metagames/MetaGames.h"
#include "views/View.h"

namespace Korvane {

// The base of a feature's button, in the lobby or beside a machine; its content derives from "Meta Button".
//
// Beside a machine, the group of these buttons hears of its clicks, lets it show a balloon when the bet is too low, and
// hands it what a spin has earned in the child "earningItemInfo" of its blackboard: to be shown at once, or to fly in.
class MetaGameEventButtonController : public View {
    OBJECT(MetaGameEventButtonController)

    static constexpr float BET_UP_BALLOON_DELAY = 1, BET_UP_BALLOON_DISPLAY_TIME = 2.5f, FLIGHT_TIME = 1.3f;

    // Shows how its feature stands.
    virtual void UpdateMetaItemInfo() = 0;

    void OnDisable() override;

protected:
    // A subclass calls this first. It adds its own click with OnButtonClick, beside the report to the group.
    void SetUp() override;
    virtual Element GetButtonClickable() const { return Root(); }
    void OnButtonClick(auto action) { AddClick(Act<>(action)); }

    // Until the end of the event. False, and hidden, when that is too far off to tell.
    bool ShowRemainingTime(int64_t endTimestamp) const;
    void ShowBadge(int count, bool isNew = false) const;
    // With the level at which it opens, if that is what keeps it closed.
    void ShowLock(bool isLocked, int level = 0) const;

    // Beside the button, for a while, unless the group of the buttons is closed before. The next one takes its place.
    void ShowBalloon(std::string text, float delay = 0, float seconds = BET_UP_BALLOON_DISPLAY_TIME) {
        balloon = DisplayBalloon(std::move(text), delay, seconds);
    }
    void HideBalloon();

    // A subclass with an effect begins it here, as a rule by FlyIn.
    virtual void PlayMetaGameItemEarningEffect() {}
    // Lets a template fly to the button, where it ends: from the spin button, or from another place that content marks.
    Routine FlyIn(std::string bundleName, std::string assetName, float seconds = FLIGHT_TIME, std::string origin = "");
    virtual void OnArriveEarningMetaGameItem() { FinishItemEarning(); }
    // Releases the group, which waits for it.
    virtual void FinishItemEarning();
    virtual void OnCompleteItemEarning();
    void ClearEarningItemInfo();

    MetaGameType metaGameType = MetaGameType::NONE;
    bool ignoreSpeechBalloon = false;
    bool isItemEarning = false;
    Ref<SceneObject> earnEffectObj;
    Ref<SceneObject> earningItemRootArea;  // what effects stand below

private:
    void AddClick(Callback<void()> action) const;
    void SetUpBetUpBalloon();
    Routine DisplayBalloon(std::string text, float delay, float seconds);

    SoleRoutine balloon;
};

// A button beside a machine that cares for the bet.
class IMetaIconGroupInGameButtonController {
public:
    virtual ~IMetaIconGroupInGameButtonController() = default;
    // A change of the bet has made it the first of its group.
    virtual void OnLateUpdateFromChangeBet() = 0;
};

}
