#pragma once

#include "core/text/StringTable.h"
#include "views/Element.h"

namespace Korvane {

// Rolls an amount in a text from one value to another. What it shows is the amount times a multiplier.
class MetaIncreaseNumber : public Component {
    OBJECT(MetaIncreaseNumber)

    struct Roll {
        std::string formatText;  // the key of a text for the amount; without one, the number alone
        int64_t from = 0, to = 0;
        float seconds = 0;
        double multiplier = 1;
        bool isForce = false;  // only the multiplier is news: what it has reached is shown anew, and doesn't roll
        Callback<void(int64_t)> formatCallback;  // shows the amount in place of the text
        Callback<void()> endCallback;
        StringTableType tableType = StringTableType::Global;
    };
    // It goes on from what it has reached if that is on the way, and else begins anew.
    void Reset(Element text, Roll newRoll);
    // In a text that has one, from nothing within a second and a half.
    static void CountUp(const Element& text, int64_t amount) {
        text.Get<MetaIncreaseNumber>()->Reset(text, {.to = amount, .seconds = 1.5f});
    }

    // Sets those that still roll below an object to their ends, and says whether there were any: the player's first
    // press ends the telling, the next one takes what it has told.
    //
    //     if (!MetaIncreaseNumber::EndAll(*sceneObject)) Close();
    static bool EndAll(const SceneObject& above);

    // Exact once it has reached a plain amount.
    int64_t GetMultipliedCurrentCredit() const {
        const bool isThere = roll.multiplier == 1 && currentCredit == static_cast<double>(roll.to);
        return isThere ? roll.to : GetMultipliedCredit(currentCredit, roll.multiplier);
    }
    // To the nearest, and between two to the even one.
    static int64_t GetMultipliedCredit(double credit, double multiplier);

private:
    Routine UpdateJackpotCredit(double fromCredit);
    void End();
    void Show() const;

    Element creditText;
    Roll roll;
    double currentCredit = 0;
    SoleRoutine rolling;
};

}
