#pragma once

#include "lobby/ingame/BarView.h"

namespace Korvane {

// The total bet between a minus and a plus, which a lock covers where the next bet needs a higher level. Over it comes
// a second one for the bets that only the lounge allows. It asks the bet controller for changes, and follows that.
class BetButton : public BarView {
    OBJECT(BetButton)

    std::string betDownSound = "UI_Betting_Down", betUpSound = "UI_Betting_Up";

    void BetUp();
    void BetDown();
    void BetMax() { ShowRestrictionBalloon(false); }

protected:
    void SetUp() override;
    virtual void UpdatedTotalBetCredit(int64_t total);
    void UpdateButtonState();

private:
    void Step(int steps, const std::string& sound);
    void UpdateLevelRestriction();
    void ShowRestrictionBalloon(bool shows);

    Element highRoller, restrictionBalloon;
};

// Takes its place while there are free spins at the bet, and counts them.
class GameSpinButton : public BetButton {
    OBJECT(GameSpinButton)

    Ref<Animator> animator;
    std::string appearGameSpinSound, disappearGameSpinSound;

protected:
    void SetUp() override;
    void UpdatedTotalBetCredit(int64_t total) override;
    virtual std::string_view GetPluralKey() const;

private:
    void UpdateIsSpinType();
    void UpdateGameSpinCount();

    bool gameReady = false;
};

}
