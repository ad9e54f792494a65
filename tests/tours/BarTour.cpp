/*
 * Plays whole turns at the golden machine and checks the bars around it: bets, spinning, free
 * spins, the bonus on sale, the seats and the tournament. A test first prepares the player, the
 * events or the next rounds at the local server, then enters and acts through taps, holds and
 * keys. WaitForRest marks the end of a turn, and what the server holds of the player, read through
 * Me, is compared with what the screen shows.
 */
#include "app/popup/CommonPopups.h"
#include "core/text/FormatUtility.h"
#include "core/text/PlayerText.h"
#include "engine/app/Screen.h"
#include "engine/ui/control/Control.h"
#include "local/features/Events.h"
#include "local/features/Inbox.h"
#include "local/features/Levels.h"
#include "local/features/News.h"
#include "local/features/games/Slots.h"
#include "slot/engine/sound/GSHandler.h"
#include "slot/engine/sound/GSSource.h"
#include "state/Screens.h"
#include "state/games/Bets.h"
#include "state/social/Seats.h"
#include "tours/Tour.h"
#include "ui/popup/PopupManager.h"
#include "wire/messages/Event.h"

namespace Korvane {

// The bars around a machine.
class BarTour : public Tour {
protected:
    // Stops of the five reels that win nothing, so that credit and ranks can be foretold.
    static constexpr const char* LOSS = R"({"stops": [2, 19, 1, 17, 30]})";

    void EnterGolden(int level = 1) {
        // The level is set before Start, so that the client already logs in with it and gets the
        // bets that go with it.
        Prepare([=](Local::Call& call) { Local::SetLevel(call, level); });
        Start();
        Enter("golden");
        WaitForRest();
    }
    int64_t CountSpins() { return Me().totalSpinCount; }
    void WaitForRest() {
        // The home button can't be used while a turn runs, which makes it the sign that the turn
        // has ended. Long features need the wider limit.
        WaitUntil("the turn's end", [&] { return Find("Button Home")->Get<Control>()->IsInteractable(); }, 200);
    }
    void Spin() {
        Tap("Button Spin");
        WaitForRest();
    }
    void WaitToSee(std::string_view path, std::string_view part) {
        // Looks for a part only, as the text at a path joins all that is written below it. The
        // part also names the wait when it fails.
        WaitUntil(part, [&] { return Text(path).find(part) != std::string::npos; });
    }
};

TEST_F(BarTour, HumsAsLongAsThePlayerIsInTheRoom) {
    const auto hums = [] {
        const auto& sources = World::Current().FindAll<GSSource>();
        return std::ranges::any_of(sources, [](GSSource* each) {
            // A source may have no handler yet, so that is checked before its id.
            return each->handler && each->handler->handlerId == "Casino Ambience" && each->IsPlaying();
        });
    };
    EnterGolden();
    EXPECT_TRUE(hums());
    Leave();
    Run(1);
    EXPECT_FALSE(hums());
}

TEST_F(BarTour, StepsThroughTheBetsThatHisLevelAllows) {
    Amend("machines/golden", R"({"restrictions": [{"minBet": 10000, "minLevel": 25}]})");
    EnterGolden(3);
    EXPECT_EQ(Get("./totalBetCredit"), 2000);
    Stop("entered");
    Tap("Bet/Button Plus");
    // The player is at level 3. After the step from 2,000 to 4,000 the next bet would be one from
    // 10,000 on, so the button shows the level that it takes.
    WaitToSee("Bet/Button Plus/Icon Lock", "25");
    EXPECT_EQ(Get("./totalBetCredit"), 4000);
    Stop("locked");
    Tap("Button Minus");
    WaitToSee("Bet/Text Bet", "2,000");
    EXPECT_EQ(Get<int>("./levelRestriction"), 0);
    // Max stops at the highest bet that the level allows, 4,000; the last check of this test finds
    // it again after a visit to the lobby.
    Tap("Button Max");
    for (const auto& [name, width, height] : {std::tuple{"square", 960, 720}, {"wide", 1600, 720}}) {
        Screen::Current().width = width;
        Screen::Current().height = height;
        Stop(name);
    }
    // The screen is shared by what follows, so it gets its usual width back; the height was 720
    // throughout.
    Screen::Current().width = 1280;

    Back();
    WaitFor("Lobby");
    WaitUntilGone("Curtain");
    Stop("lobby");
    Enter("golden");
    EXPECT_EQ(Get("./totalBetCredit"), 4000) << "his last bet";
}

TEST_F(BarTour, SpinsByTapByKeyAndByItself) {
    EnterGolden(4);
    Tap("Button Spin");
    Run(0.3);
    // A million less the bet of 2,000: the bet is taken off while the reels still turn, before the
    // result is known.
    EXPECT_EQ(Text("Navigation Bar/Coins"), "998,000");
    EXPECT_FALSE(Find("Button Home")->Get<Control>()->IsInteractable());
    Back();  // does no more than that button
    WaitForRest();
    Press(Key::Space);
    WaitForRest();
    EXPECT_EQ(CountSpins(), 2);

    // Holding the button for a second starts auto spin, where a tap would start one turn. Two
    // spins are done, so three more make five.
    Hold("Button Spin", 1);
    WaitUntil("three more spins", [&] { return CountSpins() >= 5; }, 300);
    Stop("auto");
    MetaPopupUtils::OpenYesNo("Something over the button that stops it", nullptr);
    // The turn under way is played to its end, but no other begins while the popup covers the
    // button.
    WaitUntil("the turn's end", [] { return !BlackboardQueryUtils::IsSpin(); }, 200);
    const int64_t spinsBefore = CountSpins();
    Run(5);
    EXPECT_EQ(CountSpins(), spinsBefore);
    Tap("Button No");
    // Auto spin was only held up: it goes on by itself once the popup is closed. The tap that
    // follows ends it for good.
    WaitUntil("the next spin", [&] { return CountSpins() > spinsBefore; });
    Tap("Button Spin");
    WaitForRest();
    const int64_t spins = CountSpins();
    Run(5);
    EXPECT_EQ(CountSpins(), spins);
    // The counter in the bar has to arrive at the server's number, whatever was added and taken
    // off on the way.
    EXPECT_EQ(Text("Navigation Bar/Coins"), FormatUtility::CommaNumberFormat(Me().credit));

    const auto interrupt = []() -> Routine {
        co_await Seconds(0.3f);
        MetaPopupUtils::OpenYesNo("Something over the button that he is pressing", nullptr);
    };
    // Hold keeps the test busy for as long as it lasts, so the routine has to be started before it
    // to cut in after 0.3 seconds.
    interrupt().Start();
    Hold("Button Spin", 0.6);
    Run(1);
    EXPECT_EQ(CountSpins(), spins);
    Tap("Button No");

    const auto loseWindow = []() -> Routine {
        co_await Seconds(0.3f);
        // Pointers are cancelled at the start of a frame and not from within the routine. Even a
        // hold of 2 seconds, twice what starts auto spin above, must then start nothing.
        World::RunNextFrame(Input::CancelPointers);
    };
    loseWindow().Start();
    Hold("Button Spin", 2);
    Run(1);
    EXPECT_EQ(CountSpins(), spins) << "the window has gone while he pressed it";
}

TEST_F(BarTour, StopsAutoSpinWhenHisCoinsRunOut) {
    Prepare([](Local::Call& call) { call.player.me.credit = 450; });
    // One losing round for each spin that 450 coins allow. After them less than 200 is left, and
    // auto spin has to end by itself.
    for (int i = 0; i < 2; ++i) NextRound(LOSS);
    EnterGolden();
    Hold("Button Spin", 1);
    WaitUntil("the end of auto spin", [&] { return !Get<bool>("./autoSpin"); });
    EXPECT_LT(Me().credit, 200);
    EXPECT_EQ(CountSpins(), 2);
    Stop("broke");
}

TEST_F(BarTour, PlaysHisFreeSpinsFirst) {
    EnterGolden();
    // Leaves a bet that differs from the one at entering, so that the last check can tell which of
    // them comes back.
    Tap("Button Minus");
    EXPECT_EQ(Get("./totalBetCredit"), 1000);
    Leave();
    // Grants two spins at a bet of 10,000. The player has left the room before, as they are
    // noticed on entering.
    Prepare([](Local::Call& call) { Local::FreeSpinsLeft(call, Local::FreeSpin::Game, 1, 10000) = 2; });
    Enter("golden");
    WaitForRest();
    EXPECT_EQ(Get("./totalBetCredit"), 10000);
    WaitToSee("Game Spin/Counter", "2\nLUCKY\nSPINS");
    Stop("lucky");
    Hold("Button Spin", 1);
    WaitUntil("their end", [&] { return !Get<bool>("./autoSpin"); }, 300);
    WaitForRest();
    EXPECT_EQ(CountSpins(), 2);
    // This is the sum of all that he has bet, and free spins add nothing to it. The check below
    // reads the bet that is set at the machine.
    EXPECT_EQ(Me().totalBetCredit, 0);
    EXPECT_EQ(Get("./totalBetCredit"), 1000) << "his own";
}

TEST_F(BarTour, BuysTheBonusOnSale) {
    Amend(
        "sale",
        R"({"events": [{"hours": 24, "info": {"id": 901, "type": "BONUS_SALE", "constraints": {"gameId": 1, "saleNumerator": 30}}}]})");
    Prepare([](Local::Call& call) { call.player.me.gem = 30; });
    EnterGolden();
    // The bonus costs 30 gems, and 30 percent off makes 21. Having 30, the player can pay for it
    // once and keeps 9.
    WaitToSee("Button Gem Bonus/Price Text", " 21");
    Stop("offer");
    Tap("Button Gem Bonus");
    WaitForText("at a bet of");
    Stop("question");
    Tap("Button No");
    WaitUntil("no question", [] { return !PopupManager::Instance()->Exist(); });
    EXPECT_EQ(Me().gem, 30);
    Tap("Button Gem Bonus");
    Tap("Button Yes");
    WaitUntil("the bonus", [&] { return CountSpins() == 1; });
    Run(12);
    Stop("bonus");
    // The key is pressed at each look, to carry the bonus past whatever waits for the player.
    WaitUntil("its end", [&] { return Press(Key::Space), !Get<bool>("./isGameSpin"); }, 300);
    EXPECT_EQ(Me().gem, 9);
    // The bonus was paid for with gems, so it counts as a spin but not as a bet.
    EXPECT_EQ(Me().totalBetCredit, 0);
    // The 9 gems left are fewer than 21, so this time the button leads to an offer of gems.
    Tap("Button Gem Bonus");
    Tap("IAM Base/IAM Purchase Button");
    WaitForText("more gems");
}

TEST_F(BarTour, MeetsAndLikesTheOthers) {
    // Boosts add up and aren't multiplied: 200 and 150 percent give 100 + 50 on top of the usual
    // 100, which is x2.5 and not x3.
    Amend(
        "boost",
        R"({"events": [{"hours": 24, "info": {"id": 902, "type": "EXP_MULTIPLY", "constraints": {"multiplierNumerator": 200}}},
                                  {"hours": 24, "info": {"id": 903, "type": "EXP_MULTIPLY", "constraints": {"multiplierNumerator": 150}}}]})");
    // Null comes first to take out the list that is there, so that the residents bring only the
    // news given next.
    Amend("residents", R"({"news": null})");
    Amend("residents", R"({"news": [{"weight": 1, "win": "BIG", "bets": [10, 24]}],
                           "people": [{"userId": "resident-zoe", "name": "Zoe", "level": 5}]})");
    EnterGolden();
    WaitToSee("Event Tag Area", "x2.5");
    WaitToSee("Seats", "BIG WIN");
    Stop("news");
    Tap("Seat 2/Button Like Seat");
    WaitFor("Seat 2/Like Token");
    WaitFor("Navigation Profile/Like Token");
    Stop("liked");

    // News wait for each other.
    Prepare([](Local::Call& call) {
        // The blackboard counts seats from 0, while the screen calls the first one Seat 1.
        const auto userId = BlackboardQueryUtils::GetSeatBlackboard(0)->GetValue<std::string>("userId");
        for (const int level : {41, 42})
            Local::Announce(call, ClientModels::PollType::LEVEL_UP,
                            ClientModels::PollDataLevelUp{.userId = userId, .level = level});
    });
    WaitToSee("Seat 1", "Level 41");
    // Both pieces of news came with the same call, and the second must not cover or join the
    // first.
    EXPECT_EQ(Text("Seat 1").find("Level 42"), std::string::npos);
    WaitToSee("Seat 1", "Level 42");
    WaitUntil("a fourth", [&] { return Find("Seat 4/Button Seat"); }, 120);
}

TEST_F(BarTour, ShowsTheNamesOfTheOthersAsLetters) {
    Amend("residents", R"({"people": null})");
    // The names carry a tag that would enlarge the text. Wherever a name is shown, the tag has to
    // appear as plain letters and have no effect.
    Amend("residents", R"({"people": [{"userId": "resident-ada", "name": "<size=90>Ada"},
                                      {"userId": "resident-bruno", "name": "<size=90>Bruno"},
                                      {"userId": "resident-chloe", "name": "<size=90>Chloé"},
                                      {"userId": "resident-dev", "name": "<size=90>Dev"},
                                      {"userId": "resident-emi", "name": "<size=90>Emi"}]})");
    EnterGolden(20);
    Spin();
    for (const char* const place : {"Seats", "Tournament"}) WaitToSee(place, AsLetters("<size=90>"));
    Stop("names");
    Tap("Button More Open");
    Tap("Tournament Tab/Tabs/Tab Best");
    Tap("Top 3/Cell 1/Button Profile");
    WaitToSee("Profile Popup", AsLetters("<size=90>"));
}

TEST_F(BarTour, TheTournamentGivesNoFeatureAway) {
    EnterGolden(20);
    // A losing round first, so that there are ranks and best results to compare with before the
    // feature comes.
    NextRound(LOSS);
    Spin();
    Run(5);
    const std::string ranks = Text("Tournament/Cell 03");
    const auto readBest = [this] {
        Tap("Button More Open");
        Tap("Tournament Tab/Tabs/Tab Best");
        Run(0.5);
        return Text("Top 3");
    };
    const std::string best = readBest();
    NextRound(R"({"feature": 0})");
    Press(Key::Space);
    // The server already knows the whole win, but the feature is still being played. Neither the
    // ranks nor the best list may change until it ends.
    Run(8);
    EXPECT_EQ(Text("Tournament/Cell 03"), ranks);
    EXPECT_EQ(readBest(), best);
    // Only now may the win show in the ranks, which proves that they were held back and not just
    // unchanged.
    WaitUntil("its end", [&] { return Press(Key::Space), Text("Tournament/Cell 03") != ranks; }, 300);
}

TEST_F(BarTour, WinsAndLosesARoundOfTheTournament) {
    Amend("tournament", R"({"minutes": 1})");
    EnterGolden(20);
    WaitToSee("Tournament/Cell 03", "PLAY TO");
    Stop("waiting");
    Tap("Button More Open");
    WaitFor("Button More Close");
    Back();
    WaitFor("Button More Open");
    Run(1);
    EXPECT_TRUE(Find("In Game")) << "the back key closes what covers the machine";
    NextRound(R"({"feature": 0})");
    Tap("Button Spin");
    Run(3);
    EXPECT_EQ(Text("Tournament/Cell 01").find("Guest"), std::string::npos) << "its win is still to come";
    // The count of turns goes beyond 1 when the feature's turn is over and the next one can begin.
    WaitUntil("its end", [&] { return Press(Key::Space), Get<int>("./game/turnCount") > 1; }, 300);
    WaitForRest();
    Stop("playing");
    WaitToSee("Tournament/Won", "YOU WON");
    Stop("won");
    WaitToSee("Tournament/Cell 03", "PLAY TO");
    EXPECT_EQ(Text("Prize Pool/Text Round"), "ROUND 2");

    Prepare([](Local::Call& call) {
        const auto inbox = Local::GetInbox(call);
        // Looks at the last message in the inbox. If it isn't a tournament prize the pointer is
        // null, and the check fails on 0 instead of crashing.
        const auto* const prize = inbox[inbox.size() - 1].extraData.As<ClientModels::InboxExtraTournamentWin>();
        EXPECT_EQ(prize ? prize->actualWinCredit : 0, 20'000);
    });
    // The second round is to be lost, which throws the player back from round 2 to round 1.
    NextRound(LOSS);
    Spin();
    Tap("Button More Open");
    Tap("Tab Rules");  // the page that a tour before this one has left
    WaitForText("Round 5+");
    Stop("rules");
    Tap("Tab Prizes");
    WaitToSee("Prizes", "30,000");
    Stop("prizes");
    Tap("Tab Best");
    Stop("best");
    TapAt({200, 400});
    WaitToSee("Tournament/Lost", "ROUND OVER");
    WaitToSee("Prize Pool/Text Round", "ROUND 1");
    Run(7);
    Stop("break");
    Tap("Prize Pool");
    Stop("folded");
}

}
