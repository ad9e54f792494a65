/*
 * Rolls an amount towards its end and shows it, multiplied, in each frame. Reset decides whether a
 * roll goes on, begins anew or is only shown with another multiplier; UpdateJackpotCredit then
 * moves currentCredit, and End sets it to the exact goal and calls back. EndAll takes the same way
 * out early.
 */
#include "views/effects/MetaIncreaseNumber.h"

#include <cmath>

#include "core/text/StringTableUtils.h"
#include "engine/object/World.h"

namespace Korvane {

void MetaIncreaseNumber::Reset(Element text, Roll newRoll) {
    creditText = text;
    if (newRoll.isForce && newRoll.multiplier == roll.multiplier) return;
    const bool hasShown = GetMultipliedCurrentCredit() != 0;
    if (hasShown && newRoll.isForce) {
        // The goal and the time stay those of the old roll, so a roll that is under way keeps its
        // course and just shows the new multiplier.
        newRoll.to = roll.to;
        newRoll.seconds = roll.seconds;
        roll = std::move(newRoll);
        return Show();
    }
    // At 500 on the way to 800, a new goal of 1000 goes on from 500, while a goal of 600 begins
    // again at from.
    const bool goesOn = hasShown && roll.to <= newRoll.to && currentCredit < static_cast<double>(newRoll.to);
    roll = std::move(newRoll);
    rolling = UpdateJackpotCredit(goesOn ? currentCredit : static_cast<double>(roll.from));
}

int64_t MetaIncreaseNumber::GetMultipliedCredit(double credit, double multiplier) {
    return std::llrint(credit * multiplier);
}

Routine MetaIncreaseNumber::UpdateJackpotCredit(double fromCredit) {
    const auto toCredit = static_cast<double>(roll.to);
    for (float elapsed = 0; fromCredit != toCredit && elapsed < roll.seconds; elapsed += World::Current().clock.delta) {
        currentCredit = std::lerp(fromCredit, toCredit, elapsed / roll.seconds);
        Show();
        co_await NextFrame();
    }
    End();
}

void MetaIncreaseNumber::End() {
    currentCredit = static_cast<double>(roll.to);
    Show();
    const auto endCallback = roll.endCallback;  // it may begin the next roll
    endCallback();
}

bool MetaIncreaseNumber::EndAll(const SceneObject& above) {
    bool hasEnded = false;
    for (MetaIncreaseNumber* const number : above.GetAllBelow<MetaIncreaseNumber>()) {
        if (!number->rolling.IsRunning()) continue;
        // Stopped before End, or the routine would go on and call back a second time.
        number->rolling.Stop();
        number->End();
        hasEnded = true;
    }
    return hasEnded;
}

void MetaIncreaseNumber::Show() const {
    const int64_t credit = GetMultipliedCurrentCredit();
    if (roll.formatCallback) roll.formatCallback(credit);
    else if (roll.formatText.empty()) creditText.SetNumber(credit);
    else creditText.SetText(StringTableUtils::GetString(roll.tableType, roll.formatText, {credit}));
}

DESCRIBE(MetaIncreaseNumber, Component)

}
