/*
 * Checks that a ConditionChecker reports a change of its combined state when it notices it, not
 * when it happens.
 */
#include <gtest/gtest.h>

#include "core/math/ConditionChecker.h"

using namespace Korvane;

TEST(ConditionCheckerTest, TellsWhenItIsFoundToHaveTurned) {
    ConditionChecker<int> checker(TrueCase::ALL_TRUE);
    int turns = 0;
    checker.onChange.Add([&] { ++turns; });
    bool isReady = true;
    checker.SetOrAddState(1, [&] { return isReady; });
    checker.SetOrAddState(2, true);
    EXPECT_EQ(turns, 1);
    // Nobody is told yet; the State() below finds the change and counts the second turn.
    isReady = false;
    EXPECT_FALSE(checker.State());
    checker.RemoveState(1);
    EXPECT_EQ(turns, 2);
    EXPECT_TRUE(checker.State());
    EXPECT_EQ(turns, 3);
}
