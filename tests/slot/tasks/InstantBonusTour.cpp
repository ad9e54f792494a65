/*
 * Sets a credit on the main blackboard, steps the instant bonus task against it and taps the
 * popup's button, checking that the task stays Running until then.
 */
#include "blackboard/MainBlackboard.h"
#include "graph/tasks/ActionTask.h"
#include "tours/Tour.h"

namespace Korvane {

TEST_F(Tour, AnInstantBonusIsToldUntilThePlayerCollectsIt) {
    Start();
    Blackboard* const main = MainBlackboard::Get();
    BlackboardUtils::SetOrCreateValue(main, "bonus", int64_t{25'000});
    Owned<ActionTask> task;
    Content content("graph.json");
    TypeOf<Owned<ActionTask>>().Read(
        &task, Json::Parse(R"({"type": "Korvane.Tasks.Actions.Contents.InstantBBB", "bbbCredit": "/bonus"})"), content);
    // One task object serves both steps, so the second can finish what the first began.
    const auto step = [&] { return task->Execute(nullptr, main); };
    EXPECT_EQ(step(), Status::Running);
    WaitForText("25,000");
    Stop("instant bonus");
    Tap("Popup INS BBB/Button Collect");
    EXPECT_EQ(step(), Status::Success);
}

}
