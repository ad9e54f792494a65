/*
 * Sets a jackpot text counting from the figures that the state holds for the growing grand
 * jackpot. The text must carry a ChaseTypeLong; without it, or without a jackpot, nothing changes.
 */
#include "meta/gem_jackpot/GrandJackpot.h"

#include "state/games/Jackpots.h"
#include "state/rules/NumberUtils.h"
#include "views/effects/ChaseTypeLong.h"

namespace Korvane {

void ShowGrandJackpot(const Element& text, int64_t eventNumerator) {
    Blackboard* const grand = GemJackpotUtils::GetGrowingJackpot();
    const Ref chase = text.Get<ChaseTypeLong>();
    if (!grand || !chase) return;
    BlackboardQueryUtils::InitJackpotInfo(grand);
    // Both ends of the count go through the same multiplier, so that the text doesn't jump between
    // a scaled and an unscaled sum.
    const auto read = [grand](const char* key) {
        return NumberUtils::GetMultiplierNumeratorValue(BlackboardQueryUtils::ReadValue<int64_t>(grand, key),
                                                        GemJackpotUtils::GrandJackpotMultiplyNumerator());
    };
    // The event's multiplier is handed on by itself and isn't part of the two sums.
    chase->SetNonstopChase(text, read("prev"), read("current"), BlackboardQueryUtils::ReadValue<int>(grand, "deltaMs"),
                           "", StringTableType::Global, false, eventNumerator,
                           BlackboardUtils::FindVariable<int64_t>(grand, "progress"));
}

// The same for a text of the lobby.
class GrandJackpotText : public View {
    OBJECT(GrandJackpotText)

protected:
    void SetUp() override { ShowGrandJackpot(Root()); }
};
DESCRIBE(GrandJackpotText, View)

}
