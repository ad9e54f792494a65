/*
 * Checks that spinning reels land on the given result whatever the frames are like. The fixture
 * drives a whole spin: start all reels, run some frames, set the strip indices, stop, and run on
 * until all stand. Expected symbols are read from the strips themselves. Further tests look at the
 * smoothness of the motion, reels at rest, forced stops, results that do not fit, and symbols
 * destroyed on the way.
 */
#include "slot/TestMachine.h"

#include "engine/base/Log.h"
#include "engine/base/Random.h"

using namespace RedoDoror;

namespace {

struct ReelMovementTest : TestMachine {
    // Frames that take as long as they like, until all reels stand.
    void RunUntilStopped(const std::vector<double>& frames) {
        // The frame lengths repeat in a cycle, and 2000 frames are the limit for a machine that
        // does not come to rest.
        for (int i = 0; i < 2000 && !movement.IsStopped(); ++i) world.Frame(frames[i % frames.size()]);
        // One more frame, to see that the reels stay stopped.
        world.Frame(0.02);
        EXPECT_TRUE(movement.IsStopped());
    }
    void Spin(const List<int>& result, const std::vector<double>& frames, int spinFrames = 12) {
        for (const auto& reel : machine.reels) reel->movement->Spin();
        for (int i = 0; i < spinFrames; ++i) world.Frame(frames[i % frames.size()]);
        EXPECT_EQ(movement.spinningCount(), 3);
        // The result has to be known before the reels are told to stop, since that is where they
        // head for.
        machine.SetStripIndices(result, slot.row);
        for (const auto& reel : machine.reels) reel->movement->Stop();
        RunUntilStopped(frames);
    }
    // The rows that the strip has from a place on.
    std::string OnStrip(int reel, int index, int rows = 3) {
        std::string text;
        // CalcIndex wraps, so from place 9 of ten symbols the rows read 901.
        for (int row = 0; row < rows; ++row)
            text += std::to_string(Strip(reel).strip[Strip(reel).CalcIndex(index + row)]->symbol);
        return text;
    }
};

}

TEST_F(ReelMovementTest, StopsOnEveryIndexOfEveryStripAtAnyFrameLength) {
    FillStrip(0, "0123456789");
    FillStrip(1, "01112334425566678");
    FillStrip(2, "0919293949596979");
    CreateReels();
    // Short, long and uneven frames, some much longer than a usual one.
    const std::vector<double> frameLengths[] = {
        {1 / 60.0}, {0.02}, {0.0071, 0.033, 0.0009}, {0.3, 0.01, 0.051}, {0.12}};
    int spins = 0;
    for (const bool solvesBlanks : {false, true}) {
        machine.GetReel(2).movement->Cast<VerticalReelMovement>()->blankSolver = solvesBlanks;
        // 17 is the length of the longest strip; on the shorter ones, higher indices wrap, such as
        // 12 to place 2 on the first.
        for (int index = 0; index < 17; ++index) {
            // Frame lengths repeat after 5 spins and spin durations after 7, so none of the 34
            // spins has the same combination as another.
            Spin({index, index, index}, frameLengths[spins % std::size(frameLengths)], 5 + spins % 7);
            ++spins;
            for (int reel = 0; reel < 3; ++reel) {
                EXPECT_EQ(Shown(reel), OnStrip(reel, index)) << "reel " << reel << " at " << index;
                for (int row = 0; row < 3; ++row) {
                    const BaseSymbol& symbol = *machine.GetSymbol(reel, row);
                    EXPECT_EQ(symbol.row, row);
                    // Compared exactly: a reel at rest must stand on its rows, at 110, 0 and -110,
                    // without a remainder.
                    EXPECT_EQ(symbol.rectTransform().GetAnchoredPosition().y, 110.0f * static_cast<float>(1 - row));
                }
            }
        }
    }
}

TEST_F(ReelMovementTest, NeverJumpsWhateverAFrameTakes) {
    FillStrip(0, "0123456789");
    FillStrip(1, "01112334425566678");
    FillStrip(2, "9876543210");
    CreateReels();
    for (const auto& reel : machine.reels) reel->movement->Spin();
    // Where each symbol was drawn, as long as it shows the same record.
    OrderedMap<const BaseSymbol*, std::pair<const SymbolInfo*, float>> drawn;
    // A fixed seed, so that a failure can be repeated.
    Random::Seed(3);
    float fastest = 0, lowest = 0;
    for (int i = 0; i < 300; ++i) {
        if (i == 40) {
            machine.SetStripIndices({3, 4, 5}, slot.row);
            for (const auto& reel : machine.reels) reel->movement->Stop();
        }
        // Every ninth frame may take up to half a second, which the motion must not turn into a
        // jump.
        world.Frame(Random::Range(0.001f, i % 9 == 0 ? 0.5f : 0.03f));
        machine.Visit([&](const BaseSymbol& symbol) {
            const float y = symbol.sceneObject->WorldPosition().y;
            auto& [record, before] = drawn[&symbol];
            // A symbol that leaves at the bottom is used again elsewhere with another record. That
            // change of place is no visible jump, so distances count while the record stays the
            // same; a symbol seen for the first time has none yet.
            if (record == &*symbol.symbolInfo) {
                // Falling gives positive distances, and rising, as in the bounce, negative ones.
                fastest = std::max(fastest, before - y);
                lowest = std::min(lowest, before - y);
            }
            record = &*symbol.symbolInfo;
            before = y;
        });
    }
    EXPECT_TRUE(movement.IsStopped());
    EXPECT_GT(fastest, 60);
    EXPECT_LE(fastest, 3 * 60) << "two steps, and one in which the frame before was behind";
    EXPECT_GE(lowest, -20) << "the bounce";
}

TEST_F(ReelMovementTest, AReelAtRestDoesNothing) {
    FillStrip(0, "0123456789");
    FillStrip(1, "0123456789");
    FillStrip(2, "0123456789");
    CreateReels();
    Spin({1, 2, 3}, {0.02});
    world.Frame(0.02);
    auto& still = *machine.GetReel(0).movement->Cast<VerticalReelMovement>();
    // Used as a marker: if it is still 1 after a frame, no step has been calculated.
    still.acceleration = {0, 1, 0};  // that the next step would clear
    world.Frame(0.02);
    EXPECT_EQ(still.acceleration.y, 1);
}

TEST_F(ReelMovementTest, AForcedStopStillLandsOnTheResult) {
    FillStrip(0, "0123456789");
    FillStrip(1, "0123456789");
    FillStrip(2, "0123456789");
    CreateReels();
    // The player may be quicker than the first step.
    for (const double spun : {0.02, 0.001}) {
        // Brings all reels to the same start, so the second round does not begin on the result of
        // the first.
        machine.Shuffle({0, 0, 0});
        for (const auto& reel : machine.reels) reel->movement->Spin();
        world.Frame(spun);
        machine.SetStripIndices({7, 8, 9}, slot.row);
        for (const auto& reel : machine.reels) {
            reel->movement->Play("Spin");
            // Forcing skips the wait but not the landing: the reel still moves for some frames,
            // hence the check that follows.
            reel->movement->ForceStop();
            EXPECT_FALSE(reel->movement->IsStopped());
        }
        RunUntilStopped({0.02});
        EXPECT_EQ(movement.spinningCount(), 0) << "each reel counts once";
        EXPECT_EQ(Shown(0) + Shown(1) + Shown(2), "789890901");
    }
}

TEST_F(ReelMovementTest, AWrongResultLeavesTheMachineSound) {
    CapturedLog log;
    FillStrip(0, "0123456789");
    FillStrip(1, "012");
    FillStrip(2, "0123456789");
    CreateReels();
    // Outside of the strips, and none for the last reel.
    Spin({-25, 1000}, {0.02});
    EXPECT_TRUE(log.Has("[SlotMachine] 3 reels have only 2 places to stop at"));
    // The indices wrap in both directions: -25 is place 5 of ten, and 1000 is place 1 of three.
    EXPECT_EQ(Shown(0) + Shown(1), "567120");
    // A symbol that somebody destroys comes back with the next spin, or while it spins.
    Destroy(*machine.GetSymbol(1, 1)->sceneObject);
    world.Frame(0.02);
    // The reel still refers to the destroyed symbol, and using it throws until the next spin
    // replaces it.
    EXPECT_THROW(machine.GetSymbol(1, 1)->symbolIndex(), MissingObject);
    Spin({4, 5, 6}, {0.02});
    EXPECT_EQ(Shown(0) + Shown(1) + Shown(2), "456201678");
    for (const auto& reel : machine.reels) reel->movement->Spin();
    world.Frame(0.02);
    // This time all symbols of a reel vanish during the spin. No new result is set, so the one
    // from before has to appear again with fresh symbols.
    for (const auto& symbol : machine.GetReel(2).symbols) Destroy(*symbol->sceneObject);
    for (const auto& reel : machine.reels) reel->movement->Stop();
    RunUntilStopped({0.02});
    EXPECT_EQ(Shown(0) + Shown(1) + Shown(2), "456201678");
}
