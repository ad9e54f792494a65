/*
 * Draws the stages of a challenge as a row of gauges, one for each child of its root. A single
 * call sets them all from the current stage, the number of stages and the missions done, and
 * nothing is kept between calls.
 */
#include "club/challenge/ClubChallengeStageInfoController.h"

#include "state/Lists.h"
#include "state/rules/NumberUtils.h"

namespace Korvane {

void ClubChallengeStageInfoController::OnUpdateVariables(int stage, int maxStage, int progressCount,
                                                         List<int64_t> rewardRatioNumeratorList) {
    const std::vector<Element> gauges = Root().GetChildren();
    for (int each = 0; each < std::ssize(gauges); ++each) {
        // With stage 1 and progressCount 3, the gauges read 4 of 4, 3 of 4 and 0 of 4.
        const int done = each < stage ? MISSION_COUNT : each == stage ? progressCount : 0;
        // A stage without an entry in the list uses the denominator itself as numerator, which is
        // a ratio of one.
        const int64_t ratio =
            BlackboardQueryUtils::ItemAt(rewardRatioNumeratorList, each, NumberUtils::GetGlobalDenominator());
        // A maxStage of 0 still shows the first gauge.
        gauges[each].SetActive(stage >= 0 && each < std::max(maxStage, 1));
        gauges[each].SetFloat(static_cast<float>(done) / MISSION_COUNT);
        gauges[each].Find("Text").SetGlobalText("CLUB_CHALLENGE_STAGE", each + 1, done, MISSION_COUNT,
                                                NumberUtils::GetMultiplierFromNumerator(ratio));
    }
}

DESCRIBE(ClubChallengeStageInfoController, View, OPERATIONS(OnUpdateVariables))

}
