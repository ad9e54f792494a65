#include <gtest/gtest.h>

#include "core/math/GenericExtension.h"
#include "core/math/TweenUtils.h"
#include "spare/core/RandomList.h"

using namespace Korvane;

TEST(MetaMath, IndexesBeyondAList) {
    using namespace GenericExtension;
    const std::vector bounds{10, 20, 30};
    EXPECT_EQ(CircularIndexing(bounds, -4), 30);
    EXPECT_EQ(RangedIndexing(bounds, 9), 30);
    EXPECT_EQ(RandomItem(std::vector<int>()), 0);
    for (const auto& [value, index] : {std::pair{10, 0}, {11, 1}, {31, 3}})
        EXPECT_EQ(IndexOfRange(bounds, value), index);
}

TEST(MetaMath, MovementsAndAmountsEndExactly) {
    EXPECT_NEAR(TweenUtils::TweenInBack(0.5f), -0.0877f, 1e-4);
    EXPECT_EQ(TweenUtils::VectorTweenOutBack({}, {10, 0, 0}, 0.8f).x, 10);
    EXPECT_EQ(MathUtils::Lerp(1, 123'456'789'012'345, 1.5f), 123'456'789'012'345);
}

TEST(MetaMath, ItemsWithoutAProbabilityShareTheRest) {
    Random::Seed(1);
    RandomList<int> list;
    list.Add(0, 0.5f), list.Add(1), list.Add(2);
    int drawn[3] = {};
    for (int i = 0; i < 4000; ++i) ++drawn[list.SelectRandom()];
    EXPECT_NEAR(drawn[0], 2000, 150);
    EXPECT_NEAR(drawn[2], 1000, 150);
}
