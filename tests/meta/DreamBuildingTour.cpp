/*
 * Plays a season of raising buildings on the client and checks its screens and balances against
 * the local server. SetUp opens the lounge, starts the season and hands out depots before the
 * client runs. Visit then starts the client and passes the guide, after which a test opens depots,
 * chests or the puzzle. Change edits the season on the server, to reach in one step what would
 * take many days of play. Several tests end the season or shut the lounge while a window is open,
 * to see that the client leaves in good order.
 */
#include "core/events/MessageDispatcher.h"
#include "local/features/Levels.h"
#include "local/features/Rewards.h"
#include "state/StateValue.h"
#include "tours/Holes.h"
#include "tours/Tour.h"
#include "wire/enums/Event.h"
#include "wire/messages/Lounge.h"

namespace Korvane {

// A season whose buildings have almost all been finished, for who has a badge of the lounge.
class DreamBuildingTour : public Tour {
protected:
    using Season = ClientModels::BuildDreamEnterResponse;

    void SetUp() override {
        Amend("vip_lounge", R"({"isOn": true})");
        // The 336 hours are 14 days, the same span that tests skip to bring the season to its end.
        Amend("dream_building", R"({"oneIn": 1, "events": [
            {"hours": 336, "info": {"id": 321, "type": "BUILD_DREAM_SEASON", "constraints": {"seasonThemeId": 1}}}]})");
        // Three common depots and an epic one make four. The first test relies on this: one more
        // from a spin gives the 5 that it expects.
        Prepare([](Local::Call& call) {
            Local::SetLevel(call, 5);
            Local::Grant(call, Json::Parse(R"({"VIP_LOUNGE_OPEN_TICKET": {"openDays": 2},
                "DEPOT": [{"depotType": "COMMON", "count": 3}, {"depotType": "EPIC", "count": 1}]})"));
        });
    }
    // Edits the server's copy alone. A screen that is already open keeps its old data, so tests
    // call this before they start the client or close the screen and open it again.
    void Change(const std::function<void(Season&)>& change) {
        Prepare([&](Local::Call& call) { change(call.player.Kept<Season>("dreamBuilding/season")); });
    }
    void Visit() {
        Start();
        Tap("Dorod Ovuzuz Event Button");
        WaitForText("HOW IT WORKS");
        Stop("guide");
        Back();
        WaitForText("Corner Café");
    }
    void ExpectSameBalances() {
        EXPECT_EQ(Get<int64_t>("/me/credit"), Me().credit);
        EXPECT_EQ(Get<int64_t>("/me/gem"), Me().gem);
    }
};

TEST_F(DreamBuildingTour, SpinsBringDepots) {
    Start();
    Enter("golden");
    // The group of icons may be open or shut, and it shuts by itself after a while. So it tries
    // the button at each look and waits for the icon, whatever the tap did.
    const auto openIcons = [this] {
        WaitUntil("all icons", [this] {
            TryTap("Meta Icon Group/Open Button");
            return CanTap("Dorod Ovuzuz Event Button In Game");
        });
    };
    openIcons();
    Stop("icons");
    while (Get<int64_t>("./totalBetCredit") < 2000) Tap("Bet/Button Plus");
    const auto areIconsOpen = [this] { return CanTap("Dorod Ovuzuz Event Button In Game"); };
    // The comma drops the result of the tap, and what counts is that the icons are out of reach.
    WaitUntil("a closed group", [&] { return TryTap("Meta Icon Group/Close Button"), !areIconsOpen(); });
    Run(1);
    // Sends by hand the message that an event has begun. The group, shut just now, must open to
    // show it and then close again without a tap.
    MessageDispatcher::Dispatch("OnPassiveEvent", {"StartPassive", 0, ClientModels::EventInfoType::BUILD_DREAM_SEASON});
    WaitUntil("the icons to tell of a new one", areIconsOpen);
    WaitUntil("free reels", [&] { return !areIconsOpen(); }, 10);
    NextRound(R"({"wins": false})");
    Tap("In Game/Button Spin");
    WaitFor("Meta Flight");
    Run(0.2);
    Stop("earned");
    EXPECT_EQ(Get<int>("/buildDreamInfo/totalDepotCount"), 5);
    openIcons();
    Tap("Dorod Ovuzuz Event Button In Game");
    WaitForText("HOW IT WORKS");
    Back();
    WaitForText("Corner Café");
    BackOut();
    WaitUntilGone("Depot List");
    Leave();
    WaitUntil("them on the icon", [&] { return Text("Dorod Ovuzuz Event Button/Badge Area") == "5"; });
}

TEST_F(DreamBuildingTour, ABadgeFromTheChestsIsToldOnceItsScreenCloses) {
    Visit();
    // With a former count of 0 on the client, the badge that he holds looks new. The news has to
    // wait until the screen of the buildings is closed.
    BlackboardQueryUtils::StateValue<int>{"/vipLoungeInfo/prevBadgeCount"}.Set(0);
    Run(1);
    EXPECT_FALSE(Find("VIP Lounge Welcome"));
    BackOut();
    WaitForText("A NEW BADGE!");
    Stop("badge");
}

TEST_F(DreamBuildingTour, DepotsRaiseBuildingsAndTheirLevelsPay) {
    Visit();
    Stop("first visit");
    Tap("Dorod Ovuzuz/Chest");
    Stop("no chest yet");
    Tap("Button Get Depot");
    WaitForText("8,000,000");
    Stop("shop");
    Back();
    Tap("Depot List/COMMON");
    WaitFor("Dream Depots/Building");
    Run(1.2);
    Stop("opening");
    Tap("Button Skip");
    WaitForText("YOUR TOWN GROWS");
    Run(2);
    Stop("results");
    // The levels have paid by now, and both sides must agree on it while the results are still
    // shown.
    ExpectSameBalances();
    Back();
    Tap("Depot List/Button Collect All");
    WaitFor("Dream Depots/Building");
    Run(2);
    Stop("growing");
    WaitForText("YOUR TOWN GROWS");
    Run(2);
    Stop("all results");
    Tap("Button Collect");
    ExpectSameBalances();

    Tap("Button Free Depot");
    WaitForText("crate x1");
    Stop("free depot");
    WaitUntilGone("Dream Free Depot");
    EXPECT_FALSE(CanTap("Button Free Depot"));
    Tap("Button Exhibition Hall");
    WaitForText("move into the exhibition hall");
    Back();
    Tap("Arrow Left");
    WaitForText("to take part");
    Stop("locked rivod");
    // The lounge shuts on the server while the client still shows the season, so the next request
    // is what finds it closed.
    Amend("vip_lounge", R"({"isOn": false})");
    Tap("Depot List/Button Collect All");
    WaitForText("Dream Building is closed now");
    Stop("closed");
    Tap("Button Yes");
    WaitUntilGone("Depot List");
}

TEST_F(DreamBuildingTour, TheScreenClosesWithItsSeason) {
    Visit();
    // One chest has to be there, or a tap on the chests would not open the window that the
    // season's end is to interrupt.
    Change([](Season& season) { season.dailyChestList.push_back({.buildingIndex = 1}); });
    Tap("Dorod Ovuzuz/Button Close");
    WaitUntilGone("Depot List");
    Tap("Dorod Ovuzuz Event Button");
    Tap("Dorod Ovuzuz/Chest");
    WaitForText("DAILY CHESTS");
    Skip(14 * Local::DAY);
    WaitForText("This season is over.");
    WaitForText("is in your inbox");
    Stop("over");
    Tap("Button Yes");
    WaitUntilGone("Depot List");
}

TEST_F(DreamBuildingTour, NoPuzzleIsSpentOnTheNextSeason) {
    Visit();
    // Ten pieces fill the puzzle, so it can be spent. The season then ends between the choice of a
    // building and the last button.
    Change([](Season& season) { season.wildPuzzleCount = 10; });
    BackOut();
    Tap("Dorod Ovuzuz Event Button");
    Tap("Wild Puzzle");
    Tap("Dream Puzzle/Button Collect");
    Tap("Card 3/Button Choose");
    Skip(14 * Local::DAY);
    Run(2);
    Tap("Dream Puzzle Choice/Button Collect");
    WaitForText("This season is over.");
    Stop("over");
    // Nothing is changed here: this looks at the server, where all ten pieces must still be.
    Change([](Season& season) { EXPECT_EQ(season.wildPuzzleCount, 10); });
}

TEST_F(DreamBuildingTour, ChestsAndThePuzzleFinishTheSeason) {
    Visit();
    // Building 3 stays at level 4 and the others get 5, so the puzzle spent on Card 3 is what
    // completes the season. Nine pieces are one short of a full puzzle, and the chests have to
    // bring the tenth. Each building has a chest, so one can be claimed alone and the rest
    // together.
    Change([](Season& season) {
        for (auto& building : season.buildingList) {
            building.level = building.buildingIndex == 3 ? 4 : 5;
            season.dailyChestList.push_back({.buildingIndex = building.buildingIndex});
        }
        season.buildingList[2].exp = 490;
        season.wildPuzzleCount = 9;
    });
    Tap("Dorod Ovuzuz/Button Close");
    WaitUntilGone("Depot List");
    Tap("Dorod Ovuzuz Event Button");
    WaitForText("Corner Café");
    Stop("finished building");
    Tap("Dorod Ovuzuz/Chest");
    WaitForText("DAILY CHESTS");
    Stop("chests");
    Tap("Card 1/Btn Claim");
    WaitForText("IN YOUR CHESTS");
    Stop("one chest");
    Tap("Button Collect");
    WaitUntilGone("Dream Chest Rewards");
    Tap("Dream Chests/Button Collect");
    WaitForText("IN YOUR CHESTS");
    Stop("all chests");
    ExpectSameBalances();
    Tap("Dream Chest Rewards/Button Collect");
    WaitUntilGone("Dream Chest Rewards");
    Back();

    Tap("Wild Puzzle");
    WaitForText("The full puzzle");
    Stop("puzzle");
    Tap("Dream Puzzle/Button Collect");
    WaitForText("CHOOSE A BUILDING");
    Tap("Card 3/Button Choose");
    Stop("choice");
    Tap("Dream Puzzle Choice/Button Collect");
    WaitForText("YOUR TOWN GROWS");
    Run(2);
    Stop("puzzle results");
    Tap("Dream Results/Button Collect");
    WaitForText("ALL COMPLETE");
    Run(1.6);
    Stop("final prize");
    ExpectSameBalances();
    Tap("Dream Final Prize/Button Collect");
    WaitForText("A NEW BUILDING");
    Stop("rivod");
    Tap("Dream Rivod/Button Collect");
    WaitFor("Rivod Ranking/Row 1");
    Stop("ranking");
    Tap("Rivod Ranking/Row 2");
    WaitFor("Profile");
    Stop("profile");
    Back();
    Tap("Rivod Ranking/Button Reward");
    WaitForText("You are number");
    Stop("ranking rewards");
    Back();
    // The depots from SetUp have not been opened in this test, and with the buildings complete
    // they go to the rivod.
    Tap("Button Collect All");
    WaitForText("YOUR TOWN GROWS");
    Run(2);
    Stop("rivod results");
    ExpectSameBalances();
}

TEST_F(DreamBuildingTour, APastSeasonStandsInTheExhibitionHall) {
    Prepare([](Local::Call& call) {
        // Asking for the info makes the server set up its season before a client has come. Its end
        // is then moved to now, so the client finds it over at its first start. Change needs that
        // season to exist.
        Local::Feature::Answer(*Local::Feature::Find("/v0/build_dream/info"), call, ClientModels::SimpleRequest());
        call.player.Number("dreamBuilding/end") = call.now;
    });
    Change([](Season& season) {
        season.buildDreamInfo->seasonId = 5;
        season.buildDreamInfo->seasonThemeId = 2;
        // The remainder gives levels from 0 to 5, so the hall shows buildings at different stages:
        // number 4 gets level 4, and a number 6 would get 0.
        for (auto& building : season.buildingList) building.level = building.buildingIndex % 6;
        season.rivodBuilding = ClientModels::RivodBuilding{.level = 12};
    });
    Start();
    WaitForText("is over");
    Stop("season end");
    ExpectSameBalances();
    Tap("Dream Season End/Button Collect");
    Tap("VIP Lounge Event Button");
    WaitForText("HOW IT WORKS");
    Back();
    Tap("Dream Building");
    WaitForText("HOW IT WORKS");
    Back();
    Tap("Button Exhibition Hall");
    WaitForText("EXHIBITION HALL");
    Run(1);
    Stop("exhibition");
    Tap("Right Arrow");
    Stop("next building");
    Back();
    BackOut();
    WaitFor("VIP Lounge/Benefits");
    Stop("lounge");
}

TEST_F(DreamBuildingTour, CanBeLeftWhereTheServerTellsOfNoBuildings) {
    Tolerate("");
    const Holes hole("buildDreamConstants");
    Start();
    Tap("Dorod Ovuzuz Event Button");
    WaitForText("HOW IT WORKS");
    Back();
    Tap("Arrow Right");
    BackOut();
    WaitUntilGone("Depot List");
    // Shows that the constants were really held back from the client. Without this the test could
    // pass on a whole answer.
    EXPECT_GT(hole.count, 0);
}

}
