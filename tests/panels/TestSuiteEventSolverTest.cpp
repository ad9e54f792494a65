/*
 * Checks that a solver picks one of the handlers registered under a name, in proportion to their
 * weights, and copes with missing ones.
 */
#include "panels/TestSuiteEventSolver.h"

#include <gtest/gtest.h>

#include "engine/base/Random.h"

namespace Korvane {

namespace {

class Player : public Component {
    OBJECT(Player)

    void Spin() { ++spins; }
    void Wait() { ++waits; }
    int spins = 0, waits = 0;
};
DESCRIBE(Player, Component)

}

TEST(TestSuiteEventSolverTest, SolvesByWeight) {
    World world;
    // A fixed seed makes the draws repeatable.
    Random::Seed(1);
    auto& solver = SceneObject::Create("Solver").Add<TestSuiteEventSolver>();
    auto& player = SceneObject::Create("Player").Add<Player>();
    const auto spin = Bind(&player, &Player::Spin), wait = Bind(&player, &Player::Wait);
    solver.Solve("turn");
    solver.UnRegister("turn", spin);

    solver.Register("turn", spin, 3);
    solver.Register("turn", wait, 1);
    for (int i = 0; i < 1000; ++i) solver.Solve("turn");
    EXPECT_EQ(player.spins + player.waits, 1000);
    // Weights of 3 and 1 give 3/4 of 1000, with room for chance.
    EXPECT_NEAR(player.spins, 750, 60);

    solver.UnRegister("turn", spin);
    // Removing a handler that is already gone must leave the other one in place.
    solver.UnRegister("turn", spin);
    solver.Solve("turn");
    EXPECT_GT(player.waits, 1000 - 750 - 60);
    solver.UnRegister("turn", wait);
    EXPECT_FALSE(solver.HasSolver("turn"));
    solver.Register("turn", spin, 0);
    const int before = player.spins;
    solver.Solve("turn");
    EXPECT_EQ(player.spins, before + 1) << "the only one, though it has no weight";
}

}
