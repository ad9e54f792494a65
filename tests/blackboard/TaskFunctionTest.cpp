/*
 * Declares three small tasks as functions and runs them by name with JSON fields, to check how
 * parameters are bound, captions built and routines stepped.
 */
#include "blackboard/tasks/TaskFunction.h"

#include <gtest/gtest.h>

#include "tasks/RunByName.h"

namespace RedoDoror::FunctionsOfTest {

constexpr std::string_view TASK_NAMESPACE = "Test";

ACTION(Scale, "{0} = {1} x {2}", Out<int64_t> saveAs, At<int64_t> valueA, int factor = 3,
       Dictionary<int, int> offsets = {}) {
    // Reading valueA ends the task as failed when the board has no such variable. With price 7 and
    // no offsets this is 7 * 3 + 0 = 21.
    saveAs = *valueA * factor + static_cast<int>(offsets.size());
};
// In the caption {1:all |the } picks a word by the flag, and the part with {2} disappears when
// delay is not set.
ACTION(Call, "Call {1:all |the }{0}{2: after {0}, $ s}", [[maybe_unused]] std::string name,
       [[maybe_unused]] bool isGlobal, [[maybe_unused]] float delay){};
ACTION(CountUp, "", Out<int> count, int frames)->Task<bool> {
    for (int i = 0; i < frames; ++i) {
        count = count.Get() + 1;
        co_await NextFrame();
    }
    co_return frames < 5;
};

using TaskFunctionTest = RunByName;

TEST_F(TaskFunctionTest, ContentSetsParametersByTheirNames) {
    board.SetValue("price", int64_t{7});
    EXPECT_EQ(Run("Test.Scale", R"("valueA": "price")", {"saveAs"}), "21");
    EXPECT_EQ(task->info(), "$saveAs = price x 3");
    const CapturedLog log;
    EXPECT_EQ(Run("Test.Scale", R"("valueA": "nothing")", {"saveAs"}), "failed");
}

TEST_F(TaskFunctionTest, ACaptionHasWordsForWhatIsSet) {
    Run("Test.Call", R"("name": "Win", "isGlobal": true, "delay": 2)");
    EXPECT_EQ(task->info(), "Call all Win after Win, 2 s");
    Run("Test.Call", R"("name": "Win")");
    EXPECT_EQ(task->info(), "Call the Win");
}

TEST_F(TaskFunctionTest, ARoutineLastsAndEndsWithItsTask) {
    EXPECT_EQ(Run("Test.CountUp", R"("frames": 2)", {"count"}), "running");
    EXPECT_EQ(Finish(), Status::Success);
    EXPECT_EQ(Run("Test.CountUp", R"("frames": 6)"), "running");
    EXPECT_EQ(Finish(), Status::Failure);
    Run("Test.CountUp", R"("frames": 4)", {"count"});
    task->Stop();
    for (int i = 0; i < 3; ++i) world.Frame(0.1);
    // The first run left 2, the second named no output, and the first step of the third made 3.
    // Stop keeps the later frames from adding more.
    EXPECT_EQ(board.GetValue<int>("count"), 3);
}

}
