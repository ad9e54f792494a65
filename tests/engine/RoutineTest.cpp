/*
 * Tests routines, the coroutines that components run across frames. Runner's routines append a
 * mark to notes after each wait, so the text shows how far one has come at a given frame. A call
 * runs the routine up to its first wait, and each later piece runs inside Frame, as long as the
 * scene object stays active. The tests follow waiting, results, failures, cancelling, replacing
 * and delayed calls; the last one checks how Clock splits time into fixed steps.
 */
#include <gtest/gtest.h>

#include "engine/base/Log.h"
#include "engine/object/World.h"

using namespace Engine;

namespace {

class Runner : public Component {
    OBJECT(Runner)

    std::string notes;
    std::string Notes() { return std::exchange(notes, ""); }

    Routine Count() {
        notes += "0";
        co_await NextFrame();
        notes += "1";
        co_await Seconds(0.5f);
        notes += "2";
        co_await EndOfFrame();
        notes += "3";
    }
    // Lets one frame pass before either outcome, so whoever waits has really been suspended when
    // the result or the failure arrives.
    Task<int> Add(int a, int b) {
        co_await NextFrame();
        if (a < 0) throw std::runtime_error("negative");
        co_return a + b;
    }
    Routine Sum() {
        // The inner task gives 3 + 4 = 7 and the outer one 2 + 7 = 9. They run one after the
        // other, a frame each.
        notes += std::to_string(co_await Add(2, co_await Add(3, 4)));
        try {
            co_await Add(-1, 0);
        } catch (const std::exception& exception) {
            notes += exception.what();
        }
    }
    Routine WaitTwice() {
        // Kept in a variable so that the same task can be awaited twice. It has finished by the
        // second time and fails again at once, within the same frame.
        const Task<int> failing = Add(-1, 0);
        for (int i = 0; i < 2; ++i) {
            try {
                co_await failing;
            } catch (const std::exception& exception) {
                notes += exception.what();
            }
        }
    }
    Routine Fail() {
        co_await NextFrame();
        throw std::runtime_error("lost");
    }
    // The body never looks at the token; being a parameter is enough for the routine to end with
    // it.
    Routine UntilCancelled(CancelToken) {
        struct End {
            std::string& notes;
            // Runs when the suspended routine is torn down, which shows that its locals are
            // destroyed although the loop never ends.
            ~End() { notes += "end"; }
        } end{notes};
        for (;;) co_await NextFrame();
    }
    Routine Deactivate() {
        co_await NextFrame();
        // The routine isn't cut off here but runs on to its next wait, and never comes back from
        // that.
        sceneObject->SetActive(false);
        notes += "still here";
        co_await NextFrame();
        notes += "never";
    }
    Routine Tell() {
        co_await NextFrame();
        Log::Info("goes on");
    }
    void Note() { notes += "called"; }
};
DESCRIBE(Runner, Component, OPERATIONS(Note))

Routine Free(Runner* runner) {
    runner->notes += "a";
    co_await NextFrame();
    runner->notes += "b";
}

struct RoutineTest : testing::Test {
    World world;
    CapturedLog log;
    // Has to follow world, since the scene object is created in it.
    Runner& runner = SceneObject::Create("A").Add<Runner>();
};

}

TEST_F(RoutineTest, GoesOnInLaterFramesAndScaledTime) {
    const Routine routine = runner.Count();
    EXPECT_EQ(runner.Notes(), "0");
    world.Frame(0.1);
    EXPECT_EQ(runner.Notes(), "1");
    world.clock.scale = 2;
    // At double speed this is 0.4 of the 0.5 seconds. The next 0.1 adds 0.2, which ends the wait,
    // and the end of that same frame brings the 3 as well.
    world.Frame(0.2);
    EXPECT_EQ(runner.Notes(), "");
    EXPECT_TRUE(routine.IsRunning());
    world.Frame(0.1);
    EXPECT_EQ(runner.Notes(), "23");
    EXPECT_FALSE(routine.IsRunning());
}

TEST_F(RoutineTest, ResultsAndFailuresReachWhoeverWaits) {
    runner.Sum();
    for (int i = 0; i < 4; ++i) world.Frame(0.01);
    EXPECT_EQ(runner.Notes(), "9negative");
    runner.WaitTwice();
    world.Frame(0.01);
    EXPECT_EQ(runner.Notes(), "negativenegative");
    EXPECT_TRUE(log.lines.empty());
    // Holding the handle doesn't count as waiting, so the failure goes to the log, with the path
    // of the scene object.
    const Routine kept = runner.Fail();
    world.Frame(0.01);
    ASSERT_EQ(log.lines.size(), 1u) << "nobody waits: logged in the same frame";
    EXPECT_TRUE(log.Has("A:")) << log.lines[0].text;
    EXPECT_TRUE(log.Has("lost"));
}

TEST_F(RoutineTest, EndsWithItsSceneObjectsActivityButNotWithItsHandle) {
    runner.Count();
    // Disabling the component leaves its routines running; only the activity of the scene object
    // counts. Switching that off and on again ends them for good, and a second is then more than
    // the wait had left.
    runner.SetEnabled(false);
    world.Frame(0.01);
    EXPECT_EQ(runner.Notes(), "01");
    runner.sceneObject->SetActive(false);
    runner.sceneObject->SetActive(true);
    world.Frame(1);
    EXPECT_EQ(runner.Notes(), "");
    runner.Deactivate();
    for (int i = 0; i < 3; ++i) world.Frame(0.01);
    EXPECT_EQ(runner.Notes(), "still here");
    runner.Count();
    EXPECT_TRUE(log.Has("can't start on an inactive scene object"));
    // Not even the 0 is noted, so a refused routine doesn't run its first piece.
    EXPECT_EQ(runner.Notes(), "");
}

TEST_F(RoutineTest, EndsWithItsObjectThoughThatStaysUntilTheEndOfTheFrame) {
    runner.Tell();
    Destroy(*runner.sceneObject);
    world.Frame(0.01);
    EXPECT_FALSE(log.Has("goes on"));
}

TEST_F(RoutineTest, CancelsStopsAndStartsLater) {
    CancelSource source;
    runner.UntilCancelled(source.Token());
    world.Frame(0.01);
    EXPECT_EQ(runner.Notes(), "");
    source.Cancel();
    world.Frame(0.01);
    EXPECT_EQ(runner.Notes(), "end");
    const Routine stopped = runner.UntilCancelled({});
    // Takes effect at once, unlike Cancel, after which the test runs a frame.
    stopped.Stop();
    EXPECT_EQ(runner.Notes(), "end");

    const auto later = [](std::string* notes) -> Routine {
        *notes += "a";
        co_await NextFrame();
        *notes += "b";
    };
    // No component is among the parameters, so nothing runs until Start names one. Free gets a
    // runner and begins right with the call.
    Routine routine = later(&runner.notes);
    EXPECT_EQ(runner.Notes(), "");
    routine.Start(&runner);
    world.Frame(0.01);
    EXPECT_EQ(runner.Notes(), "ab");
    Free(&runner);
    EXPECT_EQ(runner.Notes(), "a");
    EXPECT_TRUE(log.lines.empty());
}

TEST_F(RoutineTest, OneThatBeginsAnewEndsTheOneBefore) {
    SoleRoutine counting = runner.Count();
    world.Frame(0.1);
    // The new routine is called before the assignment ends the old one, which is why the second 0
    // follows the 01 of the first.
    counting = runner.Count();
    EXPECT_EQ(runner.Notes(), "010");
    // The first frame brings the 1, and three more make 0.6 seconds, enough for the 2 and the 3.
    // The old routine would have added a 2 and a 3 of its own.
    for (int frame = 0; frame < 5; ++frame) world.Frame(0.2);
    EXPECT_EQ(runner.Notes(), "123") << "and nothing of the first";
    EXPECT_FALSE(counting.IsRunning());
}

TEST_F(RoutineTest, CallsOperationsLater) {
    runner.CallLater("Note", 0.3f);
    runner.CallLater("Note", 0.1f);
    world.Frame(0.15);
    EXPECT_EQ(runner.Notes(), "called");
    // One of the two calls is still due at 0.3 seconds. It is dropped by name, so passing 0.45
    // brings nothing.
    runner.CancelCalls("Note");
    world.Frame(0.3);
    EXPECT_EQ(runner.Notes(), "");
}

TEST(Clock, FixedStepsKeepPaceButNeverStallAFrame) {
    Clock clock;
    const auto steps = [&](double seconds) {
        clock.Advance(seconds);
        int count = 0;
        while (clock.StepFixed()) ++count;
        return count;
    };
    int total = 0;
    for (int i = 0; i < 60; ++i) total += steps(1 / 60.0);
    // One second in sixtieths holds 50 steps of 0.02, so what is left over in a frame carries on
    // to the next.
    EXPECT_EQ(total, 50);
    // 0.3 seconds would be 15 steps, but one frame gets no more than 2. The rest is dropped and
    // not owed, as the next short frame shows with 0.
    EXPECT_EQ(steps(0.3), 2);
    EXPECT_EQ(steps(0.001), 0);
    clock.scale = 0;
    EXPECT_EQ(steps(0.1), 0);
}
