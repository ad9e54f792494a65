/*
 * Runs content tasks one by one on the shared content blackboard and checks the tree of game,
 * turn, spin and bonus that they leave there. Begin tasks open a node inside the current one and
 * End tasks close it, so their order in a test is the nesting of the tree. Wins climb from the
 * node where they are made to those around it, and the player's credit changes as turns are paid
 * for and settled.
 */
#include <gtest/gtest.h>

#include "blackboard/BlackboardTree.h"
#include "blackboard/ContentBlackboard.h"
#include "blackboard/MainBlackboard.h"
#include "blackboard/contents/ContentsVersionManager.h"
#include "core/host/MetaSystem.h"
#include "engine/base/Log.h"
#include "engine/object/World.h"
#include "graph/tasks/ActionTask.h"
#include "slot/SlotWorld.h"
#include "slot/engine/content/ContentEvent.h"

using namespace Korvane;
using namespace BlackboardUtils;

namespace {

struct ContentTreeTest : SlotWorld {
    // Builds the JSON of one task, reads the task from it and executes it a single time, so a
    // Running result comes back as it is. The fields are bare JSON members without braces:
    // BeginTurn with "historyLimit": 1 becomes {"type":
    // "Korvane.Tasks.Actions.Contents.BeginTurn", "historyLimit": 1}.
    Status Run(std::string_view type, std::string_view fields = "", std::string_view group = "Contents") {
        Content content("graph.json");
        Owned<ActionTask> task;
        const std::string json = fmt::format(R"({{"type": "Korvane.Tasks.Actions.{}.{}"{}{}}})", group, type,
                                             fields.empty() ? "" : ", ", fields);
        TypeOf<Owned<ActionTask>>().Read(&task, Json::Parse(json), content);
        return task->Execute(nullptr, ContentBlackboard::Get());
    }
    int64_t Earned(std::string_view node) { return FindValue<int64_t>(std::string(node) + "/earnCredit"); }
};

}

TEST_F(ContentTreeTest, RecordsTurnsWithTheirSpinsAndBonuses) {
    std::string events;
    const MessageDispatcher::EventDelegate listener = [&](const EventData& event) { events += event.name + " "; };
    ContentEvent::Register(listener);
    RedoDoror::ContentsVersionManager::GetGameVersion("slot1");
    Run("BeginGame");
    EXPECT_EQ(FindValue<int>("./game/gameVersion"), 1);
    EXPECT_EQ(FindValue<int64_t>("./extraBetCredit"), 25) << "a quarter of the first bet";
    Run("BeginTurn", R"("historyLimit": 1)");
    // The bet of 100, four times the 25 above, has been paid by now.
    EXPECT_EQ(host.credit, 9'900);
    Run("BeginSpin");
    Run("BeginBonus", R"("bonusId": 7)");
    Run("BeginSpin");
    Run("BeginSpinBonus", R"("bonusId": 7)");

    // A win counts where it was made and in all around it.
    SetOrCreateValue(ContentBlackboard::Get(), "win", int64_t{500});
    // The field names the blackboard value to add, here the 500 stored just before, and not the
    // number itself.
    Run("AddBonusEarnCredit", R"("earnCredit": "win")");
    EXPECT_EQ(Earned("./bonus"), 500);
    EXPECT_EQ(Earned("./bonus/parent"), 500);
    EXPECT_EQ(Earned("./bonus/parent/parent"), 500);
    EXPECT_EQ(Earned("./turn"), 500);
    EXPECT_EQ(Earned("./game"), 500);
    // This value counts only what the node won itself, so the spin around the bonus keeps 0.
    EXPECT_EQ(FindValue<int64_t>("./bonus/singleCredit"), 500);
    EXPECT_EQ(FindValue<int64_t>("./bonus/parent/singleCredit"), 0);

    Run("EndBonus");
    Run("EndSpin");
    Run("EndBonus");
    EXPECT_EQ(ContentBlackboard::Bonus(), nullptr);
    // With the inner nodes closed, the current spin is again the one that the turn holds.
    EXPECT_EQ(ContentBlackboard::Spin(), ContentBlackboard::Turn()->GetValue<Ref<Blackboard>>("spin"));
    Run("EndSpin");
    Run("ApplyTurnCredit");
    Run("EndTurn");
    // 9,900 and the win of 500 make 10,400.
    EXPECT_EQ(host.credit, 10'400);
    EXPECT_EQ(
        events,
        "BeginGame BeginTurn BeginSpin BeginBonus BeginSpin BeginBonus EndBonus EndSpin EndBonus EndSpin EndTurn ");
    // The listener writes to a local string, so it has to go before the test ends. The turns below
    // are not recorded for that reason.
    ContentEvent::UnRegister(listener);

    for (int i = 0; i < 3; ++i) Run("BeginTurn", R"("historyLimit": 1)");
    const auto history = ContentBlackboard::Get()->GetValue<BlackboardList>("history");
    ASSERT_EQ(history.size(), 1u);
    // Four turns have begun, counted from 0. The open one is not in the history, and the limit of
    // 1 keeps just its forerunner, turn 2.
    EXPECT_EQ(history[0]->GetValue<int>("turnIndex"), 2);
}

TEST_F(ContentTreeTest, FailsWithoutTheNodeThatATaskNeeds) {
    EXPECT_EQ(Run("EndSpin"), Status::Failure);
    EXPECT_TRUE(log.Has("there is no spin in the content"));
    Run("BeginTurn");
    Run("BeginSpin");
    Run("BeginSpin");
    EXPECT_TRUE(log.Has("[Content] BeginSpin failed. Spin always placed under Turn or Bonus."));
    // Put there by hand, this bonus has no spin around it to return to.
    SetOrCreateValue(ContentBlackboard::Get(), "bonus", CreateBlackboard("bonus"));
    EXPECT_EQ(Run("EndBonus"), Status::Failure) << "it is in no spin";
}

TEST_F(ContentTreeTest, ClaimsOnlyTheBonusThatIsOpen) {
    const auto claim = [&](const char* task) { return Run(task, R"("bonusId": 7)", "ClientAPI"); };
    // Without an open bonus the task logs an error and stays Running instead of failing.
    EXPECT_EQ(claim("ClaimBonus"), Status::Running);
    EXPECT_TRUE(log.Has("ERROR: Null bonus found in ClaimBonus(7)"));
    Blackboard* const bonus = GetOrCreateBlackboard(ContentBlackboard::Get(), "bonus");
    SetOrCreateValue(bonus, "bonusId", 3);
    SetOrCreateValue(GetOrCreateBlackboard(bonus, "response"), "uid", std::string("a-1"));
    EXPECT_EQ(claim("ClaimKenoBonus"), Status::Running);
    EXPECT_TRUE(log.Has("uid : a-1"));
    // The log names the bonus asked for first and then the open one. It says ClaimBonus for the
    // Keno task as well.
    EXPECT_TRUE(log.Has("ERROR: bonusId(7) is not mached in ClaimBonus(3)"));
    SetOrCreateValue(bonus, "bonusId", 7);
    EXPECT_EQ(claim("ClaimBonus"), Status::Success);
}

TEST_F(ContentTreeTest, StakesTheWinOfTheTurn) {
    Run("BeginTurn");
    SetOrCreateValue(ContentBlackboard::Turn(), "earnCredit", int64_t{1000});
    Run("BeginGamble", R"("gambleCredit": 1000)");
    // The stake leaves the turn's win at once: 1,000 less 1,000. What the gamble wins comes back
    // into the turn.
    EXPECT_EQ(Earned("./turn"), 0);
    SetOrCreateValue(ContentBlackboard::Get(), "win", int64_t{2000});
    Run("AddGambleEarnCredit", R"("earnCredit": "win")");
    Run("EndGamble");
    EXPECT_EQ(Earned("./turn"), 2000);
    // The bet of 100 and the stake of 1,000.
    EXPECT_EQ(FindValue<int64_t>("./turn/spentCredit"), 1100);
}
