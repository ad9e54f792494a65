#pragma once

#include "views/View.h"

namespace Korvane {

// How far a club's challenge is: a gauge for each of its stages, with what that stage multiplies the reward by.
class ClubChallengeStageInfoController : public View {
    OBJECT(ClubChallengeStageInfoController)

    static constexpr int MISSION_COUNT = 4;

    // The stage counts from 0, maxStage is how many there are. Below 0 it shows nothing.
    void OnUpdateVariables(int stage, int maxStage, int progressCount, List<int64_t> rewardRatioNumeratorList);
};

}
