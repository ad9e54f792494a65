/*
 * Checks numbers that roll towards a target: the step arithmetic by itself, the component that
 * chases a value over frames, and the tasks that do the same to a blackboard variable or look up
 * spins and wins. The fixture's board hands values to the tasks and shows what they saved. The
 * counters move in steps of fixed length, so what they should show follows from counting frames.
 */
#include <gtest/gtest.h>

#include "lobby/ingame/counters/RollUp.h"
#include "tasks/MetaTasksFixture.h"
#include "ui/context/ContextCompositor.h"
#include "ui/context/ContextProperties.h"
#include "views/effects/ChaseTypeLong.h"

namespace Test::OfCounters {

using namespace Korvane;
using CountersTest = MetaTasksFixture;

// Keeps the last string written to it, so that a test can read what a chase shows.
struct NotedText : ContextCompositor, IContextText {
    OBJECT(NotedText)

    std::string GetText() const override { return text; }
    void SetText(const std::string& newText) override { text = newText; }

    std::string text;
};
DESCRIBE(NotedText, ContextCompositor)

TEST(RollUp, TakesLongerForMoreWithinItsLimits) {
    const struct {
        int64_t change;
        float longest;
        int frames;
    } cases[] = {{1000, 20, 10}, {10'000, 20, 20}, {100'000, 20, 120}, {100'000, 5, 50},
                 {3, 20, 3},     {-500, 20, 1},    {1000, 0, 1}};
    // At 0.1 seconds a frame, a change of 1000 lasts one second and 100'000 lasts twelve, or five
    // when the limit says so. The change of 3 takes one frame a coin, and a fall or a limit of 0
    // arrives at once.
    for (const auto& [change, longest, expected] : cases) {
        RollUp rollUp;
        int frames = 0;
        // The cap of 1000 frames turns a roll that misses its target into a wrong count instead of
        // an endless loop.
        for (int64_t coins = 700; coins != 700 + change && frames < 1000; ++frames)
            coins = rollUp.Step({1000, 1, 2, {0, longest}}, coins, 700 + change, 0.1f);
        EXPECT_NEAR(frames, expected, 1) << change;
    }
}

TEST_F(CountersTest, AChaseGoesOnFromWhatItHasShown) {
    SceneObject& object = SceneObject::Create("Jackpot");
    auto& chase = object.Add<ChaseTypeLong>();
    auto& text = object.Add<ContextCompositor>();
    const auto progress = BlackboardUtils::GetOrCreateVariable<int64_t>(&board, "progress");
    const auto chaseFor = [&](int frames, int64_t prev, int64_t current, bool isNonStop = false) {
        chase.SetNonstopChase(&text, prev, current, 1000, "", StringTableType::Global, isNonStop, 100, progress);
        for (int i = 0; i < frames; ++i) World::Current().Frame(0.05);
        return static_cast<double>(*progress);
    };
    EXPECT_EQ(chaseFor(30, 1000, 2000), 2000);
    // Progress stands at 2000, so ten frames of 0.05 seconds cover half of the way to 3000. The
    // given 0 is not where it begins.
    EXPECT_NEAR(chaseFor(10, 0, 3000), 2500, 60);
    // Two seconds from 100 end near 300, past the current 200, since a nonstop chase doesn't halt
    // there.
    EXPECT_NEAR(chaseFor(40, 100, 200, true), 300, 6) << "won, and begun anew";
    object.SetActive(false);
    const int64_t frozen = *progress;
    World::Current().Frame(0.05);
    EXPECT_EQ(*progress, frozen);

    // Without a variable it remembers by itself.
    auto& counted = SceneObject::Create("Count");
    auto& own = counted.Add<ChaseTypeLong>();
    auto& shown = counted.Add<NotedText>();
    for (const auto& [current, frames] : {std::pair{100, 30}, {110, 2}}) {
        own.SetNonstopChase(&shown, 0, current, 1000, "", StringTableType::Global, false, 100);
        for (int i = 0; i < frames; ++i) World::Current().Frame(0.05);
    }
    // Two frames add about one coin to the 100 already shown; a start from the given 0 would leave
    // it far below.
    EXPECT_NEAR(std::stoi(shown.text), 101, 1);
}

TEST_F(CountersTest, TasksRollAVariableToItsTarget) {
    for (const auto& [name, fields] :
         {std::pair{"UpdateContentCredit", R"("unitCredit": 1000, "minTime": 1, "maxTime": 4)"},
          {"UpdateCredit", R"("maxAnimationTime": 1, "minCreditPerSecond": 5)"}}) {
        board.SetValue("currentCredit", int64_t{0});
        board.SetValue("targetCredit", int64_t{300});
        EXPECT_EQ(Run(name, fields, {"currentCredit", "targetCredit"}), "running");
        EXPECT_LT(board.GetValue<int64_t>("currentCredit"), 300);
        EXPECT_EQ(Finish(), Status::Running);
        EXPECT_EQ(Show({"currentCredit"}), "300") << name;
    }
}

TEST_F(CountersTest, TasksFindTheBetWithSpinsAndGradeAWin) {
    // Zeros are passed over: from the front 3 is found at index 1, from the back 5 at index 3.
    SetState(content, "/bonusSpinList", List<int>{0, 3, 0, 5});
    EXPECT_EQ(Run("GetBonusSpinIndex", "", {"saveAsIndex", "saveAsSpinCount"}), "1 3");
    EXPECT_EQ(Run("GetBonusSpinIndex", R"("fromLast": true)", {"saveAsIndex", "saveAsSpinCount"}), "3 5");
    EXPECT_EQ(Run("GetGameSpinIndex", "", {"saveAsIndex", "saveAsSpinCount"}), "-1 0");

    AddTexts({{"WALL_OF_EPIC_LEFT_TEXT_0", "now"},
              {"WALL_OF_EPIC_LEFT_TEXT_1", "{0}m"},
              {"WALL_OF_EPIC_LEFT_TEXT_3", "{0}d"},
              {"WALL_OF_EPIC_LEFT_TEXT_4", "{0}D"}});
    // The board refers to itself, so the task reads the ratio and the timestamp set below.
    board.SetValue("win", Ref(&board));
    // The ratios lie at the steps of 200 and 500. The ages do the same for time: 59'999 ms is not
    // yet a minute, 3'599'999 ms makes 59 whole ones.
    for (const auto& [ratio, age, expected] : {std::tuple{199, 59'999, "0 now"},
                                               {200, 3'599'999, "1 59m"},
                                               {499, 86'400'000, "1 1d"},
                                               {500, 864'000'000, "2 10D"}}) {
        board.SetValue("winRatio", int64_t{ratio});
        board.SetValue("reportedTimestamp", now - age);
        EXPECT_EQ(Run("GetWallOfEpicInfoBB", R"("infoBB": {"$": "win"})", {"winGrade", "leftTimeAgo"}), expected);
    }
}

}
