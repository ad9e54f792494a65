/*
 * Loads two spin sequences and follows their delays as scaling is switched on, limited by
 * thresholds and suspended by a bonus board. The boards must exist while delays are asked for.
 */
#include <gtest/gtest.h>

#include "blackboard/Boards.h"
#include "slot/engine/reels/movement/SpinSequenceObject.h"

using namespace RedoDoror;

TEST(SpinSequenceObject, IsSpedUpOutsideOfBonusGames) {
    Boards boards;
    SpinSequenceObject sequence;
    Content content("sequence");
    sequence.Load(R"({"normalSequences": [
        {"spinDelay": 2, "reelStopDelays": [0.4, 0.8], "reelStopConditions": ["Spinning", "PrepareStopped"]},
        {"spinDelay": 2, "reelStopDelays": [0.4, 0.8], "reelStopConditions": [0, 3]}]})",
                  content);
    EXPECT_EQ(content.GetFaults(), 0);
    sequence.UpdateScaler(0.5f, 0.5f, 0.25f, 0.25f);
    EXPECT_EQ(sequence.GetSpinDelay(0), 2) << "not switched on yet";
    sequence.type = 1;
    // The first two factors belong to sequence 0 and the last two to sequence 1: 2 * 0.5 = 1 and 2
    // * 0.25 = 0.5.
    EXPECT_EQ(sequence.GetSpinDelay(0), 1);
    EXPECT_EQ(sequence.GetSpinDelay(1), 0.5f);
    EXPECT_EQ(sequence.GetReelStopDelay(0, 1), 0.4f);

    sequence.scalers[0].spinDelayThreshold = 1.5f;
    sequence.scalers[0].reelStopDelayThresholds = {0.3f};
    sequence.UpdateScaler(0.5f, 0.5f, 1, 1);
    // 2 * 0.5 = 1 is raised to the threshold of 1.5, and for reel 0 0.4 * 0.5 = 0.2 is raised to
    // 0.3.
    EXPECT_EQ(sequence.GetSpinDelay(0), 1.5f);
    EXPECT_EQ(sequence.GetReelStopDelay(0, 0), 0.3f);
    EXPECT_EQ(sequence.GetReelStopDelay(0, 1), 0.4f) << "has no threshold of its own";
    EXPECT_EQ(sequence.GetReelStopCondition(1, 1), SpinState::Stopped);

    // While the content has this board, the delays come back unscaled.
    BlackboardUtils::GetOrCreateBlackboard(&boards.content, "bonus");
    EXPECT_EQ(sequence.GetSpinDelay(0), 2);
    EXPECT_EQ(sequence.GetReelStopDelay(0, 0), 0.4f);
    EXPECT_THROW(sequence.GetSpinDelay(2), std::out_of_range);
}
