/*
 * Works out the wheel's prizes from amounts that are read once, when the object is made, so a
 * newer answer needs a new object. A prize depends on its own row and on what the points are
 * worth, while the grand jackpot also grows with the community's credit.
 */
#include "state/metagames/LoungeJackpot.h"

#include <algorithm>

#include "blackboard/BlackboardUtils.h"
#include "engine/base/Saturating.h"
#include "state/Lists.h"
#include "state/rules/NumberUtils.h"
#include "wire/messages/Lounge.h"

namespace Korvane {

using namespace BlackboardQueryUtils;
using ClientModels::LoungeJackpotWinType;
using NumberUtils::GetMultiplierNumeratorValue;

LoungeJackpot::LoungeJackpot(Blackboard* info)
    : base(ReadValue<int64_t>(info, "baseWinCredit")),
      community(ReadValue<int64_t>(info, "grandJackpotCommunityCredit")),
      jackpots(ReadValue<BlackboardList>(info, "jackpotTableList")),
      wheel(ReadValue<BlackboardList>(info, "wheelPreset")) {}

// Both amounts are rounded down to thousands. A minimum of 5500 and a raised value of 7200 give
// plain 5000 and raised 7000. With a raised value of 5000 the minimum wins: plain is 0 and raised
// is 5000.
LoungeJackpot::Prize LoungeJackpot::GetPrize(Blackboard* item) const {
    constexpr int64_t STEP = 1000;
    const int64_t least = ReadValue<int64_t>(item, "minValue");
    const int64_t raised = GetMultiplierNumeratorValue(base, ReadValue<int64_t>(item, "minMultiplierNumerator"));
    return {.type = ReadValue<LoungeJackpotWinType>(item, "winType"),
            .plain = least < raised ? least / STEP * STEP : 0,
            .raised = std::max(least, raised) / STEP * STEP};
}

int64_t LoungeJackpot::GetGrand() const {
    using Engine::Saturating::Sum;
    Blackboard* grand = nullptr;
    for (Blackboard* const each : jackpots)
        if (ReadValue<LoungeJackpotWinType>(each, "winType") == LoungeJackpotWinType::GRAND) grand = each;
    const auto least = ReadValue<int64_t>(grand, "minValue");
    const auto from = ReadValue<int64_t>(grand, "minMultiplierNumerator"),
               to = ReadValue<int64_t>(grand, "maxMultiplierNumerator");
    const int64_t most = Engine::Saturating::Share(least, to, std::max<int64_t>(from, 1));
    // Two sums grow with the community's credit, each up to its own cap, and the larger one
    // counts. If the points give 1000 to 3000, the minimum is 2000 with a cap of 6000 and the
    // community has 1500, the sums are 2500 and 3500, so the result is 3500.
    return std::max(
        std::min(GetMultiplierNumeratorValue(base, to), Sum(GetMultiplierNumeratorValue(base, from), community)),
        std::min(most, Sum(least, community)));
}

}
