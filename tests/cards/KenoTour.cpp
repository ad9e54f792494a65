/*
 * Plays keno in the machine's scene by tapping spots and buttons, with the drawn balls wished for
 * in advance, and compares the credit and the marks on the ticket. A test sits down first; then
 * come picks, Begin with the wish, and Finish, which gives the win. Another test does the same
 * round through graph tasks, which reach the machine by a mediator put on its blackboard. The last
 * one plays nothing and works out the payback from the table of pays.
 */
#include <fmt/core.h>

#include "local/Messages.h"
#include "machines/MachineTour.h"
#include "slot/engines2/keno/KenoInstance.h"
#include "slot/machine/Awaiting.h"

namespace ZaruDovido::Slot {

using namespace RedoDoror::Keno;

struct KenoTour : MachineTour {
    KenoTour() : MachineTour("keno") {}

    KenoInstance& keno() const { return *Ref(game().Get<KenoInstance>()); }
    void Pick(std::initializer_list<int> numbers) {
        for (const int number : numbers) Tap(fmt::format("Spot {}", number));
    }
    Blackboard& Board() const { return *Blackboard::Of(*game().sceneObject); }
    // The mediator is put on the board anew for each task, which then finds it through a bound
    // field. Tasks with "Instance" in their names call that field kenoMediator.
    void Do(const std::string& task, Json::Object fields = {}) {
        Board().SetValue("mediator", keno().mediator);
        Json all = fields;
        all.Set(task.find("Instance") == task.npos ? "mediator" : "kenoMediator", Bound("mediator"));
        RunTask(&game(), "Keno_" + task, all.Members());
    }
};

TEST_F(KenoTour, PaysTheHitsOfATicket) {
    Sit();
    Pick({7});
    // One pick is below the minimum of two, so no round starts and no bet is taken.
    Tap("In Game/Button Spin");
    WaitForText("PICK AT LEAST TWO");
    EXPECT_EQ(Me().credit, CREDIT);

    Pick({17, 40, 80});
    Stop("ticket");
    // Of the picks 7, 17, 40 and 80, three are among these twenty balls; 40 is the miss. Three
    // hits of four pay 5 bets and light the row of index 2.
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
    // The first unmarked spot would be the eleventh pick. The ticket is full at ten, so the tap
    // changes nothing.
    Pick({(*std::ranges::find_if_not(keno().ticket->spots, &SpotInstance::IsMarked))->spotInfo.number});
    EXPECT_EQ(keno().ticket->pickCount(), 10);
    for (int round = 0; round < 25; ++round) {
        Begin("{}");
        Finish([&] { Hurry(); });
    }
    Tap("Button Info");
    Stop("rules");
}

TEST_F(KenoTour, ADrawThatDoesNotFitEndsTheTurn) {
    Sit();
    Pick({1, 2});
    // Too few balls, none at all, and twenty of which 0 is no spot. The balls are drawn properly
    // on the server; the damage replaces the draw only in its answer, so the credit of both sides
    // must still agree.
    for (const char* const draw : {"[1, 2]", "[]", "[0,1,2,3,4,5,6,7,8,9,10,11,12,13,14,15,16,17,18,19]"}) {
        Tolerate("The turn ends early");
        Begin(fmt::format(R"({{"balls": [1, 2], "damage": {{"draw_result": {}}}}})", draw));
        WaitUntil("the end", [&] { return game().IsReady(); });
        EXPECT_EQ(Get("/me/credit"), Me().credit);
    }
    EXPECT_EQ(Play(R"({"balls": [1, 2]})"), 15 * BET);

    // The server has the last word on a ticket.
    keno().ticket->minPickCount = 1;
    // Spot 2 is marked already, so the tap takes it off. One pick is left, which the lowered
    // minimum lets through to the server.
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
    // An index counts from 0 and a spot from 1: 39, 1 and 6 are the spots 40, 2 and 7. The result
    // comes sorted.
    for (const int index : {39, 1, 6}) Do("Pick", {{"index", index}});
    Do("GetPickResult", {{"saveAs", Bound("picks")}});
    EXPECT_EQ(Value(Board().GetValue<List<int>>("picks")).Text(), Value(List<int>{2, 7, 40}).Text());

    Json::List numbers;
    for (int number = 1; number <= 20; ++number) numbers.push_back(number);
    Do("Play", {{"drawResult", numbers}});
    // Stopped in the middle of the draw, so the snapshots are taken of a round that hasn't run to
    // its end.
    Run(0.4);
    Do("Stop");
    // Saved three times under the same names: a later snapshot has to replace the earlier one, or
    // more than one board would be found below.
    for (int i = 0; i < 3; ++i) {
        Do("SaveTicketInstance", {{"saveAs", "ticket"}});
        Do("SaveBallGeneratorInstance", {{"saveAs", "balls"}});
    }
    Do("Erase");
    Run(0.1);
    EXPECT_EQ(FindAll("Ticket Board").size(), 1u);
    EXPECT_EQ(FindAll("Ball Generator").size(), 1u);
    EXPECT_EQ(keno().ticket->hitCount(), 0);
    Do("LoadTicketInstance", {{"loadAs", "ticket"}});
    Do("LoadBallGeneratorInstance", {{"loadAs", "balls"}});
    Do("GetHitCount", {{"saveAs", Bound("hits")}});
    // Balls 1 to 20 hit the spots 2 and 7. The erased ticket had 0, so the 2 comes from the
    // snapshot.
    EXPECT_EQ(Board().GetValue<int>("hits"), 2);

    KenoPaytable pays;
    // Row 2 is for three picks and its second place for two hits, which pay 2: 100 * 3 * 2 = 600.
    pays.paytable = {{}, {}, {{0, 2, 46}}};
    Board().SetValue("pays", Ref(&pays));
    Do("FindKenoWin",
       {{"betCredit", 100}, {"multiplier", 3}, {"kenoPaytable", Bound("pays")}, {"saveAs", Bound("win")}});
    EXPECT_EQ(Board().GetValue<KenoWin>("win").earnCredit, 600);
}

TEST_F(KenoTour, EveryTicketPaysBackNineTenthsOrMore) {
    // The number of ways to choose k of n. lgamma(n + 1) is the logarithm of n!, so the large
    // factorials are never formed; the small error doesn't matter here.
    const auto choose = [](int n, int k) {
        return std::exp(std::lgamma(n + 1) - std::lgamma(k + 1) - std::lgamma(n - k + 1));
    };
    Prepare([&](Korvane::Local::Call& call) {
        const Json::List& rows = call.catalogue["machines/keno"]["enter"]["custom"]["keno_pays"].Items();
        for (int picks = 2; picks <= std::ssize(rows); ++picks) {
            double payback = 0;
            // Each term is the pay times the chance of exactly that many hits, with 20 of 80 balls
            // drawn. Zero hits have no place in the table, so the sum starts at 1.
            for (int hits = 1; hits <= picks; ++hits)
                payback += Korvane::Local::Whole(rows[picks - 1].Items().at(hits - 1)) * choose(20, hits) *
                           choose(60, picks - hits) / choose(80, picks);
            EXPECT_NEAR(payback, 0.95, 0.05) << picks;
        }
    });
}

}
