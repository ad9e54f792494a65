/*
 * Tests the shared celebrations, jackpot banners and total popups, using the elephant machine as
 * their stage. Most tests start a show directly, keep its Routine, and then alternate short runs
 * with presses or taps to see whether the show has moved on or ended. The run lengths are part of
 * the checks: a longer wait could let a count finish by itself and hide what the input did.
 */
#include "machines/MachineTour.h"
#include "slot/engine/sound/GSManager.h"
#include "slot/machine/bonus/JackpotBonus.h"
#include "slot/machine/show/MachinePopups.h"

namespace ZaruDovido::Slot {

namespace {

struct CelebrationTour : MachineTour {
    CelebrationTour() : MachineTour("elephant") {}

    template <class T>
    T& Part() const {
        return *Ref(flow().sceneObject->GetBelow<T>(true));
    }
};

TEST_F(CelebrationTour, CelebratesBigWinsInFiveGrades) {
    Sit();
    for (const int grade : {0, 1, 2, 3, 4}) {
        const Routine shown =
            Part<Celebration>().Show(grade, MachineText(fmt::format("BIG_WIN_{}", grade)), 1'234'500 * (grade + 1));
        Run(1.9);
        Stop(fmt::format("big win {}", grade + 1));
        // The comma calls Hurry on each check before the routine is asked whether it still runs.
        WaitUntil("the end", [&] { return Hurry(), !shown.IsRunning(); });
        Run(0.5);
        EXPECT_FALSE(Find("Big Win/Parts"));
    }
}

TEST_F(CelebrationTour, WhatATotalHasCountedStandsAtOnceAndHasNoSecondFanfare) {
    Sit();
    // The last argument equals the amount, so nothing is left to count: the full number must stand
    // after 0.2 seconds, with Applause in use and Win_5 not.
    const Routine shown = Part<Celebration>().Show(2, "MEGA", 7'654'321, 7'654'321);
    Run(0.2);
    EXPECT_NE(Text("Big Win").find("7,654,321"), std::string::npos);
    EXPECT_EQ(GSManager::Find("Win_5").GetUseCount(), 0);
    EXPECT_EQ(GSManager::Find("Applause").GetUseCount(), 1);
    WaitUntil("the end", [&] { return !shown.IsRunning(); });
}

TEST_F(CelebrationTour, APressSpellsTheNameToItsEnd) {
    Sit();
    const Routine shown = Part<Celebration>().Show(4, "EPIC WIN", 7'654'321);
    Run(0.8);
    // The name must still be incomplete here, or the press below would prove nothing. Two frames
    // later it has to be whole, while the show itself goes on.
    EXPECT_NE(Text("Big Win/Name"), "EPIC WIN");
    Press(Key::Space);
    Run(2 * FRAME);
    EXPECT_EQ(Text("Big Win/Name"), "EPIC WIN");
    ASSERT_TRUE(shown.IsRunning());
}

TEST_F(CelebrationTour, ATapEndsAJackpotsCountAndTheNextOneItsMoment) {
    Sit();
    Play(R"({"wins": false})");
    for (const int index : {0, 1, 2, 3, 4}) {
        const Routine shown = Part<JackpotBonus>().Present(index, 7'654'321);
        WaitFor("Jackpot Banner");
        Run(0.3);
        Stop(fmt::format("jackpot {} takes off", index + 1));
        // This tap comes 0.3 seconds after the banner appears and must be ignored: 1.2 seconds
        // later the amount is still incomplete. The second tap completes the amount, and the third
        // ends the show.
        Tap("Jackpot Banner/Shade");
        Run(1.2);
        const auto isCounted = [&] { return Text("Jackpot Banner").find("7,654,321") != std::string::npos; };
        EXPECT_FALSE(isCounted()) << "the first moment hears no tap";
        Stop(fmt::format("jackpot {}", index + 1));
        Tap("Jackpot Banner/Shade");
        Run(0.1);
        EXPECT_TRUE(isCounted());
        Run(0.5);
        ASSERT_TRUE(shown.IsRunning());
        Tap("Jackpot Banner/Shade");
        Run(0.5);
        EXPECT_FALSE(shown.IsRunning());
    }
}

TEST_F(CelebrationTour, TheKeyThatSpinsDoesOneThingAtATime) {
    Sit();
    Play(R"({"wins": true})");
    const Routine total = flow().popups->ShowTotal();
    WaitFor("Total/Button Collect");
    MachinePopup& shown = *Ref(Find("Popup Manager/Total")->Get<MachinePopup>());
    Run(0.4);
    // Guards the step that follows: only a total that is still counting can show that the first
    // press ends the count and leaves the popup open for the second.
    ASSERT_TRUE(shown.IsCounting());
    Press(Key::Space);
    Run(0.5);
    EXPECT_FALSE(shown.IsCounting());
    ASSERT_TRUE(total.IsRunning()) << "it has ended the count, and no more";
    Press(Key::Space);
    Run(0.3);
    EXPECT_FALSE(total.IsRunning());

    const Routine jackpot = Part<JackpotBonus>().Present(0, 7'654'321);
    WaitFor("Jackpot Banner");
    // As long as the 0.3 and 1.2 seconds of the tap test together, so the banner is past the
    // moment in which it ignores input.
    Run(1.5);
    Press(Key::Space);
    Run(0.2);
    EXPECT_NE(Text("Jackpot Banner").find("7,654,321"), std::string::npos);
    Press(Key::Space);
    Run(0.5);
    EXPECT_FALSE(jackpot.IsRunning());

    shown.choiceSounds = {"Win_2", "Win_3"};
    const Routine choice = flow().popups->Show(&shown);
    Run(0.3);
    // With two choices on offer the key must not pick one, so the popup stays open until Choose is
    // called.
    Press(Key::Space);
    Run(0.5);
    EXPECT_TRUE(choice.IsRunning());
    shown.Choose(1);
    // The first choice stands: a second call before the popup has closed must leave choice at 1.
    shown.Choose(0);
    Run(0.5);
    EXPECT_FALSE(choice.IsRunning());
    EXPECT_EQ(shown.choice, 1);
}

TEST_F(CelebrationTour, ATotalIsCollectedWhileItStillCounts) {
    Sit();
    Play(R"({"wins": true})");
    const Routine shown = flow().popups->ShowTotal();
    WaitFor("Total/Button Collect");
    Run(0.9);
    // One tap on the button is enough, whereas Space needs one press for the count and another to
    // collect.
    Tap("Total/Button Collect");
    Run(0.3);
    EXPECT_FALSE(shown.IsRunning());
}

}

}
