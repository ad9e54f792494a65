/*
 * Plays the "feathers" machine, a card of nine fields to scratch and a bonus with feathers to
 * pick. PlayAlong acts for the player in the shared tours, while Scratch opens one chosen symbol
 * so that tests can follow hints and wins step by step. Event watches must exist before the
 * scratch whose events they are to hear. Rewritten strips fix the card, so each test knows which
 * symbols lie on it.
 */
#include "engine/ui/canvas/Canvas.h"
#include "engine/ui/control/Control.h"
#include "engine/ui/graphic/Image.h"
#include "machines/MachineTour.h"
#include "slot/machine/Awaiting.h"

namespace ZaruDovido::Slot {

namespace {

struct FeathersTour : MachineTour {
    FeathersTour() : MachineTour("feathers") {}

    // Under auto spin the machine has to scratch and pick by itself.
    void PlayAlong() override {
        if (++frames % 20 != 0 || Get<bool>("./autoSpin")) return;
        // The picks go 7, 14, 6, 13 and so on. As 7 and 15 share no factor, 15 taps reach each
        // feather once before any is repeated. The index needs all 15 to be there.
        if (Find("Stage/Feathers")) Press(FindAll("Feathers/Feather").at(frames / 20 * 7 % 15));
        else TryTap("Card/Button Scratch All");
    }
    void Press(SceneObject* object) { TapAt(Canvas::LocalToScreen(*object, {})); }

    // The first one that is still covered.
    void Scratch(int symbol) {
        // Fields are told apart by their blackboards. After the press, 0.9 seconds pass so that
        // the field can open before the next call looks for a covered one.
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
    // The card holds two of symbol 3 and one 0, which stands in for the third. So 0 and 3 only
    // raise hope, and the second 3 wins.
    Rewrite(R"({"strips": [["331", "024", "566"]]})");
    Sit();
    Begin(R"({"stops": [0, 0, 0]})");
    WaitForText("SCRATCH AND WIN");
    WaitUntilGone("Popup Manager/Banner");
    EventWatch near("OnWinEvent", "SingleSymbolExpectation"), won("OnWinEvent", "SymbolWin");
    Scratch(0);
    Scratch(3);
    EXPECT_TRUE(near.heard && !won.heard);
    Scratch(3);
    ASSERT_TRUE(won.heard);
    EXPECT_EQ(won.heard->value.To<int>(), 3);
    Stop("three of a kind");
    // These are the six fields left of nine, 6 being there twice.
    for (const int symbol : {1, 2, 4, 5, 6, 6}) Scratch(symbol);
    EXPECT_GT(Finish(), 0);
}

TEST_F(FeathersTour, ShowsABadgeForEachWinOfARichCard) {
    // Symbols 1 to 4 lie here in pairs, and the single 0 completes each of them, which makes four
    // wins on one card.
    Rewrite(R"({"strips": [["112", "203", "344"]]})");
    Sit();
    // Before a turn begins there is nothing to scratch.
    EXPECT_FALSE(Find("Card/Button Scratch All")->Get<Control>()->IsInteractable());
    Begin(R"({"stops": [0, 0, 0]})");
    Run(2);
    EventWatch near("OnWinEvent", "SingleSymbolExpectation");
    Tap("Card/Button Scratch All");
    WaitFor("Card/Blackout");
    EXPECT_FALSE(near.heard) << "there is nothing left to hope for";
    Stop("badges");
    EXPECT_EQ(FindAll("Blackout/First/Badge").size(), 2);
    EXPECT_EQ(FindAll("Blackout/Second/Badge").size(), 2);
    EXPECT_NE(Text("Blackout/First").find("2,300"), std::string::npos);
    // One amount for each of the four wins, 4,850 in all, shown as two badges in each group.
    EXPECT_EQ(Finish(), 2300 + 1400 + 700 + 450);
}

TEST_F(FeathersTour, ShowsACardOpenThatNobodyCanScratchAnyMore) {
    Sit();
    // This has to come before the turn that brings the message.
    Tolerate("The turn ends early");
    Play(R"({"wins": false, "damage": {"windows": [{}]}})");
    Run(1);
    // With a fill of 0 nothing of the foil is drawn.
    EXPECT_EQ(Find("Card/Field/Foil")->Get<Image>()->fillAmount, 0);
}

TEST_F(FeathersTour, SurvivesBadAnswers) {
    Sit();
    for (const char* const steps :
         {R"([{"type": 9}])", R"([{"type": 0}, {"type": 0}, {"type": 0}])",
          R"([{"type": -1}, {}, {}, {"type": 1}, {"type": 1}, {"type": 2}, {"type": 2}, {"type": 3}, {"type": 3}])"}) {
        ExpectToSurvive(fmt::format(
            R"({{"damage": {{"bonus_result": [{{"bonus_id": 30000100, "result": {{"step_list": {}}}}}]}}}})", steps));
        // Checked after each answer, so that no feathers stay on the stage for the next one.
        EXPECT_FALSE(Find("Stage/Feathers"));
    }
}

TEST_F(FeathersTour, PlaysOnAfterTheClaimOfAJackpotHasFailed) {
    Sit();
    ExpectToSurvive(R"({"wins": false, "damage": {"bonus_result": [
        {"bonus_id": 30000100, "result": {"step_list": [{"type": 1}, {"type": 1}, {"type": 1}]}},
        {"bonus_id": 30000103, "uid": "unknown", "needs_claim": true, "earn_credit": 5, "result": {"jackpot_index": 1}}]}})");
}

}

}
