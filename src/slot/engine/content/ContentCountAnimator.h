/*
 * Opens the protected steps of CountUp to callers under names of its own and adds a choice of
 * number format.
 */
#pragma once

#include "slot/engine/content/CountUp.h"

namespace RedoDoror {

enum class CountFormat {
    SimpleNumberFormat,  // 12.3K
    CommaNumberFormat,   // 12,345
    NumberFormat,        // 12345
};
ENUM_NAMES(CountFormat, SimpleNumberFormat, CommaNumberFormat, NumberFormat)

// Shows any number, and counts it up. Tells with "OnFinishContentCountAnimator" when a count has arrived.
class ContentCountAnimator : public CountUp {
    OBJECT(ContentCountAnimator)

    CountFormat countNumberFormat = CountFormat::SimpleNumberFormat;

    void SetCount(ContextElement* creditText, int64_t targetCount) { Set(creditText, targetCount); }
    void UpdateCount(ContextElement* creditText, int64_t unitCount, int64_t targetCount) {
        Update(creditText, unitCount, targetCount);
    }
    // Writes the text only: the number from which the next UpdateCount() starts stays as it was,
    // and a running count writes over this text at its next step.
    void SetText(int64_t credit) { Show(credit); }

protected:
    std::string Format(int64_t number) const override;
    void OnArrived() override;
};

}
