/*
 * Plays the machine "feathers", where the player has to scratch cards and pick feathers. PlayAlong
 * does this for the tours that don't care what is touched, while Scratch opens fields by their
 * symbol for the test that follows the hints. Both tap the screen where the object is drawn.
 */
#include "engine/ui/canvas/Canvas.h"
#include "machines/MachineTour.h"
#include "slot/machine/Awaiting.h"

namespace ZaruDovido::Slot {

namespace {

struct FeathersTour : MachineTour {
    FeathersTour() : MachineTour("feathers") {}

    void PlayAlong() override {
        // Taps at every 20th call only. As 7 and 15 have no common factor, the picks 7, 14, 6, 13
        // and so on reach all fifteen feathers before one comes again. There have to be fifteen,
        // or at() throws.
        if (++frames % 20 != 0) return;
        if (Find("Stage/Feathers")) Press(FindAll("Feathers/Feather").at(frames / 20 * 7 % 15));
        else TryTap("Card/Button Scratch All");
    }
    void Press(SceneObject* object) { TapAt(Canvas::LocalToScreen(*object, {})); }

    // The first one that is still covered.
    void Scratch(int symbol) {
        for (SceneObject* const field : FindAll("Card/Field"))
            if (const Blackboard* const state = Blackboard::Of(*field);
                state->GetValue<int>("_symbolIndex") == symbol && !state->GetValue<bool>("_isOpened"))
                return Press(field), Run(0.9);
        FAIL() << "the card has no more of " << symbol;
    }

    int frames = 0;
};

TEST_F(FeathersTour, PlaysTheBaseGame) { TourBaseGame(); }
TEST_F(FeathersTour, HasFairRounds) { ExpectFairRounds(); }
TEST_F(FeathersTour, PicksFeathersForAJackpot) { TourFeature(R"({"feature": 0, "round": 3})", 2.5); }

TEST_F(FeathersTour, ShowsWhatEachRoundPays) {
    Sit();
    PlayEachRound(0);
}

TEST_F(FeathersTour, HintsAndThenTellsOfWinsWhileThePlayerScratches) {
    // The nine symbols of these strips are the nine fields of the card: 0, 1, 2, 4, 5, two 3s and
    // two 6s.
    Rewrite(R"({"strips": [["331", "024", "566"]]})");
    Sit();
    Begin(R"({"stops": [0, 0, 0]})");
    WaitForText("SCRATCH AND WIN");
    WaitUntilGone("Popup Manager/Banner");
    EventWatch near("OnWinEvent", "SingleSymbolExpectation"), won("OnWinEvent", "SymbolWin");
    Scratch(0);
    Scratch(3);
    // The 0 stands in for a 3, so one 3 beside it is a hint and the second completes the three.
    EXPECT_TRUE(near.heard && !won.heard);
    Scratch(3);
    ASSERT_TRUE(won.heard);
    EXPECT_EQ(won.heard->value.To<int>(), 3);
    Stop("three of a kind");
    // The six fields that are left.
    for (const int symbol : {1, 2, 4, 5, 6, 6}) Scratch(symbol);
    Stop("badges");
    EXPECT_GT(Finish(), 0);
}

TEST_F(FeathersTour, SurvivesBadAnswers) {
    Sit();
    for (const char* const steps :
         {R"([{"type": 9}])", R"([{"type": 0}, {"type": 0}, {"type": 0}])",
          R"([{"type": -1}, {}, {}, {"type": 1}, {"type": 1}, {"type": 2}, {"type": 2}, {"type": 3}, {"type": 3}])"}) {
        ExpectToSurvive(fmt::format(
            R"({{"damage": {{"bonus_result": [{{"bonus_id": 30000100, "result": {{"step_list": {}}}}}]}}}})", steps));
        EXPECT_FALSE(Find("Stage/Feathers"));
    }
}

}

}
