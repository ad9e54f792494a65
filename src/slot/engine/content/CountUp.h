#pragma once

#include "ui/context/ContextElement.h"

namespace RedoDoror {

// Counts the number that a text shows up to another one. How long it takes grows with the difference, measured in units
// such as bets.
class CountUp : public Component {
    OBJECT(CountUp)

    // The straight line from the difference, in units, to seconds: through (minCreditRate, timeX) and
    // (maxCreditRate, timeY).
    float minCreditRate = 1;
    float maxCreditRate = 10;
    float timeX = 0.5f;
    float timeY = 3;
    float minTime = 0.1f;
    float maxTime = 10;

protected:
    void Set(ContextElement* text, int64_t newTarget);
    // From the number that it shows; one that isn't above it changes nothing.
    void Update(ContextElement* text, int64_t unit, int64_t newTarget);
    void Show(int64_t number);

    virtual std::string Format(int64_t number) const = 0;
    // Seconds that are added to timeY for a difference of that many units.
    virtual float GetExtraTime(float /*units*/) const { return 0; }
    // A count has reached its target; one that was set or counts anew before has not.
    virtual void OnArrived() = 0;

private:
    float GetDuration(float units) const;
    Routine Count(int64_t speed);

    Ref<ContextElement> shownOn;
    int64_t current = 0;
    int64_t target = 0;
    SoleRoutine counting;
};

}
