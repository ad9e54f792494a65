/*
 * Plays the dash, in which reaching certain levels pays a reward. SetUp makes each spin worth a
 * level and begins at level 5, so the tests can count levels in spins. They check the order in
 * which the level, the reward and the next stage are told, and that the coins stay out of the bar
 * until they are collected. The second test lets the event end in the middle of a turn.
 */
#include "local/features/Events.h"
#include "local/features/Levels.h"
#include "tours/Tour.h"
#include "views/effects/Suspense.h"

namespace Korvane {

class LevelUpDashTour : public Tour {
protected:
    void SetUp() override {
        Amend("levels", R"({"experience": {"first": 500, "power": 0}})");  // one spin each
        Amend("level_up_dash", R"({"events": [
            {"hours": 24, "info": {"id": 303, "type": "LEVEL_UP_DASH_MISSION", "constraints": {}}},
            {"hours": 24, "info": {"id": 304, "type": "LEVEL_UP_DASH", "constraints": {}}}]})");
        Prepare([](Local::Call& call) { Local::SetLevel(call, 5); });
    }
};

TEST_F(LevelUpDashTour, RunsToTheFirstStageAndSeesTheEnd) {
    Start();
    Tap("Level Up Dash Event Button");
    WaitForText("REACH LEVEL 12");
    WaitFor("Popup Level Up Dash Main/Dash Music");
    Stop("stages");
    Tap("Popup Level Up Dash Main/Button Close");
    Enter("golden");
    Stop("machine");
    // Two spins lead from level 5 to 7, where the first stage is reached.
    Spin();
    Spin();
    EXPECT_TRUE(Find("Popup Level Up"));
    EXPECT_FALSE(Find("Popup Level Up Dash Main")) << "the level is told first";
    WaitFor("Popup Common Reward");
    Stop("reward");
    // The reward is already the player's but is held as untold; collecting it brings this back to
    // 0.
    EXPECT_EQ(Untold::GetCoins(), 50'000) << "the bar still leaves them out";
    Tap("Popup Common Reward/Button Collect");
    Stop("next stage");
    EXPECT_EQ(Untold::GetCoins(), 0);
    EXPECT_EQ(Me().level, 7);
    EXPECT_EQ(Get("/me/credit"), Me().credit);
    Tap("Popup Level Up Dash Main/Button Close");
    WaitUntilGone("Popup Level Up Dash Main");

    while (CanTap("Bet/Button Minus")) Tap("Bet/Button Minus");  // a level is told before its stage
    // Holding the button starts the auto spin, and the plain tap further down ends it.
    Hold("Button Spin", 1);
    WaitUntil("auto spin to go on by itself after a stage", [this] { return Me().level >= 10; }, 300);
    Tap("Button Spin");
    Run(10);
    if (CanTap("Popup Common Reward/Button Collect")) {  // the next stage waits for a spin without a new level
        Tap("Popup Common Reward/Button Collect");
        Tap("Popup Level Up Dash Main/Button Close");
    }
    EXPECT_EQ(Get("/me/gem"), Me().gem);

    Leave();
    // The events last 24 hours, so a day takes the player past their end.
    Skip(Local::DAY);
    WaitForText("THE DASH IS OVER");
    Stop("over");
}

TEST_F(LevelUpDashTour, AStageThatIsReachedAsTheDashEndsIsToldAllTheSame) {
    Start();
    Tap("Level Up Dash Event Button");
    Tap("Popup Level Up Dash Main/Button Close");
    Enter("golden");
    Spin();
    // Only starts the spin, where Spin would see it through: the dash has to end while this turn
    // is still open.
    Tap("In Game/Button Spin");
    // The server has to have counted level 7 before the day is skipped, or the stage would be
    // reached too late.
    WaitUntil("the reward", [this] { return Untold::GetCoins() == 0 && Me().level == 7; });
    Skip(Local::DAY);
    FinishTurn();
    WaitFor("Popup Common Reward");
    Stop("reward at the end");
    Tap("Popup Common Reward/Button Collect");
    Tap("Popup Level Up Dash Main/Button Close");
    EXPECT_EQ(Get("/me/credit"), Me().credit);
}

}
