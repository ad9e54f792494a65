/*
 * Condition tasks that ask about reels, symbols and wins are built from small JSON texts and
 * evaluated once against a test machine. The tests first bring the machine, the content or the
 * game's blackboard into a known state, then compare the task's yes or no with the expected one.
 * Both tests go through Check, which also makes sure that the JSON was read without faults.
 */
#include <fmt/format.h>

#include "blackboard/BlackboardUtils.h"
#include "graph/tasks/ConditionTask.h"
#include "slot/TestMachine.h"
#include "slot/engine/records/SymbolWin.h"
#include "slot/engine/reels/movement/SpinSequenceObject.h"

using namespace RedoDoror;

namespace {

struct CheckSlotTest : TestMachine {
    bool Check(std::string_view type, std::string_view fields) {
        Content content("graph.json");
        Owned<ConditionTask> task;
        const std::string json = fmt::format(R"({{"type": "RedoDoror.Tasks.Conditions.{}", {}}})", type, fields);
        TypeOf<Owned<ConditionTask>>().Read(&task, Json::Parse(json), content);
        // A null task also answers false, so the fault count is what separates a failed read from
        // a condition that does not hold.
        EXPECT_EQ(content.GetFaults(), 0) << json;
        return task && task->CheckOnce(&movement, Blackboard::Of(game));
    }
};

}

TEST_F(CheckSlotTest, ReelsAreAskedForTheirState) {
    for (int reel = 0; reel < 3; ++reel) FillStrip(reel, "0123456");
    CreateReels();
    machine.reels[1]->movement->SetSpinState(SpinState::Stopping);
    // There are three reels, so index 9 is out of range; the expected answer is false, without a
    // fault.
    const std::tuple<const char*, const char*, bool> cases[] = {
        {"CheckStoppingReel", R"("reelIndex": 1)", true},
        {"CheckSpinningReel", R"("reelIndex": 1)", false},
        {"CheckStoppedReel", R"("reelIndex": 0)", true},
        {"CheckStoppedReel", R"("reelIndex": 9)", false},
        {"CheckReelSequence", R"("reelIndex": 1, "condition": "Stopping")", true},
        {"CheckReelSequence", R"("reelIndex": 1, "condition": "PrepareStopped")", false},
    };
    for (const auto& [type, fields, answer] : cases) EXPECT_EQ(Check(type, fields), answer) << type << fields;

    SpinSequenceObject sequence;
    sequence.normalSequences = {{0, {0, 0}, {SpinState::Stopped, SpinState::Stopped}}};
    ContentCustomData::Instance()->spinSequence = &sequence;
    EXPECT_TRUE(Check("CheckReelState", R"("spinType": 0, "reelIndex": 0)"));
    EXPECT_FALSE(Check("CheckReelState", R"("spinType": 0, "reelIndex": 1)"));
}

TEST_F(CheckSlotTest, SymbolsAndWinsAreCompared) {
    EXPECT_TRUE(Check("CheckSymbolMask", R"("valueA": 9, "valueB": "Wild")"));
    EXPECT_FALSE(Check("CheckSymbolMask", R"("valueA": 9, "valueB": "Bar")"));
    SymbolWin win;
    win.earnCredit = 5000000000;
    win.hitCount = 4;
    win.wayCount = std::nullopt;
    Blackboard::Of(game)->SetValue("win", win);
    const auto check = [&](const char* fields) {
        return Check("CheckSymbolWin", std::string(R"("symbolWin": {"$": "win"}, )") + fields);
    };
    EXPECT_TRUE(check(R"("checkValue": {"long": 4999999999})"));
    EXPECT_TRUE(check(R"("symbolWinProperty": "HitCount", "checkType": "EqualTo", "checkValue": 4)"));
    // wayCount is empty here. Taken as 0 it would pass, since 0 < 4, but a missing count fails the
    // comparison.
    EXPECT_FALSE(check(R"("symbolWinProperty": "WayCount", "checkType": "LessThan", "checkValue": 4)"));
    // Nothing is stored under "none", so even a comparison with 0 is false.
    EXPECT_FALSE(Check("CheckSymbolWin", R"("symbolWin": {"$": "none"}, "checkValue": 0)"));
}
