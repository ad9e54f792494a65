/*
 * Plays the cloud machine's wheels, jackpots and chosen free games, and compares what the wheels,
 * popups and sliding wilds show with the server's answer. The feature stops for input, so
 * PlayAlong presses its buttons and picks the game named in choice. A test that wants a certain
 * game sets choice before the round begins. Waits that must get past a button call PlayAlong
 * inside their condition, and others look for states that last only briefly.
 */
#include "core/text/FormatUtility.h"
#include "machines/MachineTour.h"
#include "slot/engine/reels/machine/BaseSlotMachineOverlay.h"
#include "slot/engine/sound/GSManager.h"
#include "slot/machine/Awaiting.h"

namespace ZaruDovido::Slot {

namespace {

struct CloudTour : MachineTour {
    CloudTour() : MachineTour("cloud") {}

    // Acts on every 45th call only. The order is a priority: a notice is closed first, then a
    // wheel is pressed, and only when neither can be tapped is a game chosen, so one call makes at
    // most one successful tap.
    void PlayAlong() override {
        if (++frames % 45 != 0) return;
        if (!TryTap("Button Notice") && !TryTap("Button Wheel")) TryTap("Choices/" + choice);
    }

    // Counts the Scatter1 symbols on the reels whose cells are not listed in skyDiveWilds. With
    // scatters in three cells and a wild listed on one of them, the result is 2.
    auto CountUncoveredScatters() const {
        const auto covered = Get<List<Cell>>("./customData/skyDiveWilds");
        return std::ranges::count_if(flow().reels().FindShown(SymbolAttribute::Scatter1), [&](const auto& scatter) {
            return !covered.Contains({scatter->column, scatter->row});
        });
    }

    std::string choice = "3";
    int frames = 0;
};

TEST_F(CloudTour, PlaysTheBaseGame) { TourBaseGame(); }
TEST_F(CloudTour, HasFairRounds) { ExpectFairRounds(); }
TEST_F(CloudTour, MultipliesAJackpotAndPlaysTheChosenGames) {
    TourFeature(R"({"feature": 0, "twists": {"segments": [[3, 1]]}})", 3.6);
}

TEST_F(CloudTour, BothWheelsRestOnWhatTheyPay) {
    Sit();
    Begin(R"({"feature": 0, "twists": {"segments": [[6, 1]]}})");
    WaitUntil("the first wheel", [&] { return PlayAlong(), Find("Popups/Jackpot"); });
    EXPECT_EQ(TextUnderPointer("Wheels/Main"), "MINI ×?");
    WaitFor("Jackpot Banner");
    // Read from the answer, not fixed by the twist, so the second wheel is checked against
    // whatever the server drew.
    const int multiplier = Get<int>("./bonus/response/wheelResultList/0/value/0/bonusWheelResult/multiplier");
    EXPECT_EQ(TextUnderPointer("Wheels/Second"), fmt::format("×{}", multiplier));
    // Set up before the wait, so that the event is heard even if it is sent in the first frame of
    // it.
    EventWatch leaves("OnContentEvent", "SLC_FINISH_BONUS_WHEEL");
    WaitUntil("the second wheel to leave", [&] { return PlayAlong(), Hurry(), leaves.heard.has_value(); });
    EXPECT_EQ(GSManager::Find("Wheel Disappear").GetUseCount(), 1);
    Finish([&] { Hurry(); });
}

TEST_F(CloudTour, CelebratesTheGrandJackpotOnItsWheel) {
    Sit();
    Begin(R"({"feature": 0, "twists": {"segments": [[0, 1]]}})");
    WaitUntil("the mark", [&] { return PlayAlong(), Find("Wheels/Main/Glory"); });
    EXPECT_EQ(TextUnderPointer("Wheels/Main"), "GRAND");
    Run(0.3);
    Stop("grand");
    Finish([&] { Hurry(); });
    // A second round on another segment shows that the mark belongs to the grand jackpot and does
    // not linger.
    Begin(R"({"feature": 0, "twists": {"segments": [[2, 1]]}})");
    Finish([&] {
        Hurry();
        EXPECT_FALSE(Find("Wheels/Main/Glory"));
    });
}

// Each tier's wins are held against the server's, which slides the wilds too.
TEST_F(CloudTour, WildsSlideInEveryTierAndWheelsThatAreWonAgainComeLast) {
    Rewrite(
        R"({"strips": [["912345", "923456", "934567", "945678", "912345"], ["9119119", "0129319", "9130119", "1241021", "1123104"]]})");
    Sit();
    // A stop is the strip index of the top row, and each base strip starts with the scatter 9.
    // Stop 0 therefore shows it and stop 1 moves past it, so the three rounds begin with three,
    // four and five scatters.
    for (const auto& [stops, chosen] :
         {std::pair{"[0, 0, 0, 1, 1]", "Mystery"}, {"[0, 0, 0, 0, 1]", "4"}, {"[0, 0, 0, 0, 0]", "3"}}) {
        choice = chosen;
        EventWatch wheelAgain("OnContentEvent", "SLC_DECREASE_WHEEL_COUNT");
        bool hasSlid = false, hasDressed = false;
        std::string total;
        Begin(fmt::format(R"({{"stops": {}}})", stops));
        WaitUntil("the choice", [&] { return PlayAlong(), Find("Popups/Choose"); });
        Stop("choice");
        const int64_t win = Finish([&] {
            // Copied whenever the popup is found, because it may be gone by the time Finish
            // returns; the last text is compared with the win.
            if (Find("Popups/Result")) total = Text("Popups/Result");
            const auto overlay = flow().reels().machine().overlay;
            // The exchange sets the flag and returns its old value, so the stop is made only the
            // first time a wild is seen on the overlay in each round.
            if (overlay && overlay->symbolCount() > 0 && !std::exchange(hasSlid, true)) Stop("slid");
            // An empty overlay means that no wild is sliding any more, so a rider found now sits
            // on a symbol of the reels.
            if (overlay && overlay->symbolCount() == 0 && Find("Symbol/Rider")) hasDressed = true;
        });
        EXPECT_TRUE(hasSlid);
        EXPECT_TRUE(hasDressed) << "a wild that has landed gets its plate";
        EXPECT_TRUE(wheelAgain.heard) << choice;
        EXPECT_TRUE(total.starts_with(FormatUtility::CommaNumberFormat(win))) << total << ", not " << win;
    }
}

// Each free game shows three scatters, and a wild that may come to cover the third.
TEST_F(CloudTour, AScatterBelowASlidingWildDoesNotCount) {
    Rewrite(R"({"strips": [["912345", "923456", "934567", "945678", "912345"], ["912", "934", "095", "678", "678"]]})");
    Sit();
    choice = "2";
    bool wasCovered = false;
    // Whether a wild covers a scatter is left to chance, so up to eight rounds are played until
    // one does. The check after the loop fails if none did, as nothing would have been tested.
    for (int tries = 0; tries < 8 && !wasCovered; ++tries) {
        Begin(R"({"stops": [0, 0, 0, 1, 1]})");
        Finish([&] {
            const auto overlay = flow().reels().machine().overlay;
            // Goes on only while wilds are on the overlay and the uncovered scatters are not
            // three. If one of three is covered the count is 2, and no retrigger may appear.
            if (!overlay || overlay->symbolCount() == 0 || CountUncoveredScatters() == 3) return;
            wasCovered = true;
            EXPECT_FALSE(Find("Popups/Retrigger"));
        });
    }
    EXPECT_TRUE(wasCovered);
}

TEST_F(CloudTour, AChoiceThatIsRefusedEndsTheTurn) {
    Sit();
    // The refusal is expected to raise these messages, so they are tolerated before the round
    // begins.
    Tolerate("CommonError");
    Tolerate("The turn ends early");
    Begin(R"({"wins": false, "damage": {"bonus_result": [{"bonus_id": 2, "uid": "unknown", "needs_claim": true}]}})");
    EXPECT_EQ(Finish(), 0);
    EXPECT_FALSE(Find("Popups/Choose"));
}

TEST_F(CloudTour, SurvivesBadAnswers) {
    Sit();
    // Each entry starts with the bonus id and carries its further fields along, since the format
    // string puts it directly after "bonus_id".
    for (
        const char* const result :
        {R"(4, "result": {"wheel_result_list": [[{"segment_index": 12}]]})",
         R"(4, "result": {"wheel_result_list": [[{"award_type": 1, "bonus_wheel_result": {"segment_index": 6}}]]})",
         R"(3, "result": {"free_game_index": 3})",
         R"(3, "spins": [{"result": {"reel_output_list": [0, 0, 0, 0, 0]}, "custom": {"new_landed_wild_cell_list": [{"x": 5}]}}, {}])"})
        ExpectToSurvive(fmt::format(R"({{"damage": {{"bonus_result": [{{"bonus_id": {}}}]}}}})", result));
    EXPECT_FALSE(Find("Stage/Wheels") || Find("Popups/Jackpot"));
}

}

}
