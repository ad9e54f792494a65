/*
 * Moves a credit from one amount to another in a straight line over time. Reset() chooses the
 * start, InitializeTransitionState() replaces the running routine, and each step of the routine
 * goes through Show(), which writes the text only when the whole number differs from the last one
 * written.
 */
#include "slot/engine/content/ContentJackpotCredit.h"

#include <cmath>

#include "core/text/FormatUtility.h"
#include "engine/object/World.h"
#include "slot/engine/records/Credits.h"
#include "ui/context/ContextUtils.h"

namespace RedoDoror {

Wait NextTickOf(float secondsOfGrowth) {
    constexpr double TICK = 0.125;
    if (secondsOfGrowth < 10) return NextFrame();
    const double now = World::Current().clock.time;
    // Waits until the next multiple of TICK: at 3.3 that is 3.375, so 0.075 seconds. The + 1 keeps
    // the wait above zero when now lies exactly on a tick.
    return Seconds(static_cast<float>((std::floor(now / TICK) + 1) * TICK - now));
}

void ContentJackpotCredit::Reset(ContextElement* text, const std::string& /*formatString*/, int64_t newPrev,
                                 int64_t newTarget, float refreshTime, double newMultiplier, bool isForce) {
    creditText = text;
    // The text may be another one now, so the next Show() must write even an unchanged number.
    writtenCredit = -1;
    if (isForce && newMultiplier == multiplier) return;
    const bool isShown = multipliedCurrentCredit() != 0;
    if (isShown && isForce) {
        multiplier = newMultiplier;
        return Show(currentCredit);
    }
    const auto target = static_cast<double>(newTarget);
    // Showing 500 on the way to 800, a new target of 900 goes on from 500, while one of 300 starts
    // at newPrev.
    const bool goesOn = isShown && target >= toCredit && currentCredit < target;
    InitializeTransitionState(goesOn ? currentCredit : static_cast<double>(newPrev), target, newMultiplier, refreshTime,
                              0);
}

void ContentJackpotCredit::InitializeTransitionState(double from, double to, double newMultiplier, float duration,
                                                     float elapsed) {
    transition.Stop();
    fromCredit = from;
    toCredit = to;
    multiplier = newMultiplier;
    transitionDuration = duration;
    elapsedTime = elapsed;
    transition = Transition();
}

Routine ContentJackpotCredit::Transition() {
    if (fromCredit == toCredit || elapsedTime >= transitionDuration) {
        Show(toCredit);
        co_return;
    }
    const Clock& clock = World::Current().clock;
    // Set back by the time already elapsed: 4 of 20 seconds start a fifth of the way along.
    const double begin = clock.time - elapsedTime;
    while (elapsedTime < transitionDuration) {
        co_await NextTickOf(transitionDuration);
        elapsedTime = static_cast<float>(clock.time - begin);
        const double t = elapsedTime / transitionDuration;
        Show(t > 1 ? toCredit : fromCredit + (toCredit - fromCredit) * t);
    }
}

void ContentJackpotCredit::Show(double credit) {
    currentCredit = credit;
    const int64_t now = GetMultipliedCredit(GetPayable(credit), multiplier);
    if (now != std::exchange(writtenCredit, now)) SetText(now);
}

int64_t ContentJackpotCredit::GetMultipliedCredit(double credit, double multiplier) {
    return MultiplyCredit(credit, multiplier);
}

void ContentJackpotCredit::SetText(int64_t credit) {
    ContextUtils::SetText(creditText, FormatUtility::CommaNumberFormat(credit));
}

DESCRIBE(ContentJackpotCredit, Component)

}
