/*
 * Tests the keno table from three sides: as a player who taps spots and draws, as a script of Keno
 * tasks run against the same instance, and as arithmetic on the paytable. In the played rounds the
 * wish fixes the balls, so the hits and the pay are known beforehand. The ticket outlives a turn,
 * which is why later steps of a test build on the numbers picked earlier. A spot's place in the
 * list is one less than its number, so index 39 is spot 40.
 */
#include <fmt/core.h>

#include "engine/motion/animator/Animator.h"
#include "local/Messages.h"
#include "machines/TableGameTour.h"
#include "slot/engines2/keno/KenoInstance.h"

namespace ZaruDovido::Slot {

using RedoDoror::Keno::KenoInstance;
using RedoDoror::Keno::KenoPaytable;
using RedoDoror::Keno::KenoWin;
using RedoDoror::Keno::SpotInstance;

struct KenoTour : TableGameTour {
    KenoTour() : TableGameTour("keno") {}

    KenoInstance& keno() const { return *Ref(game().Get<KenoInstance>()); }
    void Pick(std::initializer_list<int> numbers) {
        for (const int number : numbers) Tap(fmt::format("Spot {}", number));
    }
};

TEST_F(KenoTour, PaysTheHitsOfATicket) {
    Sit();
    EXPECT_EQ(Text("Picks/Count"), "0");
    Stop("empty");
    Pick({7});
    EXPECT_FALSE(Find("Payouts/Rows/1")) << "one number can't be played";
    Tap("In Game/Button Spin");
    WaitForText("PICK AT LEAST TWO");
    // The refusal has to come before any stake is taken.
    EXPECT_EQ(Me().credit, CREDIT);

    Pick({17, 40, 80});
    Stop("ticket");
    // The ticket is now 7, 17, 40 and 80, and the twenty balls hold all of these but 40. Three
    // hits of four pay the 5 bets expected below, and light three balls.
    Begin(R"({"balls": [80, 1, 7, 2, 17, 3, 4, 5, 6, 8, 9, 10, 11, 12, 13, 14, 15, 16, 18, 19]})");
    Run(1);
    EXPECT_FALSE(CanTap("Spot 40"));
    Stop("drawing");
    EXPECT_EQ(Finish(), 5 * BET);
    EXPECT_TRUE(Find("Rows/2/Win"));
    EXPECT_EQ(FindAll("Ball/Lit").size(), 3u);
    for (const auto& ball : keno().ballGenerator->balls) EXPECT_EQ(ball->sceneObject->transform.position, ball->target);
    Stop("win");

    Tap("Button Erase");
    EXPECT_FALSE(Find("Ball"));
    Tap("Button Quick Pick");
    EXPECT_EQ(keno().ticket->pickCount(), 10);
    // Ten numbers fill a ticket, so a tap on a spot that is still free must leave the count as it
    // is.
    Pick({(*std::ranges::find_if_not(keno().ticket->spots, &SpotInstance::IsMarked))->spotInfo.number});
    EXPECT_EQ(keno().ticket->pickCount(), 10);
    for (int round = 0; round < 25; ++round) {
        Begin("{}");
        Finish([&] { Hurry(); });
    }
    const auto isMissed = [](const Ref<SpotInstance>& spot) { return spot->IsCaught() && !spot->IsMarked(); };
    // The search can be dereferenced without a check: a draw has twenty balls and the ticket ten
    // numbers, so at least ten spots were drawn but not picked.
    const int missed = (*std::ranges::find_if(keno().ticket->spots, isMissed))->spotInfo.number;
    Pick({missed});  // one too many
    Run(0.5);
    EXPECT_TRUE(Find(fmt::format("Spot {}/Anchor/Missed", missed)));
    Tap("Button Info");
    Stop("rules");
}

TEST_F(KenoTour, AutoPlayPicksATicketForWhoHasNone) {
    Sit();
    Hold("In Game/Button Spin", 1);
    WaitFor("Ball");
    EXPECT_EQ(keno().ticket->pickCount(), 10);
}

TEST_F(KenoTour, ADrawThatDoesNotFitEndsTheTurn) {
    Sit();
    Pick({1, 2});
    // One draw is too short, one is empty, and the last has the right length but begins with 0,
    // which no spot bears. Only the answer is damaged, so the credit must still follow what the
    // server booked.
    for (const char* const draw : {"[1, 2]", "[]", "[0,1,2,3,4,5,6,7,8,9,10,11,12,13,14,15,16,17,18,19]"}) {
        Tolerate("The turn ends early");
        Begin(fmt::format(R"({{"balls": [1, 2], "damage": {{"draw_result": {}}}}})", draw));
        WaitUntil("the end", [&] { return game().IsReady(); });
        EXPECT_EQ(Get("/me/credit"), Me().credit);
    }
    EXPECT_EQ(Play(R"({"balls": [1, 2]})"), 15 * BET);

    // The server has the last word on a ticket.
    keno().ticket->minPickCount = 1;
    // A second tap takes 2 off again and leaves a ticket of one number. The lowered minimum lets
    // the client send it, so that the refusal comes from the server and the stake has to be given
    // back.
    Pick({2});
    const int64_t before = Me().credit;
    Tolerate("/v1/keno/play");
    Tap("In Game/Button Spin");
    WaitForText("YOUR BET IS BACK");
    EXPECT_EQ(Me().credit, before);
    EXPECT_EQ(Get("/me/credit"), before);
}

TEST_F(KenoTour, TasksPlayARoundAndKeepOneSnapshotOfIt) {
    Sit();
    KenoPaytable pays;
    // The row for three picks, by hits. The ticket 2, 7 and 40 meets the draw of 1 to 20 twice, so
    // it pays 2 times the bet: 200 for 100, and 600 with a multiplier of 3.
    pays.paytable = {{}, {}, {{0, 2, 46}}};
    Board().SetValue("kenoPaytable", Ref(&pays));
    Board().SetValue("mediator", keno().mediator);
    Board().SetValue("kenoMediator", keno().mediator);
    Board().SetValue("drawResult", List<int>{1, 2, 3, 4, 5, 6, 7, 8, 9, 10, 11, 12, 13, 14, 15, 16, 17, 18, 19, 20});
    Walk({{"Keno_Pick", R"("index": 39)"},
          {"Keno_CheckPlayable", "", "false"},
          {"Keno_Pick", R"("index": 1)"},
          {"Keno_Pick", R"("index": 6)"},
          {"Keno_CheckPlayable", "", "true"},
          {"Keno_GetPickCount", R"("saveAs": ?)", "3"},
          {"Keno_GetPickResult", R"("saveAs": ?)", "[2,7,40]"},
          {"Keno_GetSpot", R"("index": 11, "saveAs": {"$": "spot"})"},
          {"Keno_GetSpotNumber", R"("saveAs": ?)", "12"},
          {"Keno_ChangeKenoState", R"("kenoState": "Wait")"},
          {"Keno_CheckState", R"("compareMethod": "GreaterThan", "spinState": "Play")", "true"},
          {"Keno_CheckState", "", "false"},
          {"Keno_Play"},
          {"Keno_CheckDrawnAll", "", "false"},
          {"Keno_UpdatePayoutTable"},
          {"Keno_CheckDrawnAll", "", "true"},
          {"Keno_GetHitCount", R"("saveAs": ?)", "2"},

          {"Contents.BeginTurn"},
          {"Contents.BeginSpin"},
          {"Keno_CalcWin", R"("betCredit": 100, "earnCredit": ?)", "200"},
          {"Keno_FindKenoWin", R"("betCredit": 100, "multiplier": 3, "saveAs": {"$": "kenoWin"}, "earnCredit": ?)",
           "600"},
          {"Keno_SetKenoWinEarnCredit", R"("earnCredit": 7)"},
          {"Keno_SetSpotWin", R"("earnCredit": ?)", "7"},
          {"Keno_SetSpotWin", R"("hitCount": ?)", "2"}});
    // The 600 found and the 7 set afterwards belong to the win that was looked up. The spin keeps
    // the 200 of Keno_CalcWin and its single entry.
    EXPECT_EQ(Get("./spin/earnCredit"), 200);
    EXPECT_EQ(Get<List<KenoWin>>("./spin/winList").size(), 1u);

    const auto blinking = [&] {
        // Animators need some frames before they show the state they were sent to.
        Run(0.1);
        return std::ranges::count_if(keno().ticket->spots, [](const Ref<SpotInstance>& spot) {
            return spot->Get<Animator>()->GetState().Is("Win");
        });
    };
    Walk({{"Keno_Win"}});
    EXPECT_EQ(blinking(), 2);
    Walk({{"Keno_SkipWin"}});
    EXPECT_EQ(blinking(), 0);

    // Saved three times under the same names, so that the counts below would show any copies left
    // lying about.
    for (int i = 0; i < 3; ++i)
        Walk({{"Keno_SaveTicketInstance", R"("saveAs": "ticket")"},
              {"Keno_SaveBallGeneratorInstance", R"("saveAs": "balls")"}});
    // The hits must be gone after the release and back after the load; otherwise the second count
    // could merely be the old state.
    Walk({{"Keno_Release"},
          {"Keno_GetHitCount", R"("saveAs": ?)", "0"},
          {"Keno_Erase"},
          {"Keno_LoadTicketInstance", R"("loadAs": "ticket")"},
          {"Keno_LoadBallGeneratorInstance", R"("loadAs": "balls")"},
          {"Keno_GetHitCount", R"("saveAs": ?)", "2"},
          {"Keno_SendSpotEventByIndex", R"("eventName": "Apply", "index": 6)"}});
    Run(0.1);
    EXPECT_EQ(FindAll("Ticket Board").size(), 1u);
    EXPECT_EQ(FindAll("Ball Generator").size(), 1u);
    EXPECT_EQ(FindAll("Ticket/Hit").size(), 1u);
    Walk({{"Keno_BroadcastEvent", R"("eventName": "Apply")"}, {"Keno_Play"}, {"Keno_Stop"}, {"Keno_ClearBall"}});
    Run(0.1);
    EXPECT_EQ(FindAll("Ticket/Hit").size(), 2u);
    EXPECT_FALSE(Find("Ball"));
}

TEST_F(KenoTour, AConditionHearsOneKindOfEventOnce) {
    Sit();
    Board().SetValue("mediator", keno().mediator);
    const auto unpicked =
        Read<ConditionTask>({"CheckSpotEventValue", R"("spotEventType": "Unpick", "saveEventValue": ?)"});
    // Each call toggles the same spot, so the calls pick, unpick and pick again. Only the second
    // is the awaited kind, and the third shows that an event once heard does not answer for a
    // later check.
    const auto hears = [&] {
        keno().ticket->spots[4]->Pick();
        return unpicked->Check(&game(), &Board());
    };
    unpicked->Enable(&game(), &Board());
    EXPECT_FALSE(hears());
    EXPECT_TRUE(hears());
    EXPECT_EQ(Board().GetValue<Ref<SpotInstance>>(RESULT), keno().ticket->spots[4]);
    EXPECT_FALSE(hears());
    unpicked->Disable();
}

TEST_F(KenoTour, EveryTicketPaysBackNineTenthsOrMore) {
    // Binomials by way of logarithms, since the factorials of 80 are far too large for whole
    // numbers.
    const auto choose = [](int n, int k) {
        return std::exp(std::lgamma(n + 1) - std::lgamma(k + 1) - std::lgamma(n - k + 1));
    };
    Prepare([&](Korvane::Local::Call& call) {
        const Json::List& rows = call.catalogue["machines/keno"]["enter"]["custom"]["keno_pays"].Items();
        for (int picks = 2; picks <= std::ssize(rows); ++picks) {
            // The chance of each number of hits is that of drawing 20 balls of 80, times its pay
            // in bets. Two hits of two have 190 / 3160, about 0.06, so a pay of 15 bets gives back
            // 0.90. No hits have no entry, hence the index of hits less one.
            double payback = 0;
            for (int hits = 1; hits <= picks; ++hits)
                payback += Korvane::Local::Whole(rows[picks - 1].Items().at(hits - 1)) * choose(20, hits) *
                           choose(60, picks - hits) / choose(80, picks);
            EXPECT_NEAR(payback, 0.95, 0.05) << picks;
        }
    });
}

}
