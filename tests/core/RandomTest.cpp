/*
 * Checks weighted picks, shuffles and lists of unique numbers. A fixed seed makes each run draw
 * the same numbers, and the counts are compared with the expected share within a margin, so a
 * change in how draws are made can shift them.
 */
#include <gtest/gtest.h>

#include "core/random/RandomUtils.h"
#include "core/random/WeightRandomGenerator.h"
#include "engine/object/World.h"

using namespace RedoDoror;
using namespace RedoDoror::RandomUtils;

TEST(RandomUtils, PicksByWeight) {
    Random::Seed(1);
    const List<int> sums = GetAccumulatedWeightList(std::vector<int>{3, 0, 5});
    // Running sums of the weights: an index is picked when the draw falls between the sum before
    // it and its own. Index 1 adds nothing, so it has no room.
    EXPECT_EQ(*sums, (std::vector<int>{3, 3, 8}));
    int picked[3] = {};
    for (int i = 0; i < 8000; ++i) ++picked[WeightRandom(sums)];
    // 3 of 8 parts of 8000 draws.
    EXPECT_NEAR(picked[0], 3000, 200);
    EXPECT_EQ(picked[1], 0);
    EXPECT_EQ(WeightRandom({}), -1);
    // When no weight is above zero the last index is given.
    EXPECT_EQ(WeightRandom(std::vector<int>{0, 0, 0}), 2);
    EXPECT_EQ(*WeightRandomList(List<std::string>{"a", "b"}, std::vector<int>{0, 1}, 2),
              (std::vector<std::string>{"b", "b"}));
}

TEST(RandomUtils, ShufflesWithoutLosingAny) {
    Random::Seed(1);
    const List<int> ordered{1, 2, 3, 4, 5, 6, 7, 8};
    List<int> shuffled = Shuffle(ordered);
    EXPECT_EQ(ordered[7], 8);
    EXPECT_NE(*shuffled, *ordered);
    EXPECT_TRUE(std::is_permutation(shuffled.begin(), shuffled.end(), ordered.begin()));
    // The upper bound is left out: 1 to 9 gives the eight numbers 1 to 8.
    EXPECT_TRUE(std::is_permutation(ordered.begin(), ordered.end(), UniqueRandomList(1, 9).begin()));
    EXPECT_TRUE(std::is_permutation(ordered.begin(), ordered.end(), UniqueRandomList(1, 9, 8).begin()));
    EXPECT_TRUE(UniqueRandomList(5, 5).empty());
    // Only 1 and 2 lie in the range, so three unique numbers cannot be had.
    EXPECT_THROW(UniqueRandomList(1, 3, 3), std::invalid_argument);
}

TEST(WeightRandomGenerator, GivesTheLastIndexWhatTheOthersLeave) {
    World world;
    Random::Seed(1);
    auto& generator = SceneObject::Create("A").Add<WeightRandomGenerator>();
    EXPECT_EQ(generator.TakeOne(), -1);
    generator.probabilities = {0.2f, 0.3f, 0.9f};
    int picked[3] = {};
    for (int i = 0; i < 10000; ++i) ++picked[generator.TakeOne()];
    // 0.2 of 10000 draws. The weights are not scaled to their sum of 1.4, which would give about
    // 1429; the last index gets the remaining 0.5, whatever its own 0.9 says.
    EXPECT_NEAR(picked[0], 2000, 200);
    EXPECT_NEAR(picked[1], 3000, 200);

    auto& sets = SceneObject::Create("B").Add<MultipleWeightRandomGenerator>();
    sets.probabilities = {{{1, 0}}, {{0, 1}}};
    sets.currentWeightsIndex = 1;
    EXPECT_EQ(sets.TakeOne(), 1);
    sets.currentWeightsIndex = 2;
    EXPECT_THROW(sets.TakeOne(), std::out_of_range);
}
