/*
 * Puts the "prairie" machine through rounds whose outcome a JSON wish decides. Most tests sit
 * down, begin a round, wait for a scene object or a text to turn up, check it and then finish the
 * round, so the waits set the order of things. The test of locked jackpots does without the scene:
 * it takes the machine's rules from the catalogue and spins the local rounds with a seeded
 * generator.
 */
#include "local/rounds/Rounds.h"
#include "machines/MachineTour.h"
#include "slot/engine/sound/GSManager.h"
#include "slot/machine/show/Meter.h"
#include "ui/wheels/PBBigWheel.h"
#include "views/effects/ScreenMusic.h"

namespace ZaruDovido::Slot {

namespace {

struct PrairieTour : MachineTour {
    PrairieTour() : MachineTour("prairie") {}
};

TEST_F(PrairieTour, PlaysTheBaseGame) { TourBaseGame(); }
TEST_F(PrairieTour, HasFairRounds) { ExpectFairRounds(); }
TEST_F(PrairieTour, SpinsTheWheelForFreeGames) { TourFeature(R"({"feature": 0, "round": 1})"); }

TEST_F(PrairieTour, SellsFreeGames) {
    Sit();
    EXPECT_GT(PlayBoughtBonus(), 0);
}

TEST_F(PrairieTour, TheWheelRestsOnWhatEachRoundPays) {
    Sit();
    // The next test holds that a locked jackpot is not landed on, so the bet has to be high enough
    // for GRAND to be open.
    SetBet(4000);
    int round = 0;
    // The order counts: the first face belongs to wish "round": 0, the last to 8.
    for (const char* const face :
         {"10 FREE ×2", "5 FREE ×3", "8 FREE ×3", "12 FREE ×3", "6 FREE ×5", "MINI", "MINOR", "MEGA", "GRAND"}) {
        Begin(fmt::format(R"({{"feature": 0, "round": {}}})", round++));
        const Ref<PBBigWheel> wheel = WaitFor("Wheel Stage/Disc").Get<PBBigWheel>();
        // A wheel that hasn't started yet may be asleep too. Without waiting for it to wake, the
        // next wait could end at once and the face would be read before the spin.
        WaitUntil("its start", [&] { return !wheel->IsAsleep(); });
        WaitUntil("its rest", [&] { return wheel->IsAsleep(); });
        EXPECT_EQ(TextUnderPointer("Wheel Stage/Wheel"), face);
        // Begin has already raised the counter, so 9 stands for the round wished as 8, which is
        // GRAND.
        if (round == 9) Stop("grand"), Run(5), Stop("jackpot");
        Finish([&] { Hurry(); });
    }
}

TEST_F(PrairieTour, TheWheelNeverStopsOnALockedJackpot) {
    Json machine, kept;
    Prepare([&](Korvane::Local::Call& call) { machine = call.catalogue["machines/prairie"]; });
    std::mt19937_64 chance(1);
    const Json wish = Json::Parse(R"({"feature": 0})");
    // The greatest index out of 1000 spins has to equal the expected one. That fails when a locked
    // jackpot comes up, and also when the highest open one doesn't: at bet 400, both 2 and a mere
    // 0 are wrong.
    for (const auto& [bet, highestOpen] : {std::pair{200, 0}, {400, 1}, {1000, 2}}) {
        double highest = -1;
        for (int i = 0; i < 1000; ++i) {
            const auto spin = Korvane::Local::Rounds::Spin({machine, kept, chance}, Json::Object{{"bet", bet}}, wish);
            highest =
                std::max(highest, spin.contents["bonus_result"].Items().at(1)["result"]["jackpot_index"].Number());
        }
        EXPECT_EQ(highest, highestOpen) << bet;
    }
}

TEST_F(PrairieTour, ShowsTheMultiplierOfFreeGamesAndHasTheNextTrackAfterThem) {
    Sit();
    EXPECT_EQ(flow().music, "Music");
    // Round 4 is "6 FREE ×5" in the list of faces above, hence the "×5" on the meter.
    Begin(R"({"feature": 0, "round": 4})");
    WaitFor("Wheel Stage/Disc");
    EXPECT_NE(Text("Wheel Stage").find("GRAND\n🔒"), std::string::npos);
    WaitForText("FREE SPINS: 4");
    EXPECT_EQ(Find("Stage/Meter")->Get<Meter>()->text->GetText(), "×5");
    EXPECT_EQ(flow().music, "Bonus_Music");
    Finish([&] { Hurry(); });
    EXPECT_EQ(flow().music, "Slow Music");

    // A track that is held keeps its beat, so comparing the beat before and after a run tells
    // whether it plays.
    const auto goesOn = [&] {
        const float beat = GSManager::Find("Slow Music").GetBeat();
        Run(1);
        return GSManager::Find("Slow Music").GetBeat() > beat;
    };
    EXPECT_TRUE(goesOn());
    SceneObject& screen = SceneObject::Create("Screen");
    screen.Add<Korvane::ScreenMusic>([](auto& music) { music.bgmName = "Bonus_Music"; });
    Run(0.1);
    EXPECT_FALSE(goesOn()) << "the screen has music of its own";
    Destroy(screen);
    Run(0.1);
    EXPECT_TRUE(goesOn());
}

TEST_F(PrairieTour, AWildDoublesItsLineOnceAndTheFirstSymbolTellsThePay) {
    // The middle characters read 0, 0, 3, 3, a: two wilds and two of symbol 3 make four of a kind,
    // which is entry 3 of that symbol's pays. Two wilds still give 2 × pay, not 4 ×.
    Rewrite(R"({"lines": 1, "strips": [["607", "809", "a3b", "637", "8a9"]]})");
    Sit();
    // Multiplying before dividing by 20 keeps the whole-number division from cutting off more than
    // the final remainder.
    const int64_t pay = Get<List<int64_t>>("./game/paytables/0/value/3/value").at(3) * BET / 20;
    EXPECT_EQ(Play(R"({"stops": [0, 0, 0, 0, 0]})"), 2 * pay);
    WaitUntil("the borders", [&] { return FindAll("Reels/Anchor/Border").size() == 4; });
    Stop("line");
}

TEST_F(PrairieTour, TellsWhichBetOpensTheNextJackpotAndSurvivesBadAnswers) {
    Sit();
    SetBet(400);
    // At 400 the jackpot with index 1 is the highest open one, and 1,000 opens index 2, as in the
    // test of locked jackpots.
    EXPECT_NE(Text("Front/Jackpot Panel").find("1,000 TO UNLOCK MEGA"), std::string::npos);
    Stop("tip");
    SetBet(BET);
    ExpectToSurvive(R"({"damage": {"bonus_result": [{"bonus_id": 25201}]}})");
    ExpectToSurvive(
        R"({"damage": {"bonus_result": [{"bonus_id": 25201}, {"bonus_id": 25200, "result": {"combination_index": 9}}]}})");
    ExpectToSurvive(R"({"damage": {"bonus_result": [{"bonus_id": 25202, "result": {"jackpot_index": 7}}]}})");
    EXPECT_FALSE(Find("Wheel Stage"));
}

}

}
