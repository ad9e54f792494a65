/*
 * Checks what a player finds open or closed at his level or as a member: machines, features, club
 * games and early access. The fixture puts the content files in place of the tours' own data, and
 * its helpers set the level, start the game and walk to the point where a test begins. Tests
 * change the server's side through Prepare and look at the client's side on the screen. Where the
 * client learns of a change by logging in, the change has to be made before that login.
 */
#include <fstream>

#include "app/links/PendingActionManager.h"
#include "app/requests/GameEntry.h"
#include "club/ClubTour.h"
#include "engine/files/Files.h"
#include "engine/text/Encoding.h"
#include "engine/ui/canvas/Canvas.h"
#include "events/EventSender.h"
#include "local/features/Levels.h"
#include "local/features/News.h"
#include "local/features/games/Slots.h"
#include "local/features/shop/Purchases.h"
#include "state/games/EarlyAccess.h"
#include "wire/messages/Notice.h"
#include "wire/messages/Session.h"

namespace Korvane {

// What opens with the player's level, by the numbers that players get.
struct DoorsTour : ClubTour {
    DoorsTour() {
        for (const char* const file : {"doors", "levels", "bets", "early_access"}) {
            // Null first clears what stands there. Amend merges, so without this, entries that the
            // content file lacks would live on beside it.
            Amend(file, "null");
            Amend(file, ReadText(InProject(fmt::format("content/server/{}.json", file))));
        }
    }
    // A file that can't be opened gives an empty text here and no error.
    static std::string ReadText(const std::filesystem::path& path) {
        std::ostringstream text;
        text << std::ifstream(path).rdbuf();
        return text.str();
    }

    void Begin(int level) {
        // Comes before Start, so that the login already tells the new level.
        Prepare([=](Local::Call& call) { Local::SetLevel(call, level); });
        Start();
    }
    void RiseByASpin() {
        // One point of experience is then enough, so a single spin raises the level.
        Prepare([](Local::Call& call) { call.player.me.requiredExp = 1; });
        Enter("golden");
        Spin();
    }
    // Marks today's bonus and bingo as taken, so that neither gets in the way. now / DAY is the
    // number of the day, so after a Skip into another day this has to be done anew.
    void TakeDailyGifts() {
        Prepare([](Local::Call& call) {
            call.player.me.dailybonusTimestamp = call.now;
            call.player.Number("bingo/day") = call.now / Local::DAY;
        });
    }
    void PageToEarlyAccess() {
        // Half a second passes before each look, as a tile is found only once its page has come.
        // The last wait lets the page come to rest before anybody taps by its place on the screen.
        for (Run(0.5); !Find("Slot Tag Green"); Run(0.5)) Tap("Button Next Page");
        Run(0.5);
    }
    void BeginWithOffers() {
        // The campaigns have to be on before the game starts. The bucks are given after it, for
        // BuyMembership to spend.
        Amend("campaigns", R"({"isOn": true})");
        Begin(13);
        Prepare([](Local::Call& call) { call.player.Number("bucks/left") = 1000; });
    }
    // The offer has to be open or on its way when this is called. Once the buy button has gone,
    // callers take the membership as bought.
    void BuyMembership() {
        WaitForText("WHY WAIT?");
        Stop("offer");
        Tap("IAM Buy Button");
        WaitForText("with your bucks?");
        Tap("Button Yes");
        WaitUntilGone("IAM Buy Button");
    }
};

TEST_F(DoorsTour, ANewcomerSeesWhenTheOthersOpen) {
    Start();
    Stop("first machines");
    // Pages on until either kind of padlock is in sight.
    for (Run(0.5); !Find("Slot Lock Without Button") && !Find("Slot Lock"); Run(0.5)) Tap("Button Next Page");
    Stop("padlocks");
    Enter("golden");
    Stop("bar");
    Tap("In Game/Button Max");
    Run(0.5);
    EXPECT_EQ(Get("./totalBetCredit"), 4000);
    Stop("highest bet");
}

TEST_F(DoorsTour, ANewFeatureLeadsThere) {
    // At level 3 challenges are still closed, as another test shows by tapping them. The level
    // that the spin brings opens them.
    Begin(3);
    RiseByASpin();
    Leave();
    WaitForText("UNLOCKED!");
    Stop("unlocked");
    Tap("New Feature/Button Check");
    WaitFor("Popup Challenge");
    Stop("there");
}

TEST_F(DoorsTour, ANewLevelTellsWhatHasGrown) {
    Begin(11);
    RiseByASpin();
    WaitForText("LEVEL");
    Run(1);
    Stop("grown");
}

TEST_F(DoorsTour, TheNextMachinesAreOfferedToMembers) {
    BeginWithOffers();
    PageToEarlyAccess();
    Stop("tile");
    // Taps the spot where the tag is, not the tag by its name, so whatever lies there takes the
    // tap. He is no member yet and gets the offer; after the purchase the same tap shows his free
    // spins.
    TapAt(Canvas::LocalToScreen(*Find("Slot Tag Green"), {}));
    BuyMembership();
    TapAt(Canvas::LocalToScreen(*Find("Slot Tag Green"), {}));
    WaitForText("Free spins left today: 40");
    Stop("member");
    Tap("Early Access Tile");
    WaitFor("In Game");
    const int64_t coins = Me().credit;
    // A win would move the balance too. Without one, unchanged credit proves that the spin cost
    // nothing.
    NextRound(R"({"wins": false})");
    Spin();
    EXPECT_EQ(Me().credit, coins);
}

TEST_F(DoorsTour, WhoWasAMemberPlaysTheFreeSpinsThatHeHasLeft) {
    // Takes other mail out, so that the awaited letter is easy to find.
    Amend("inbox", R"({"mail": null, "banners": null, "ads": null})");
    Prepare([](Local::Call& call) {
        Local::SetLevel(call, 13);
        Local::GiveProduct(call, {.productId = 15109});
    });
    Start();
    // By then the membership has ended with spins unused, which the letter offers. The gifts are
    // marked after the skip, as they count for the day on which they are marked.
    Skip(16 * Local::DAY);
    TakeDailyGifts();
    Start();
    Tap("Button Lobby Inbox");
    WaitForText("haven't played on their days");
    Stop("letter");
    TapInRow("Inbox Cell", "haven't played on their days", "Button Accept");
    WaitFor("In Game");
    Stop("spins");
    // Read while he sits at the machine, as game and bet together pick the counter that is set
    // below.
    const int64_t coins = Me().credit, bet = Get("./betCredit");
    const int gameId = Get<int>("./game/gameId");
    NextRound(R"({"wins": false})");
    Spin();
    EXPECT_EQ(Me().credit, coins);

    Leave();
    // Leaves one spin on this game at this bet, so the next one uses them up.
    Prepare([=](Local::Call& call) { Local::FreeSpinsLeft(call, Local::FreeSpin::Game, gameId, bet) = 1; });
    for (Run(1); !CanTap("Button Next Page"); Run(1)) Back();  // a notice has come
    PageToEarlyAccess();
    Stop("tile");
    TapAt(Canvas::LocalToScreen(*Find("Slot Tag Green"), {}));
    WaitFor("In Game");
    NextRound(R"({"wins": false})");
    Spin();
    WaitForText("Those were your free spins here");
    Stop("used up");
    Tap("Button Yes");
    WaitFor("Button Lobby Inbox");
}

TEST_F(DoorsTour, NobodyIsCalledToWhatIsClosedToHim) {
    using namespace ClientModels;
    Amend("club_arena", R"({"events": [{"hours": 24, "info": {"id": 303, "type": "CLUB_ARENA", "constraints": {}}}]})");
    BeMember();
    Begin(9);
    // The server announces the arena although he is at level 9 and it opens at 10, so it is the
    // client that has to keep quiet.
    Prepare([](Local::Call& call) {
        Local::Announce(call, PollType::CLUB_ARENA_ONE_DAY_LEFT, PollDataClubArenaOneDayLeft());
    });
    Run(3);
    EXPECT_EQ(Text("Kudo Area").find("One day"), std::string::npos);
    Tap("Button Club");
    WaitFor("Bottom Tab/Tab News Feed");
    // Gives the tab time to come, since a look made too early would prove nothing.
    Run(0.5);
    EXPECT_FALSE(Find("Bottom Tab/Tab Meta"));

    Begin(10);
    Tap("Button Club");
    Tap("Bottom Tab/Tab Meta");
    WaitFor("Club Arena");
}

TEST_F(DoorsTour, WhoeverLeadsThereTellsWhatIsClosedAndStaysWhereItIsOpen) {
    using namespace ClientModels;
    Begin(3);
    const std::string link = ToBase64(Action{.type = ActionType::UA_HOG_FTUE}.Serialize());
    PendingActionManager::Instance()->OnOpenUrl("korvane://adjust?action=" + link);
    WaitForText("Level 6 opens Hidden Objects!");
    Stop("closed game");
    Tap("Button Yes");
    // False says that he was not led in, and a notice tells why. Further down the answer is true
    // for the machine at which he already sits.
    EXPECT_FALSE(GoIntoGame({.gameId = 83}));
    WaitForText("opens Aurora");
    Stop("closed machine");
    Tap("Button Yes");
    Tap("Button Lobby Challenge");
    WaitForText("opens Challenges");
    Tap("Button Yes");
    Enter("golden");
    // The Ref turns false when its object is destroyed, so it would show if the machine were taken
    // down and built anew.
    const Ref<SceneObject> bar = Find("In Game");
    EXPECT_TRUE(GoIntoGame({.gameId = 1}));
    Run(1);
    EXPECT_TRUE(bar) << "he sits there already";
}

TEST_F(DoorsTour, WhoIsLedFromOneFeatureIntoAnotherLeavesTheFirstOnceHeIsThere) {
    using namespace ClientModels;
    Amend("boss_raid",
          R"({"events": [{"hours": 24, "info": {"id": 304, "type": "BOSS_RAIDERS", "constraints": {"themeId": 1}}}]})");
    Amend("poker_masters",
          R"({"events": [{"hours": 168, "info": {"id": 284, "type": "POKER_MASTERS", "constraints": {}}}]})");
    BeMember();
    Begin(30);
    Tap("Event Button/Lobby Button Scene");
    Tap("Popup Information/Button Close");
    Tap("Popup Boss Raiders Common/Button Purchase");
    Run(1);
    // Returns while the loading screen is still up, so the test can give up halfway or wait for
    // the end.
    const auto followToast = [this] {
        Prepare([](Local::Call& call) {
            Local::Announce(call, PollType::POKER_MASTERS_POINT_MULTIPLY_PHASE,
                            PollDataVuzerOzuzeviPointMultiplyPhase());
        });
        Tap("Kudo Area/Button Accept");
        WaitFor("Meta Game Loading");
    };
    const auto expectMusic = [](std::string_view heard) {
        // One of the three must play and the other two be silent, so music left over from the last
        // feature fails as well as music that is missing.
        for (const char* const each : {"BGM_Lobby", "Meta_DidaRuvevoz_BGM", "Meta_VuzerOzuzevi_Main_BGM"})
            EXPECT_EQ(Plays(each), each == heard) << each;
    };
    followToast();
    Back();
    WaitUntilGone("Meta Game Loading");
    EXPECT_TRUE(CanTap("Boss Raid/Button Spin")) << "who gives up is where he was";
    expectMusic("Meta_DidaRuvevoz_BGM");
    followToast();
    WaitFor("Poker Masters");
    // The raid goes after the next feature has come. Until then it has to stay, as giving up leads
    // back to it.
    WaitUntilGone("Boss Raid");
    Run(1);
    expectMusic("Meta_VuzerOzuzevi_Main_BGM");
    // The raid is gone by now, so going back ends in the lobby and its music.
    for (Run(1); Find("Poker Masters"); Run(1)) Back();
    Run(1);
    expectMusic("BGM_Lobby");
}

TEST_F(DoorsTour, WhoBecomesAMemberSeesThePadlocksGoAndComeBackAtTheEnd) {
    BeginWithOffers();
    EventSender::SendGlobalEvent({"OnEnterEarlyAccess"});
    WaitFor("Early Access Tile/Lock");
    Tap("Early Access Tile");
    BuyMembership();
    WaitForText("Free spins left today: 40");
    EXPECT_FALSE(Find("Early Access Tile/Lock"));
    Stop("open");

    // Ends the membership on the server at once. The client hears of it at its next login, which
    // the new day brings, hence the skip.
    Prepare([](Local::Call& call) { call.player.Number("earlyAccess/until") = call.now; });
    Skip(12 * Local::HOUR);
    WaitForText("A new day has begun.");
    Stop("over");
    // Done after the day has turned and before the tap that leads to the login, or the new day's
    // gifts could cover the lobby.
    TakeDailyGifts();
    Tap("Button Yes");
    WaitUntil("the next login", [] { return !BlackboardQueryUtils::IsEarlyAccessAvailable(); });
    WaitUntil("the lobby", [this] { return CanTap("Button Next Page"); });
    EventSender::SendGlobalEvent({"OnEnterEarlyAccess"});
    WaitFor("Early Access Tile/Lock");
    Stop("closed again");
}

}
