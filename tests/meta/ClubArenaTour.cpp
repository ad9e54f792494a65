/*
 * Plays a club's competition on the client and checks it against what the local server holds. The
 * tests first make the player a member of a club, then start the client and enter the arena from
 * the lobby or from a machine. Wish fixes what the wheel will bring, while State and Energy read
 * the server's side and Get the client's copy. The two sides may differ while a wheel turns or
 * energy flies, so the tests wait for the end before they ask them to be equal.
 */
#include <gmock/gmock-matchers.h>

#include "club/ClubTour.h"
#include "local/features/Events.h"
#include "local/features/Levels.h"
#include "net/KorvaneClientAPI.h"
#include "state/rules/MetaFeedUtils.h"
#include "wire/enums/Event.h"
#include "wire/messages/Club.h"

namespace Korvane {

using ClientModels::EventInfoType;

class ClubArenaTour : public ClubTour {
protected:
    // One arena runs on a rota of 24 hours, so a skip of a day leads past its end. Tests that want
    // none at first, or another rota, set its events to null.
    void SetUp() override {
        Amend("club_arena",
              R"({"events": [{"hours": 24, "info": {"id": 303, "type": "CLUB_ARENA", "constraints": {}}}]})");
    }
    // Lists on the server what the next spins will bring, taken from the front. It has to come
    // before the spin that it is meant for.
    void Wish(std::string_view fields) {
        Prepare([&](Local::Call& call) { call.player.Document("club_arena/next") = Json::Parse(fields); });
    }
    auto State() {
        ClientModels::ClubArenaEnterResponse state;
        Prepare([&](Local::Call& call) {
            state = call.player.Kept<ClientModels::ClubArenaEnterResponse>("club_arena/state");
        });
        return state;
    }
    int64_t Energy() {
        int64_t energy = 0;
        Prepare([&](Local::Call& call) { energy = call.player.Number("club_arena/energy"); });
        return energy;
    }
    // Button Ad is there to tap once the energy is used up, so either button marks the end. By
    // then the client must have caught up with the energy and points that the server counted.
    void WaitForSpin() {
        WaitUntil("the end of the spin", [&] { return CanTap("Club Arena/Button Bet") || CanTap("Button Ad"); });
        EXPECT_EQ(Get("/metaGameEnterInfo/energy"), Energy());
        EXPECT_EQ(Get("/metaGameEnterInfo/myState/point"), State().myState->point);
    }
};

TEST_F(ClubArenaTour, SpinsTheWheelForTheClub) {
    BeMember();
    Start();
    WaitFor("Event Button/Lobby Button Scene");
    Stop("lobby");
    Tap("Event Button/Lobby Button Scene");
    Run(0.35);
    Stop("loading");
    WaitForText("Spins at the machines bring energy");
    Stop("explained");
    Tap("Popup Information/Button Close");
    WaitFor("Club Arena/Opponent Player Area");
    Run(1);
    Stop("arena");

    // This changes the server alone, and the client still has its old number. Leaving and entering
    // again fetches the 500.
    Prepare([](Local::Call& call) { call.player.Number("club_arena/energy") = 500; });
    Back();
    Tap("Button Yes");
    WaitUntilGone("Club Arena");
    Tap("Event Button/Lobby Button Scene");
    WaitFor("Club Arena/Opponent Player Area");
    Run(1);
    Tap("Club Arena/Button Bet");
    // Five spins take the first five numbers in turn: 3 brings points, 2 a shield, 7 an attack, 5
    // a steal, and 8 the cards after the loop.
    Wish("[3, 2, 7, 5, 8, 0]");
    for (const char* const name : {"points", "shield", "attack", "steal"}) {
        Tap("Club Arena/Button Spin");
        Run(4.5);
        Stop(name);
        WaitForSpin();
        if (std::string_view(name) != "steal") continue;
        WaitForText("You steal");
        Run(0.5);
        Stop("toast");
    }
    const int64_t coins = Me().credit;
    Tap("Club Arena/Button Spin");
    Tap("Popup Card Pick/Card 2");
    WaitFor("Popup Card Pick/Button Collect");
    Stop("card pick");
    // The server has paid before Collect is pressed. The client's own balance is compared later,
    // when the spin is over.
    EXPECT_EQ(Me().credit, coins + 40'000);
    Tap("Popup Card Pick/Button Collect");
    WaitForSpin();
    EXPECT_EQ(Get("/me/credit"), Me().credit);

    Tap("Button Ranking");
    WaitFor("Popup Club Ranking");
    Stop("prizes");
    Back();
    Tap("Button Leaders");
    WaitFor("Popup Leaders");
    Stop("leaders");
    Back();
}

TEST_F(ClubArenaTour, TellsWhatTheWheelBringsBesideAMachineToo) {
    BeMember();
    Prepare([](Local::Call& call) { call.player.Number("club_arena/energy") = 500; });
    Start();
    Enter("golden");
    Tap("Event Button In Game/In Game Button Scene");
    Tap("Popup Information/Button Close");
    WaitFor("Club Arena/Opponent Player Area");
    Run(1);
    Wish("[5]");
    Tap("Club Arena/Button Spin");
    WaitForText("You steal");
    Run(0.5);
    Stop("toast");
    WaitForSpin();
}

// The client has the outcome as soon as the server answers, before the reels or the wheel stop.
// Both halves of the test look at the screen in that gap.
TEST_F(ClubArenaTour, NothingTellsWhatATurnOrAWheelWillBring) {
    Amend("vip_lounge", R"({"isOn": true})");
    Amend("club_arena", R"({"oneIn": 1})");
    BeMember();
    Prepare([](Local::Call& call) {
        // Bets depend on the level, and the loop below needs a total of 2000 to be within reach.
        Local::SetLevel(call, 12);
        call.player.Number("club_arena/energy") = 500;
    });
    Start();
    Enter("golden");
    while (Get<int64_t>("./totalBetCredit") < 2000) Tap("Bet/Button Plus");
    const std::string icon = "Event Button In Game/In Game Button Scene/Anchor/Gauge";
    const std::string before = Text(icon);
    // The client's stored energy rises with the answer, while the text on the icon must wait for
    // the end of the turn. Waiting for the stored number first makes sure that the answer has come
    // when the texts are compared.
    const auto energy = Get("/metaGameEnterInfo/energy");
    Tap("In Game/Button Spin");
    WaitUntil("the answer", [&] { return Get("/metaGameEnterInfo/energy") > energy; });
    Run(0.3);
    EXPECT_EQ(Text(icon), before);
    FinishTurn();
    WaitUntil("the energy", [&] { return Text(icon) != before; });

    Tap("Event Button In Game/In Game Button Scene");
    Tap("Popup Information/Button Close");
    WaitFor("Club Arena/Opponent Player Area");
    Run(1);
    Wish("[0]");
    const int64_t points = State().myState->point;
    Tap("Club Arena/Button Spin");
    Run(0.5);
    // Tapped while the wheel turns, the button must not open its window yet, though the server has
    // counted the points already. The window comes by itself later, without a second tap.
    Tap("Button Leaders");
    Run(0.5);
    EXPECT_FALSE(Find("Popup Leaders")) << "it would tell of the points";
    EXPECT_GT(State().myState->point, points);
    WaitFor("Popup Leaders");
    Back();
    WaitForSpin();
}

TEST_F(ClubArenaTour, OneThatBeginsBesideAMachineAsksForNoBetThatThereIsNot) {
    Amend("club_arena", R"({"events": null})");
    Amend("tour", R"({"events": [{"info": {"id": 901, "type": "GEM_JACKPOT"}}]})");  // the group opens for two
    BeMember();
    Start();
    Enter("golden");
    Prepare([](Local::Call& call) {
        Local::StartEvent(call, {.type = EventInfoType::CLUB_ARENA, .endTimestamp = call.now + Local::HOUR});
    });
    Tap("Button Spin");  // its answer tells of it
    WaitFor("Event Button In Game/In Game Button Scene");
    for (int i = 0; i < 10; ++i) {
        EXPECT_EQ(Text().find("Raise your bet"), std::string::npos) << "his level has but one";
        Run(0.5);
    }
}

TEST_F(ClubArenaTour, FindsAnOpponentOverMidnight) {
    BeMember();
    Start();
    Tap("Event Button/Lobby Button Scene");
    Tap("Popup Information/Button Close");
    WaitFor("Club Arena/Matching");
    // The jump comes while the search still runs, so the opponent has to be found although the
    // arena has changed meanwhile.
    Skip(12 * Local::HOUR);
    KorvaneClientAPI::Ping({});  // its answer tells of the next arena
    WaitFor("Club Arena/Opponent Player Area");
    Stop("after midnight");
}

TEST_F(ClubArenaTour, TellsWhoHasRobbedThePlayerAndTakesRevenge) {
    BeMember();
    Start();
    Tap("Event Button/Lobby Button Scene");
    Tap("Popup Information/Button Close");
    WaitFor("Club Arena/Opponent Player Area");
    // Gives him points to lose. The server keeps them in two places, and both get 900 so that they
    // agree.
    Prepare([](Local::Call& call) {
        call.player.Number("club_arena/score") = 900;
        call.player.Kept<ClientModels::ClubArenaEnterResponse>("club_arena/state").myState->point = 900;
    });
    Back();
    Tap("Button Yes");
    // Time for others to rob him, but one hour less than the jump that leads over midnight in the
    // test before.
    Skip(11 * Local::HOUR);
    Tap("Event Button/Lobby Button Scene");
    WaitFor("Popup Club Arena Attacked");
    Stop("robbed");
    Tap("Popup Club Arena Attacked/Button Help");
    WaitForText("asks for help now");
    Tap("Popup Common Ok/Button Yes");
    Tap("Club Arena/Button Revenge");
    WaitFor("Revenge Row");
    Stop("revenges");
    const size_t revenges = State().revengeList.size();
    Tap("Revenge Row/Button Revenge");
    WaitFor("Opponent Player Area/Revenge");
    Stop("revenge");
    // Choosing an opponent uses up the entry at once, before a spin against him.
    EXPECT_EQ(State().revengeList.size(), revenges - 1);
    WaitForSpin();
    Tap("Club Arena/Button Spin");
    Run(0.3);
    Tap("Club Arena/Button Revenge");  // while the wheel turns
    WaitFor("Revenge Row");
    Back();
    Back();
    Tap("Button Yes");
    WaitUntilGone("Club Arena");
    MetaFeedUtils::SendClubArenaRevenge("Get them back!");
    Tap("Kudo Area/Button Accept");
    WaitFor("Revenge Row");
    Back();

    // A kill between a spin and its attack.
    Wish("[1]");
    const int64_t energy = Energy();
    Tap("Club Arena/Button Spin");
    // One second is too short for the wheel to stop, so the client starts anew with the attack
    // still to come.
    Run(1);
    EXPECT_EQ(Energy(), energy - 10);
    const int64_t points = State().myState->point;
    Start();
    Tap("Event Button/Lobby Button Scene");
    WaitFor("Club Arena/Opponent Player Area");
    EXPECT_EQ(Energy(), energy - 10);
    // The attack was settled without him: the points have risen since the kill, and the energy
    // above was not taken twice.
    EXPECT_GT(State().myState->point, points);
    EXPECT_EQ(Get("/metaGameEnterInfo/myState/point"), State().myState->point);

    // A second tap ends the turn of the wheel, and begins none.
    Run(1.5);
    Wish("[0]");
    Tap("Club Arena/Button Spin");
    Run(0.5);
    TryTap("Club Arena/Button Spin");
    Run(5);
    // One spin before the kill and one here cost 10 each, which makes 20. Had the second tap begun
    // another, it would be 30.
    EXPECT_EQ(Energy(), energy - 20);
}

TEST_F(ClubArenaTour, ItsEndIsToldOnceTheWheelHasStopped) {
    Amend("club_arena", R"({"events": null})");
    Amend("promotions", R"({"rotas": null})");
    // Two events take turns of 24 hours. The arena has its turn when the test begins, and after a
    // skip of a day BOSS_RAIDERS follows.
    Amend("promotions", R"({"isOn": true, "rotas": [{"hours": 24, "turns": [
        {"id": 324, "type": "BOSS_RAIDERS", "constraints": {"themeId": 1}}, {"id": 323, "type": "CLUB_ARENA", "constraints": {}}]}]})");
    BeMember();
    Start();
    Tap("Event Button/Lobby Button Scene");
    Tap("Popup Information/Button Close");
    WaitFor("Club Arena/Opponent Player Area");
    Run(1);
    Wish("[3]");
    Tap("Club Arena/Button Spin");
    Run(0.5);
    Skip(Local::DAY);
    Run(0.5);
    EXPECT_FALSE(Find("Popup Common Ok"));
    WaitForText("This competition is over");
    Stop("over");
    // The next event replaces the arena's data while the message stands, and Button Yes must still
    // lead out.
    WaitUntil(
        "the next one below it",
        [this] { return Get<EventInfoType>("/metaGameEnterInfo/type") != EventInfoType::CLUB_ARENA; }, 90);
    Tap("Popup Common Ok/Button Yes");
    WaitUntilGone("Club Arena");
}

TEST_F(ClubArenaTour, WhoSpinsAsItEndsIsToldOnce) {
    BeMember();
    Prepare([](Local::Call& call) { call.player.Number("club_arena/energy") = 500; });
    Start();
    Tap("Event Button/Lobby Button Scene");
    Tap("Popup Information/Button Close");
    WaitFor("Club Arena/Opponent Player Area");
    Run(1);
    Amend("club_arena", R"({"events": null})");  // for the server, a moment before
    Tap("Club Arena/Button Spin");
    WaitForText("This competition is over");
    // The spin has already told him of the end. Now the clock passes it on the client too, which
    // must not bring the message again.
    Skip(Local::DAY);
    Run(2);
    Tap("Popup Common Ok/Button Yes");
    WaitUntilGone("Club Arena");
    Run(2);
    EXPECT_EQ(Text().find("This competition is over"), std::string::npos);
}

TEST_F(ClubArenaTour, OffersEnergyAndEndsWithTheClub) {
    BeMember();
    Amend("club_arena", R"({"oneIn": 1, "bundles": [[0, 1, 0], [400, 5, 25]]})");
    Start();
    Enter("golden");
    WaitFor("Meta Icon Group/In Game Button Scene");
    Tap("Button Plus");
    WaitForText("This bet brings energy");
    Run(0.3);
    Stop("bet");
    Spin();
    EXPECT_GT(Energy(), 50);
    EXPECT_THAT(Text("Meta Icon Group/In Game Button Scene"), testing::HasSubstr("50")) << "it is still on its way";
    Run(0.4);
    Stop("energy flies");
    WaitFor("In Game Button Scene/Full");
    Run(0.2);
    Stop("a spin is ready");
    WaitUntilGone("In Game Button Scene/Full");
    EXPECT_THAT(Text("Meta Icon Group/In Game Button Scene"), testing::HasSubstr(std::to_string(Energy())));
    EXPECT_EQ(Get("/metaGameEnterInfo/energy"), Energy());
    Tap("Meta Icon Group/In Game Button Scene");
    Tap("Popup Information/Button Close");
    WaitFor("Club Arena/Opponent Player Area");
    Run(1);
    // Enough for one spin at 10. The next tap finds nothing left and opens the offer, whose
    // advertisement brings 10 again, for one spin more.
    Prepare([](Local::Call& call) { call.player.Number("club_arena/energy") = 10; });
    Wish("[0]");
    Tap("Club Arena/Button Spin");
    WaitUntil("the end of the spin", [&] { return CanTap("Button Ad"); });
    Tap("Club Arena/Button Spin");
    WaitFor("Popup Out Of Energy");
    Stop("no energy");
    Tap("Popup Out Of Energy/Button Ad");
    WaitUntil("the energy", [&] { return Energy() == 10; });
    Wish("[0]");
    Tap("Club Arena/Button Spin");
    WaitUntil("the end of the spin", [&] { return Find("Button Ad/Remaining Timer") != nullptr; });
    Stop("energy later");

    // Puts him out of his club behind the client's back. The list of members, the club's info and
    // his own clubId change together, so that they agree.
    Prepare([](Local::Call& call) {
        call.player.Number("club_arena/energy") = 100;
        Local::ClubRecord& club = *Local::FindMyClub(call);
        Local::RemoveMember(club, call.player.me.userId);
        club.myClubInfo = {};
        call.player.me.clubId = 0;
    });
    Back();
    Tap("Button Yes");
    WaitUntilGone("Club Arena");
    Tap("Meta Icon Group/In Game Button Scene");
    WaitForText("no longer a member");
    Stop("put out");
    Tap("Button Yes");
    Run(1);
    Tap("Meta Icon Group/In Game Button Scene");
    WaitFor("Popup Competition Invitation");
    Stop("invited");
    Tap("Button Find");
    WaitForText("Lucky Stars");
    Stop("clubs");
    TapInRow("Club List Cell", "Lucky Stars", "Button View");
    Tap("Button Join");
    // Joining may bring some rewards first, so the loop closes what comes until the club's own
    // screen stands.
    for (; !Find("Club/Bottom Tab"); Run(0.5)) TryTap("Popup Common Reward/Button Collect");
    Back();
    WaitUntilGone("Club/Bottom Tab");
    Tap("Meta Icon Group/In Game Button Scene");
    WaitFor("Club Arena");
}

}
