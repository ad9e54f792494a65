#pragma once

#include "ui/context/ContextElement.h"

namespace RedoDoror {

// A credit that grows for long needs no frame of its own for each part of a coin. All such show their new number in the
// same few frames of a second, so that the screen rests in between.
Wait NextTickOf(float secondsOfGrowth);

// Shows a jackpot that grows evenly while the player watches, multiplied by what the bet makes of it.
class ContentJackpotCredit : public Component {
    OBJECT(ContentJackpotCredit)

    // Goes to the new target from what it shows, or from newPrev when it shows nothing yet or the jackpot was won and
    // begins lower. Forced, it only takes the new multiplier: for a change of the bet.
    void Reset(ContextElement* creditText, const std::string& formatString, int64_t newPrev, int64_t newTarget,
               float refreshTime, double newMultiplier, bool isForce);
    void InitializeTransitionState(double fromCredit, double toCredit, double multiplier, float transitionDuration,
                                   float elapsedTime);
    // How far it has grown.
    int64_t multipliedCurrentCredit() const { return GetMultipliedCredit(currentCredit, multiplier); }
    static int64_t GetMultipliedCredit(double credit, double multiplier);
    void SetText(int64_t credit);

protected:
    // The part of it that shows.
    virtual double GetPayable(double credit) const { return credit; }

private:
    Routine Transition();
    void Show(double credit);

    Ref<ContextElement> creditText;
    double fromCredit = 0;
    double toCredit = 0;
    float elapsedTime = 0;
    float transitionDuration = 0;
    double multiplier = 1;
    double currentCredit = 0;
    int64_t writtenCredit = -1;
    SoleRoutine transition;
};

}
