/*
 * Plays what meets a player at login and on the way back to the lobby: the tutorial, daily bonus
 * and bingo, gifts, gates, offers and messages. A test first shapes the server's answers, by Amend
 * or the two helpers that wrap it, and the player's record, by Prepare. Start then logs in and
 * brings both to the client, so a change has to be made before the login that should show it.
 * After that the test taps and waits, and where money is paid it compares the record in Me() with
 * the value under /me/credit.
 */
#include <fmt/core.h>

#include "engine/app/Screen.h"
#include "engine/object/SceneObject.h"
#include "engine/ui/canvas/Canvas.h"
#include "tours/Tour.h"
#include "wire/messages/Account.h"

namespace Korvane {

using Local::DAY;

struct GreetingTour : Tour {
    // Takes the inside of a JSON object, without its braces; doubled braces are fmt's way to write
    // one. So "enterGameId": 1 becomes {"answers": {"LoginResponse": {"enterGameId": 1}}}.
    void TellAtLogin(std::string_view fields) {
        Amend("tour", fmt::format(R"({{"answers": {{"LoginResponse": {{{}}}}}}})", fields));
    }
    // The same for the lobby's answer. It amends under the same name as TellAtLogin, and tests
    // that call both need the two to add up.
    void TellInLobby(std::string_view fields) {
        Amend("tour", fmt::format(R"({{"answers": {{"LobbyResponseV8": {{{}}}}}}})", fields));
    }
};

TEST_F(GreetingTour, ANewPlayerIsWelcomedOnceAndPaidForHisFirstQuest) {
    Amend("tutorial", R"({"answers": {"LoginResponse": {"values": {"misc": {"TUTORIAL_ENABLED": true}}}}})");
    Start();
    WaitFor("Tutorial Welcome");
    Stop("welcome");
    // Read before the tap, because the tap is what pays.
    const int64_t coins = Me().credit;
    Tap("Tutorial Welcome/Coins");  // where the hand points
    WaitUntilGone("Tutorial Welcome");
    EXPECT_GT(Me().credit, coins);
    Start();
    // Something's absence proves little right after a login, so it first gets a second to appear.
    Run(1);
    EXPECT_FALSE(Find("Tutorial Welcome"));

    Enter("golden");
    // Six of the seven spins that the quest asks for, so the counter stands at "6 / 7" and the
    // single spin further down completes it.
    for (int spins = 0; spins < 6; ++spins) Spin();
    WaitForText("6 / 7");
    Stop("quest");
    Spin();
    WaitForText("Done!");
    // A counter has a slash, as in "6 / 7". None may show while the finished quest is still being
    // celebrated.
    EXPECT_EQ(Text("In Game Tutorial").find("/"), std::string::npos) << "the next quest waits";
    Stop("reward");
    WaitForText("Reach level 4");
    EXPECT_EQ(Get("/me/credit"), Me().credit);
    Leave();
    EXPECT_FALSE(Find("In Game Tutorial"));
}

TEST_F(GreetingTour, EventsShowThemselvesOnceTheLastQuestIsDone) {
    Amend("tutorial", R"({"answers": {"LoginResponse": {"values": {"misc": {"TUTORIAL_ENABLED": true}}}}})");
    Amend("lucky_five", R"({"events": [{"info": {"id": 301, "type": "LUCKY_FIVE", "constraints": {}}}]})");
    // Starts at a late stage of the tutorial, with so little experience missing that a single spin
    // gets the quest to "Done!".
    Prepare([](Local::Call& call) {
        call.player.Kept<ClientModels::TutorialInfo>("tutorial").stage = 2;
        call.player.me.level = 5;
        call.player.me.requiredExp = 1;
    });
    Start();
    Enter("golden");
    // The event's button has the same path here as below, so the quest's end is what makes the
    // difference.
    EXPECT_FALSE(CanTap("Meta Icon Group/In Game Button Scene"));
    Spin();
    WaitForText("Done!");
    Tap("Meta Icon Group/In Game Button Scene");
    WaitFor("Lucky Five");
}

TEST_F(GreetingTour, WhatALevelHasOpenedIsPointedAtOnce) {
    Amend("tutorial", R"({"answers": {"LoginResponse": {"values": {"misc": {"TUTORIAL_ENABLED": true}}}}})");
    Prepare([](Local::Call& call) { call.player.me.level = 2; });
    // Launch and not Start, since the tap on the machine has to come first. The hint for level 2
    // must then stay away in the machine and show after Leave.
    Launch();
    Tap("Slot Long");  // before anything greets the player
    WaitFor("In Game");
    WaitUntilGone("Game Loading");
    EXPECT_FALSE(Find("Lobby Tutorial"));
    Leave();
    WaitForText("Gifts and news");
    Stop("inbox");
    // The player makes the window narrower, and presses what shines.
    Screen::Current().width = 800;
    Stop("narrower");
    // Pressed by its place on the screen, worked out after the width has changed. A hint still
    // laid out for the old width would not let this press through to the button.
    TapAt(Canvas::LocalToScreen(*Find("Button Lobby Inbox"), {}));
    WaitFor("Popup Manager/Inbox");
    Back();

    // With one point of experience required, the spin in the machine is enough for the next hint,
    // the one about clubs.
    Prepare([](Local::Call& call) { call.player.me.level = 7, call.player.me.requiredExp = 1; });
    Enter("golden");
    Spin();
    Leave();
    WaitForText("Join a club");
    Stop("club");
    Back();
    WaitUntilGone("Lobby Tutorial");
    // A hint that was dismissed by the back key counts as given: the next login leaves it out,
    // though the button itself can be used.
    Start();
    Run(2);
    EXPECT_FALSE(Find("Lobby Tutorial"));
    EXPECT_TRUE(CanTap("Button Club"));
}

TEST_F(GreetingTour, WhatThePlayerHasFoundByHimselfIsNotPointedAt) {
    Amend("tutorial", R"({"answers": {"LoginResponse": {"values": {"misc": {"TUTORIAL_ENABLED": true}}}}})");
    Start();
    Tap("Tutorial Welcome/Button OK");
    Tap("Button Lobby Inbox");
    WaitFor("Popup Manager/Inbox");
    // Raised after the inbox has been opened. Level 2 is what brings the hint about the inbox in
    // the test above, so its absence here comes from the earlier visit.
    Prepare([](Local::Call& call) { call.player.me.level = 2; });
    Start();
    Run(2);
    EXPECT_FALSE(Find("Lobby Tutorial"));
}

TEST_F(GreetingTour, TheFifthDayFillsARowOfTheBingoCard) {
    Start();
    Prepare([](Local::Call& call) {
        // Cells count from 0, so 4 is the one labelled DAY 5.
        call.player.Number("bingo/next") = 4;
        // A day ahead, which is the very time that the Skip below leads to. The daily bonus then
        // counts as just taken, and the bingo card comes without the wheel before it.
        call.player.me.dailybonusTimestamp = call.now + DAY;
    });
    const int64_t before = Me().credit;
    Skip(DAY);
    Start();
    WaitFor("Daily Bingo");
    Stop("card");
    EXPECT_EQ(Text("Cells").find("DAY 5"), std::string::npos);
    Tap("Button Collect");
    WaitForText("DAY 5");
    Stop("stamped");
    WaitUntilGone("Daily Bingo");
    // The fifth cell and the row it completes pay 160,000 together.
    EXPECT_EQ(Me().credit, before + 60'000 + 100'000);
    EXPECT_EQ(Get("/me/credit"), Me().credit);

    // The banner opens the card again on the same day. Its Collect button must then close it
    // without paying, so the expected sum stays the same.
    Start();
    Tap("Banner Item/IAM Button Primary");
    WaitFor("Daily Bingo");
    Stop("another look");
    Tap("Button Collect");
    WaitUntilGone("Daily Bingo");
    EXPECT_EQ(Me().credit, before + 60'000 + 100'000);
}

TEST_F(GreetingTour, WhoPlaysBeforeTheDailyBonusSeesItsCoinsOnceItIsTold) {
    Start();
    // The text on the bar and not the balance: the bar has to keep the old figure for as long as
    // the bonus is untold, in the machine as well as when the wheel has just been turned.
    const std::string before = Text("Navigation Bar/Coins");
    Skip(DAY);
    Launch();
    Tap("Slot Long");
    WaitFor("In Game");
    WaitUntilGone("Game Loading");
    EXPECT_EQ(Text("Navigation Bar/Coins"), before);
    Leave();
    WaitFor("Daily Bonus");
    Back();
    Stop("the wheel at last");
    EXPECT_FALSE(Find("Daily Bonus/Button Spin")) << "the back key turns it";
    EXPECT_EQ(Text("Navigation Bar/Coins"), before);
}

TEST_F(GreetingTour, WhatAMetaGameHasMadeGoodIsToldAfterTheDailyBonus) {
    Start();
    Skip(DAY);
    // Told after the first login, so the compensation arrives together with the daily bonus. It
    // must wait for both the wheel and the bingo card.
    TellAtLogin(R"("metaGameCompensation": {"hogDeal": true})");
    Start();
    Tap("Daily Bonus/Button Spin");
    WaitFor("Daily Bonus/Button Collect");
    EXPECT_FALSE(Find("Popup Compensation"));
    Tap("Daily Bonus/Button Collect");
    WaitFor("Daily Bingo");
    EXPECT_FALSE(Find("Popup Compensation"));
    Tap("Daily Bingo/Button Collect");
    WaitForText("Your search was interrupted");
}

TEST_F(GreetingTour, RaisedPrizesOfTheWheelAreToldFromWhat) {
    // 300 means threefold: the wheel first shows a prize as 166K and then raises it to 500K. It
    // can't be turned until then.
    TellAtLogin(R"("values": {"misc": {"INFLATION_NUMERATOR_WHEEL": 300}})");
    Start();
    Skip(DAY);
    Start();
    WaitForText("166K");
    EXPECT_FALSE(CanTap("Daily Bonus/Button Spin"));
    WaitForText("500K");
    EXPECT_EQ(Text("Daily Bonus").find("166K"), std::string::npos);
}

TEST_F(GreetingTour, AFeatureThatALevelHasOpenedIsAnnouncedInTheLobby) {
    TellAtLogin(R"("values": {"featureUnlockLevel": {"2": 2}})");
    Start();
    // One spin now gains a level inside the machine, while the announcement is looked for after
    // Leave.
    Prepare([](Local::Call& call) { call.player.me.requiredExp = 1; });
    Enter("golden");
    Spin();
    Leave();
    WaitForText("Tournaments");
    Stop("unlocked");
    Tap("Button Check");
    WaitUntilGone("New Feature");
}

TEST_F(GreetingTour, AStatusIsMatchedByTheNextLogin) {
    // Logs in anew and fills in what both programs ask for. Type writes into the field tapped just
    // before it, so each pair has to stay together.
    const auto apply = [this](std::string program) {
        Start();
        Tap("Button Menu");
        Tap("Button Status Match");
        Tap("Status Match/Program");
        Stop("programs");
        Tap("Status Match/Program/" + program);
        Tap("Status Match/Email");
        Type("vip@example.com");
        Tap("Status Match/Id");
        Type("4711");
    };
    // This program asks for an app and a picture. As pictures can't be added here, sending the
    // form has to be refused.
    apply("Marble Rewards");
    Tap("Status Match/App");
    Tap("Status Match/App/Parrot Parade");
    WaitForText("Add a picture");
    Tap("Button Proof");
    WaitForText("Pictures can't be added");
    Back();
    Tap("Button Submit");
    WaitForText("Add a picture first");

    // This one asks for a status instead. Yellow Diamond is matched with Platinum, which is tier 3
    // once the next login tells the result.
    apply("Harbour Lounge");
    Tap("Status Match/Status");
    Tap("Status Match/Status/Yellow Diamond");
    WaitForText("Platinum");
    Stop("form");
    Tap("Button Submit");
    WaitForText("Thank you!");
    Start();
    // The search sees the raw text with its style tags, so they are part of what is looked for.
    WaitForText("Platinum</style></color> now");
    Stop("result");
    EXPECT_EQ(Me().tier, 3);
}

TEST_F(GreetingTour, AMemberEntersAMachineOfEarlyAccess) {
    // The flag isAvailable makes the player a member; the next test leaves it out and is otherwise
    // told much the same.
    TellAtLogin(R"("earlyAccess": {"isAvailable": true}, "values": {"earlyAccess": [{"bonusSpinCount": 10}]})");
    TellInLobby(R"("bottomIconList": [{"type": "EARLY_ACCESS"}], "vipSlotList": [{"gameId": 1, "flags": {}}])");
    Start();
    Tap("Button Lobby Early Access");
    WaitFor("Early Access Tile");
    Stop("machines");
    Tap("Early Access Tile");
    WaitFor("In Game");
}

TEST_F(GreetingTour, WhoIsNoMemberIsOfferedEarlyAccess) {
    TellAtLogin(R"("values": {"earlyAccess": [{"bonusSpinCount": 10}]})");
    const auto offer = [&](std::string_view messages) {
        TellInLobby(fmt::format(R"("bottomIconList": [{{"type": "EARLY_ACCESS"}}],
            "vipSlotList": [{{"gameId": 1, "flags": {{}}}}], "inAppMessageList": [{}])",
                                messages));
        Start();
        Tap("Button Lobby Early Access");
        Tap("Early Access Tile");
    };
    // Without a message for this trigger, a plain question with a Yes button comes up.
    offer("");
    WaitFor("Button Yes");
    Stop("no offer");
    // Single braces, although it ends up in a format string's result: fmt doesn't parse its
    // arguments.
    offer(R"({"id": 1, "type": "POPUP", "triggerV2List": [{"type": "EARLY_ACCESS_NON_SUBSCRIBER_SLOT_ENTER"}],
        "componentList": [{"type": "TEXT", "posX": 450, "posY": 200, "data": {"text": "Join us!"}}]})");
    WaitForText("Join us!");
}

TEST_F(GreetingTour, WhoHasNoAccountIsRemindedOfItNowAndThen) {
    Prepare([](Local::Call& call) {
        call.player.me.level = 15;
        call.player.me.loginCount = 5;
    });
    Start();
    WaitFor("Connect Nudge");
    Stop("nudge");
    Tap("Button Email Join");
    WaitFor("Email Join");
    // The reminder was shown a moment ago, so this login has to pass without it.
    Start();
    Run(2);
    EXPECT_FALSE(Find("Connect Nudge"));
}

TEST_F(GreetingTour, WhoWasAwayForLongIsWelcomedBack) {
    Start();
    Amend("bonuses", R"({"welcomeBack": {"days": 4}})");
    Skip(5 * DAY);
    Prepare([](Local::Call& call) {
        // Marks the daily bonus and, by the number of the day, the bingo as done for today, so
        // that neither adds to the coins compared below.
        call.player.me.dailybonusTimestamp = call.now;
        call.player.Number("bingo/day") = call.now / DAY;
    });
    const int64_t before = Me().credit;
    Start();
    WaitForText("for 5 days");
    Stop("gift");
    // Both balances hold the gift before Collect is tapped: the login pays it, and the button
    // merely closes the popup.
    EXPECT_EQ(std::pair(Me().credit, Get("/me/credit")), std::pair(before + 1'000'000, before + 1'000'000));
    Tap("Welcome Back Bonus/Button Collect");
    Enter("golden");
    Leave();
    EXPECT_FALSE(Find("Welcome Back Bonus"));
}

TEST_F(GreetingTour, WhoHasPlayedOnForDaysWasNeverAway) {
    Amend("bonuses", R"({"welcomeBack": {"days": 4}})");
    Start();
    Enter("golden");
    // Five days pass as in the test before, but without a new login: the player is still in the
    // machine and spins on.
    Skip(5 * DAY);
    Spin();
    Leave();
    WaitFor("Daily Bonus");  // which would come later
    EXPECT_FALSE(Find("Welcome Back Bonus"));
}

TEST_F(GreetingTour, ConsentAgeAndVersionAreAskedForWhereTheServerWantsIt) {
    TellAtLogin(R"("recentClientNumberVersion": 999999, "policyUrl": "https://example.org/privacy",
        "values": {"misc": {"POLICY_VERSION": 2, "AGE_GATE_OCCUR": true, "AGE_GATE_THRESHOLD": 18}})");
    Start();
    Tap("Age Gate/Input Field");
    Type("17");
    Stop("age");
    Tap("Age Gate/Button OK");
    WaitForText("of 18 years");
    Stop("too young");
    // Trying again at once doesn't help, as the gate now offers to quit. Seven hours later it
    // takes an age again.
    Start();
    WaitFor("Age Gate/Button Quit");

    Skip(7 * Local::HOUR);
    Start();
    Tap("Age Gate/Input Field");
    // Exactly the threshold, which is old enough. Privacy and the new version follow in that
    // order.
    Type("18");
    Tap("Age Gate/Button OK");
    WaitFor("Privacy");
    Stop("privacy");
    Tap("Privacy/Button Agree");
    WaitForText("NEW VERSION");
    Stop("version");
}

TEST_F(GreetingTour, TheFirstRatingIsPaid) {
    Amend("account", R"({"answers": {"LoginResponse": {"values": {"reward": {"RATE": {"credit": 5000}}}}}})");
    Prepare([](Local::Call& call) { call.player.me.level = 10; });
    Start();
    Enter("golden");
    Leave();
    // Read after the visit to the machine, so the difference is the 5,000 for the rating alone.
    const int64_t before = Me().credit;
    Tap("Rate Us/Star 4");
    Stop("stars");
    Tap("Rate Us/Button Submit");
    WaitForText("5,000");
    EXPECT_EQ(std::pair(Me().credit, Get("/me/credit")), std::pair(before + 5000, before + 5000));
}

TEST_F(GreetingTour, MessagesFollowEachOtherAndRest) {
    // Builds a popup that names its id and can enter machine 1; more holds the fields that rule
    // how often and how firmly it shows.
    const auto message = [](int id, std::string_view more) {
        return fmt::format(
            R"({{"id": {0}, "type": "POPUP", "triggerV2List": [{{"type": "ENTER_LOBBY_FROM_LOGIN"}}], {1}, "componentList": [
            {{"type": "TEXT", "posX": 450, "posY": 200, "data": {{"text": "Message {0}"}}}},
            {{"type": "BUTTON", "posX": 450, "posY": 420, "data": {{"text": "PLAY", "action": {{"type": "ENTER_GAME", "data": {{"gameId": 1}}}}}}}}]}})",
            id, more);
    };
    // The first login shows 2 and then 1. In the second, 2 rests for its hour and 3 has its turn.
    // By the third, 3 has used up its single exposure, which leaves 1.
    TellInLobby(fmt::format(R"("inAppMessageList": [{}, {}, {}])", message(1, R"("triggerAlwaysShow": true)"),
                            message(2, R"("cooltimeSec": 3600, "locktimeSec": 3)"),
                            message(3, R"("maxExposureCount": 1, "useAreYouSurePopup": true)")));
    Start();
    WaitForText("Message 2");
    // Comes within the three seconds of locktimeSec, so the message has to stay. The tap on the
    // close button waits until it works.
    Back();
    Stop("locked");
    EXPECT_NE(Text().find("Message 2"), std::string::npos);
    Tap("IAM Base/Button Close");
    WaitForText("Message 1");
    EXPECT_EQ(Text().find("Message 3"), std::string::npos);

    Start();
    WaitForText("Message 3");
    // Back merely asks whether the player is sure, and choosing the deal returns to the message.
    Back();
    Tap("Popup Sure Close/Button ShowDeal");
    WaitUntilGone("Popup Sure Close");
    EXPECT_NE(Text().find("Message 3"), std::string::npos);
    Start();
    Tap("Button Lobby Inbox");
    Run(3);
    EXPECT_EQ(Text().find("Message 1"), std::string::npos) << "it would cover what the player has opened";
    Back();
    WaitForText("Message 1");
    Tap("IAM Base/IAM Button Green");
    WaitFor("In Game");
}

TEST_F(GreetingTour, TheServerMayLeadRightIntoAMachine) {
    TellAtLogin(R"("enterGameId": 1)");
    Launch();
    WaitFor("In Game");
}

}
