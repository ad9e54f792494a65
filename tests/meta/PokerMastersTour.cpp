/*
 * Plays the poker event of the clubs, from the lobby and from a machine, through hands, reflips,
 * bonus cards, a bad line, the loss of the club and the end of the event. The fixture gives each
 * test the event, a club and 100 tickets. A hand is wished for on the server before Play is
 * tapped, and a flip counts as over once that button can be tapped again. Tickets are then
 * compared between the server and the game's own copy under /vuzerOzuzeviInfo, since a flip is
 * paid before its showing ends.
 */
#include <gmock/gmock.h>

#include "blackboard/BlackboardTree.h"
#include "club/ClubTour.h"
#include "local/features/News.h"
#include "state/Screens.h"
#include "state/rewards/Rewards.h"
#include "tours/BadLine.h"
#include "views/list/ItemList.h"
#include "wire/enums/Reward.h"
#include "wire/messages/Session.h"

namespace Korvane {

using testing::HasSubstr;

class PokerMastersTour : public ClubTour {
protected:
    // Runs before each test, ahead of Start. 168 hours are seven days, so a skip of seven days
    // leads past the end of this event.
    void SetUp() override {
        Amend("poker_masters",
              R"({"events": [{"hours": 168, "info": {"id": 284, "type": "POKER_MASTERS", "constraints": {}}}]})");
        BeMember();
        SetTickets(100);
    }
    // Changes the server's count and nothing in a running game, which goes on showing the old one
    // until it hears of it. One test uses just that to have a flip refused.
    void SetTickets(int64_t tickets) {
        Prepare([tickets](Local::Call& call) { call.player.Number("poker/tickets") = tickets; });
    }
    int64_t Tickets() {
        int64_t tickets = 0;
        Prepare([&](Local::Call& call) { tickets = call.player.Number("poker/tickets"); });
        return tickets;
    }
    // The wish is JSON: "cards" for the hand and what follows it, "reflips" for their number,
    // "bonus" for a prize, and "{}" for no wish at all. It has to be stored before the tap on Play
    // that it is meant for.
    void NextFlip(const char* wish) {
        Prepare([wish](Local::Call& call) { call.player.Document("poker/wish") = Json::Parse(wish); });
    }
    // Without reflips and bonuses.
    void DealPlainHands() { Amend("poker_masters", R"({"flips": {"bonus": 1000000000, "reflips": 1000000000}})"); }
    // The rules come up the first time within a test and have to be closed before the tables can
    // be reached. Whoever enters from a machine bypasses this method and closes them himself.
    void OpenPoker() {
        Tap("Vuzer Ozuzevi Event Button");
        if (std::exchange(isFirst, false)) {
            WaitForText("Spins earn poker tickets");
            Stop("rules");
            Back();
        }
        WaitFor("Poker Masters/Casino Cell 01/Button Play");
    }
    // However many have played there, only those that show have rows.
    void ShowThousands() {
        // Points fall from 10,000 by one for each player, so index 9,000 has 1,000 points and rank
        // 9,001. That number in the text shows that the list has really moved there.
        BlackboardList players;
        for (int i = 0; i < 10'000; ++i) {
            players.push_back(BlackboardUtils::CreateBlackboard("player"));
            players[i]->SetValue("point", int64_t{10'000 - i});
        }
        SceneObject& object = WaitFor("More Tooltip/List");
        const Ref list = object.Get<RecyclingList>();
        const Value argument[] = {players};
        Call(*object.Get<ItemList>(), "UpdateItemList", argument);
        list->MoveToIndex(9'000);
        Run(0.1);
        EXPECT_THAT(Text("More Tooltip/List"), HasSubstr("9001"));
        // The list reuses a handful of rows for 10,000 players. A row for each of them would show
        // up here as thousands of children.
        EXPECT_LT(list->content->sceneObject->GetChildren().size(), 12u);
    }

    bool isFirst = true;
};

TEST_F(PokerMastersTour, AToastLeadsThereFromAMachine) {
    Start();
    Enter("golden");
    Tap("Button Spin");
    // Sends the announcement from the server and taps the toast that it brings. It is used once
    // from a spinning machine and once from the poker screen itself.
    const auto followToast = [this] {
        Prepare([](Local::Call& call) {
            Local::Announce(call, ClientModels::PollType::POKER_MASTERS_POINT_MULTIPLY_PHASE,
                            ClientModels::PollDataVuzerOzuzeviPointMultiplyPhase());
        });
        Tap("Kudo Area/Button Accept");
        WaitFor("Poker Masters");
    };
    followToast();
    EXPECT_FALSE(BlackboardQueryUtils::IsSpin());
    followToast();
    // Gives a second screen four seconds to appear before they are counted.
    Run(4);
    EXPECT_EQ(FindAll("Poker Masters").size(), 1u) << "he is there already";
}

TEST_F(PokerMastersTour, AStakeFallsWithTheTickets) {
    SetTickets(30);
    // A bonus or a reflip would come between the flip and the announcement that is waited for.
    DealPlainHands();
    Start();
    OpenPoker();
    Tap("Casino Cell 01/Button Play");
    for (int press = 0; press < 2; ++press) Tap("Poker Table/Button Bet");
    // With 30 tickets the highest stake is 20. The flip takes them, 10 are left, and the table has
    // to come down to x10 by itself.
    ASSERT_EQ(Text("Poker Table/Button Bet"), "MAX 20");
    Run(3);
    Tap("Poker Table/Button Play");
    WaitForText("ALL WINS x10!");
    Run(0.5);
    Stop("new maximum");
}

TEST_F(PokerMastersTour, AClubMeetsAnotherAtThreeTables) {
    Start();
    Stop("lobby");
    OpenPoker();
    Stop("match");
    Tap("Tabs/Tab Record");
    WaitFor("Contents Record/Record Cell 01");
    Tap("Contents Record/Days/Day Tab");
    WaitForText("LOST");
    Stop("record");
    Tap("Tabs/Tab Ranking");
    WaitFor("Contents Ranking/Ranking Row");
    Stop("ranking");
    Tap("Tabs/Tab Match");
    Tap("Casino Cell 02/Button Play");
    WaitFor("Poker Table/Button Play");
    Stop("table");

    NextFlip(R"({"cards": [0, 1, 48, 49, 52]})");
    Tap("Poker Table/Button Play");
    WaitForText("FULL HOUSE");
    Stop("full house");
    WaitUntil("the end of the flip", [&] { return CanTap("Poker Table/Button Play"); });
    // The flip took 20 of the 100 tickets. A full house doesn't pay any back, so the count is
    // exact.
    EXPECT_EQ(Tickets(), 80);
    EXPECT_THAT(Text("Poker Table/My Chips"), HasSubstr("80"));

    // Seven cards for a hand of five: 2 and 3 come in with the two reflips and join 0 and 1 to
    // make four of a kind.
    NextFlip(R"({"cards": [0, 1, 20, 30, 42, 2, 3], "reflips": 2})");
    Tap("Poker Table/Button Play");
    WaitFor("Poker Table/Reflips");
    Run(1);
    Stop("reflips");
    WaitForText("FOUR OF A KIND");
    Stop("four");
    WaitUntil("the end of the flip", [&] { return CanTap("Poker Table/Button Play"); });

    NextFlip(R"({"bonus": "MAJOR"})");
    Tap("Poker Table/Button Play");
    WaitFor("Popup Card Pick/Card 2");
    Stop("bonus");
    Tap("Popup Card Pick/Card 2");
    WaitFor("Popup Card Pick/Button Collect");
    Stop("prize");
    Tap("Popup Card Pick/Button Collect");
    WaitUntil("the end of the flip", [&] { return CanTap("Poker Table/Button Play"); });
    // The picked card has paid its prize on the server. The game must show the same coins and
    // gems, whichever of them it was.
    EXPECT_EQ(Get("/me/credit"), Me().credit);
    EXPECT_EQ(Get("/me/gem"), Me().gem);

    Tap("Poker Table/Button More");
    WaitFor("More Tooltip/Clubber");
    Stop("players");
    ShowThousands();
    // A tap beside the list closes it.
    TapAt({40, 40});
    WaitUntilGone("More Tooltip");
    Back();
    WaitUntilGone("Poker Table");
    Stop("back");
    Back();
    WaitUntilGone("Poker Masters/Tabs");
}

TEST_F(PokerMastersTour, DevelopersPlayTheLastFlipOnceMore) {
    ServeDevelopers();
    SetUp();  // that server has yet to hear of the event
    Start();
    OpenPoker();
    Tap("Casino Cell 01/Button Play");
    NextFlip(R"({"cards": [0, 1, 48, 49, 52]})");
    Tap("Poker Table/Button Play");
    WaitForText("FULL HOUSE");
    WaitUntil("the end of the flip", [&] { return CanTap("Poker Table/Button Play"); });
    // Read after the first flip has been paid, so that the repetition can be shown to cost
    // nothing.
    const int64_t tickets = Tickets();
    Tap("Button Developers");
    Tap("Button Meta Spins");
    Tap("Dev Input");
    Type("poker");
    Tap("Dev Button Cell");
    WaitForText("Royal flush");
    Tap("Dev Input");
    Type("last");
    Stop("choice");
    Tap("Dev Button Cell");
    // The first hand still stands on the table. Waiting for its name to go first keeps the next
    // wait from being satisfied by the old text.
    WaitUntil("a new deal", [&] { return Text("Poker Table").find("FULL HOUSE") == std::string::npos; });
    WaitForText("FULL HOUSE");
    Stop("once more");
    EXPECT_EQ(Tickets(), tickets);
}

TEST_F(PokerMastersTour, SpinsEarnTicketsAndFreeOnesComeWhenNoneAreLeft) {
    DealPlainHands();
    SetTickets(0);
    // Makes the next spin earn tickets. It is set again before the second spin that should earn
    // some.
    Prepare([](Local::Call& call) { call.player.Number("poker/nextSpinEarns") = 1; });
    Start();
    Enter("golden");
    WaitFor("Vuzer Ozuzevi Event Button In Game");
    while (Get<int64_t>("./totalBetCredit") < 2000) Tap("Bet/Button Plus");
    Stop("bet");
    Spin();
    EXPECT_EQ(Tickets(), 6);
    EXPECT_EQ(Get("/vuzerOzuzeviInfo/ticketCount"), 6);
    Run(2);  // until they have flown to the button
    Stop("earned");

    // Gives the server and the running game the same number. The gift carries the new total and
    // not an increase: after 26 tickets, give(8) leaves 8.
    const auto give = [this](int count) {
        SetTickets(count);
        Blackboard* const gift = BlackboardUtils::CreateBlackboard("gift");
        gift->SetValue("rewardType", ClientModels::RewardType::POKER_MASTERS_TICKET);
        gift->SetValue("totalCount", count);
        BlackboardQueryUtils::ApplyRewardResult(gift);
    };
    give(20);
    Prepare([](Local::Call& call) { call.player.Number("poker/nextSpinEarns") = 1; });
    Spin();
    const auto getShown = [this] { return std::stoi(Text("Vuzer Ozuzevi Event Button In Game/Gauge")); };
    // The button counts up while the tickets fly to it, from 20 to 20 + 6 = 26. Each look also
    // checks that it hasn't dropped below 20 on the way.
    WaitUntil("all tickets on the button", [&] {
        EXPECT_GE(getShown(), 20) << "it never falls";
        return getShown() == 26;
    });
    Run(1);

    give(8);
    EXPECT_THAT(Text("Vuzer Ozuzevi Event Button In Game"), HasSubstr("8"));
    Tap("Vuzer Ozuzevi Event Button In Game");
    WaitForText("Spins earn poker tickets");
    Back();
    Tap("Casino Cell 01/Button Play");
    WaitFor("Poker Table/Button Play");
    // Plays until nothing is left. It comes to an end because each flip takes tickets and plain
    // hands bring no bonus.
    while (Tickets() > 0) {
        Tap("Poker Table/Button Play");
        WaitUntil("the end of the flip", [&] { return CanTap("Poker Table/Button Play"); });
        Stop("flip");
    }
    WaitForText("FREE TICKETS");
    // With no tickets left, the same button fetches the free ones. They come in a reward popup
    // that has to be collected before the table can be used.
    Tap("Poker Table/Button Play");
    Tap("Popup Common Reward/Button Collect");
    WaitUntilGone("Popup Common Reward");
    EXPECT_EQ(Tickets(), 10);
    EXPECT_THAT(Text("Poker Table/My Chips"), HasSubstr("10"));
    // Taken away on the server alone: the game still counts 10 and sends the flip, and the refusal
    // has to come from the server.
    SetTickets(0);
    Tap("Poker Table/Button Play");
    WaitForText("You don't have that many");
    Stop("refused");
    Back();
}

TEST_F(PokerMastersTour, ItsEndWaitsForTheCardThatIsBeingPicked) {
    Start();
    OpenPoker();
    Tap("Casino Cell 01/Button Play");
    NextFlip(R"({"bonus": "MINI"})");
    // Held for a second, the button goes on flipping by itself, so the bonus also has to interrupt
    // that.
    Hold("Poker Table/Button Play", 1);
    WaitFor("Popup Card Pick/Card 2");
    // The end comes while the cards lie open. Its message must wait for the pick, and then both
    // the table and the event's screen have to go.
    Skip(7 * Local::DAY);  // into the next event
    Run(1);
    Tap("Popup Card Pick/Card 2");
    WaitForText("The poker masters are over");
    Tap("Popup Common Ok/Button Yes");
    WaitUntilGone("Poker Masters");
    EXPECT_FALSE(Find("Poker Table"));
}

// Whatever he does while it is shown, a flip has been paid.
TEST_F(PokerMastersTour, LeavingDuringAFlipLosesNothing) {
    DealPlainHands();
    Start();
    OpenPoker();
    Tap("Casino Cell 01/Button Play");
    NextFlip(R"({"bonus": "MINI"})");
    Tap("Poker Table/Button Play");
    // Half a second is in the middle of the flip: it has been paid, but not shown to its end.
    Run(0.5);
    Back();
    WaitUntilGone("Poker Table");
    EXPECT_LT(Tickets(), 100 + 60);
    // The server has settled the flip, and the game has to take over its result although nobody
    // watched it.
    EXPECT_EQ(Get("/vuzerOzuzeviInfo/ticketCount"), Tickets());
    EXPECT_EQ(Get("/me/credit"), Me().credit);
    EXPECT_EQ(Get("/me/gem"), Me().gem);

    // Two taps are one flip.
    SetTickets(50);
    Tap("Casino Cell 01/Button Play");
    NextFlip("{}");
    Tap("Poker Table/Button Play");
    // The button must be blocked from the first tap on, not just once the answer has come. With 50
    // tickets a flip takes 10, so 40 are left; a second one would leave 30.
    EXPECT_FALSE(TryTap("Poker Table/Button Play"));
    WaitUntil("the end of the flip", [&] { return CanTap("Poker Table/Button Play"); });
    EXPECT_EQ(Tickets(), 40);

    // Held, the button flips by itself until the next tap.
    Hold("Poker Table/Button Play", 1);
    WaitForText("STOP");
    // Two flips of 10 lead from 40 to 20. The tap that follows has to stop the row and not begin a
    // third flip, which is why the count must still be 20.
    WaitUntil("the second flip", [&] { return Tickets() <= 20; });
    Tap("Poker Table/Button Play");
    WaitUntil("the end of the flip", [&] { return CanTap("Poker Table/Button Play"); });
    EXPECT_EQ(Tickets(), 20);

    // What he leaves while he holds it doesn't begin that any more.
    const auto leave = []() -> Routine {
        // Hold keeps the test busy for 1.5 seconds, so the Back key has to come from a routine
        // that was started before it. It is pressed after 0.3 seconds, while the button is still
        // down.
        co_await Seconds(0.3f);
        World::RunNextFrame([] { Input::Push({.kind = InputEvent::Kind::KeyDown, .key = Key::Back}); });
    };
    leave().Start();
    Hold("Poker Table/Button Play", 1.5);
    WaitUntilGone("Poker Table");
    EXPECT_EQ(Tickets(), 20);
    Tap("Casino Cell 01/Button Play");

    // And killed in the middle of one, the game finds all of it again.
    Tap("Poker Table/Button Play");
    Run(0.3);
    // Taken from the server in the middle of the flip. The game started afresh must come to the
    // same number.
    const int64_t left = Tickets();
    Start();
    EXPECT_EQ(Get("/vuzerOzuzeviInfo/ticketCount"), left);
}

TEST_F(PokerMastersTour, OnABadLineEachFlipIsPaidOnce) {
    DealPlainHands();
    // The line stands between the game and the server, so its address has to be set before the
    // start. Mishaps begin once the table is open, which keeps the way there undisturbed.
    BadLine line(server->OpenPort());
    url = line.GetUrl();
    Start();
    OpenPoker();
    Tap("Casino Cell 01/Button Play");
    WaitFor("Poker Table/Button Play");
    line.mishapShare = 0.5;
    for (int flips = 1; flips <= 5; ++flips) {
        Tap("Poker Table/Button Play");
        // The question whether to try again may come at any moment or not at all, so each look
        // tries to answer it. The limit is raised to 600 because repeated requests take long.
        const auto isOver = [&] {
            TryTap("Button Yes");  // to try again
            return CanTap("Poker Table/Button Play");
        };
        WaitUntil("the end of the flip", isOver, 600);
        // A repeated request must not be paid twice: after the third flip 100 - 60 = 40 tickets
        // are left, and after the fifth none.
        EXPECT_EQ(Tickets(), 100 - 20 * flips);
        EXPECT_EQ(Get("/vuzerOzuzeviInfo/ticketCount"), Tickets());
    }
    // Without a single mishap, the checks above would say nothing about a bad line.
    EXPECT_GT(line.mishaps, 0);
}

TEST_F(PokerMastersTour, WhoLosesHisClubIsTold) {
    Start();
    OpenPoker();
    Tap("Casino Cell 01/Button Play");
    WaitFor("Poker Table/Button Play");
    // The club is lost on the server while the table is open. The game learns of it from the
    // refusal of the next flip.
    Prepare([](Local::Call& call) { call.player.me.clubId = 0; });
    Tap("Poker Table/Button Play");
    WaitForText("no longer in a club that takes part");
    Stop("removed");
    Back();
    WaitUntilGone("Poker Table");
    WaitUntilGone("Poker Masters/Tabs");
    Start();
    Tap("Vuzer Ozuzevi Event Button");
    WaitForText("Find yours");
    Stop("without a club");
    Tap("Button Find");
    WaitForText("High Rollers");
    // The refused flip has cost nothing, and the tickets outlast the club.
    EXPECT_EQ(Tickets(), 100);
    TapInRow("Club List Cell", "Lucky Stars", "Button View");
    Tap("Button Join");
    WaitUntil("the club's part in it", [&] { return Get<bool>("/vuzerOzuzeviInfo/isClubQualified"); });
}

TEST_F(PokerMastersTour, AMatchAndTheEventEnd) {
    Amend("poker_masters", R"({"pointsPerMatch": 0})");
    Start();
    OpenPoker();
    Tap("Casino Cell 01/Button Play");
    WaitFor("Poker Table/Button Play");
    NextFlip(R"({"cards": [0, 48, 44, 40, 36]})");
    Tap("Poker Table/Button Play");
    WaitForText("ROYAL FLUSH");
    WaitUntil("the end of the flip", [&] { return CanTap("Poker Table/Button Play"); });
    // The match lasts twelve hours. After eleven and a half the points are doubled, and the half
    // hour that follows brings the next match.
    Skip(11 * Local::HOUR + 30 * Local::MINUTE);
    WaitForText("POINTS x2");
    Stop("booster");
    Skip(Local::HOUR / 2);
    WaitForText("The next one has begun");
    Stop("next match");
    Back();
    WaitUntilGone("Poker Table");
    Stop("a new opponent");
    Tap("Tabs/Tab Record");
    WaitFor("Contents Record/Record Cell 01");
    Skip(Local::DAY);
    WaitForText("DRAW");
    Stop("yesterday's record");
    // Kept so that the next event can be told from this one after the end.
    const int event = Get<int>("/vuzerOzuzeviInfo/eventId");
    Skip(2 * Local::DAY);
    WaitForText("The poker masters are over");
    Back();
    WaitUntilGone("Poker Masters/Tabs");

    Tap("Button Club");
    WaitFor("Poker Final Reward");
    Stop("final reward");
    Back();
    EXPECT_NE(Get<int>("/vuzerOzuzeviInfo/eventId"), event);
    EXPECT_TRUE(Get<bool>("/vuzerOzuzeviInfo/isClubQualified")) << "the next one has begun";
}

}
