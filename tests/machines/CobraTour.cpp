/*
 * Covers the cobra machine's free spins wheel, its frames and the cobras that collect them, its
 * jackpots and the music in between. Tests about frames call ShortenReels before Sit, so that
 * fixed stops bring eggs or cobras at will. Eggs leave frames on the overlay, and a later cobra
 * collects them. The rest checks that frames stay with their bet, run out after three spins and
 * cope with damaged positions.
 */
#include "engine/app/App.h"
#include "machines/MachineTour.h"
#include "slot/engine/reels/machine/BaseSlotMachineOverlay.h"
#include "slot/engine/sound/GSManager.h"
#include "slot/machine/Awaiting.h"
#include "slot/machine/MachineEvents.h"

namespace ZaruDovido::Slot {

namespace {

struct CobraTour : MachineTour {
    CobraTour() : MachineTour("cobra") {}

    // Stop 0 shows nothing special, 4 an egg and 8 a cobra in the middle row.
    void ShortenReels() {
        // A stop is the index of the top row, so stop 4 on the first strip shows 3, a, 1 and stop
        // 8 shows 3, d, 2.
        Rewrite(
            R"({"strips": [["12123a123d21", "45456a456d54", "78789a789d87", "12123a123d21", "45456a456d54"], ["123", "123", "123", "123", "123"]]})");
    }
    // Reads the base reels' overlay, not that of whichever reels are in play.
    int CountFrames() const { return flow().baseReels->machine().overlay->symbolCount(); }
};

TEST_F(CobraTour, PlaysTheBaseGame) { TourBaseGame(); }
TEST_F(CobraTour, HasFairRounds) { ExpectFairRounds(); }
TEST_F(CobraTour, SpinsTheWheelForFreeSpins) { TourFeature(R"({"feature": 0, "round": 2})", 4); }

TEST_F(CobraTour, CollectingMutesTheMusicOfFreeSpinsToo) {
    Sit();
    Begin(R"({"feature": 0, "round": 2})");
    WaitUntil("free spins", [&] { return Get<bool>("./customData/isFreeSpin"); });
    Run(1);
    const IGSHandler& music = GSManager::Find("Free_Spins_Music");
    // The event is sent by hand, so the muting is tested without having to wait for a cobra to
    // collect.
    MachineEvents::SendContentEvent("OnBGMSoundMute");
    EXPECT_TRUE(music.IsMuted());
    Finish([&] { Hurry(); });
    EXPECT_FALSE(music.IsMuted());
}

TEST_F(CobraTour, CollectsFramesAndAJackpot) {
    ShortenReels();
    TourFeature(R"({"stops": [0, 8, 0, 0, 0], "twists": {"draws": [4]}})", 2, R"({"stops": [4, 4, 4, 0, 0]})");
}

TEST_F(CobraTour, TheWheelSettlesOnTheGrandJackpot) {
    Sit();
    Begin(R"({"feature": 0, "round": 9})");
    // The watch has to exist before the frames run, or the stop could pass unheard.
    EventWatch stop("OnContentUIEvent", "StopWheel");
    // In frames too slow for the disc to keep up.
    WaitUntil("its rest", [&] { return app->Frame(0.1), stop.heard.has_value(); });
    EXPECT_EQ(TextUnderPointer("Wheel Stage/Wheel"), "GRAND");
    EXPECT_GE(Finish(), 500 * BET);
}

TEST_F(CobraTour, KeepsFramesForEachBetAndForThreeSpins) {
    ShortenReels();
    Sit();
    Play(R"({"stops": [4, 0, 4, 0, 0]})");
    EXPECT_EQ(CountFrames(), 2);
    // The two frames belong to the first bet, so the other bet must show none.
    SetBet(2 * BET);
    EXPECT_EQ(CountFrames(), 0);
    Leave();
    Return();
    // No bet is set after the return, so the machine must come back on the bet that owns the
    // frames and restore both.
    EXPECT_EQ(CountFrames(), 2);
    Stop("frames");
    // Three empty spins use the frames up. The cobra after them finds nothing to collect, so it
    // must pay 0 and the meter must lose its LEFT text.
    for (const int left : {2, 1, 0}) {
        Play(R"({"stops": [0, 0, 0, 0, 0]})");
        EXPECT_NE(Text("Stage/Meter").find(fmt::format("{} LEFT", left)), std::string::npos);
    }
    EXPECT_EQ(Play(R"({"stops": [8, 0, 0, 0, 0]})"), 0);
    EXPECT_EQ(CountFrames(), 0);
    EXPECT_EQ(Text("Stage/Meter").find("LEFT"), std::string::npos);
}

TEST_F(CobraTour, ACobraCollectsTheFramesAndTheSymbolsAboveItDrop) {
    ShortenReels();
    Sit();
    Play(R"({"stops": [4, 4, 4, 0, 0]})");
    Begin(R"({"stops": [0, 8, 0, 0, 0], "twists": {"draws": [3], "tails": [50]}})");
    WaitFor("Heads/Flight");
    Stop("collect");
    EXPECT_EQ(Finish(), (10 + 2 + 2) * BET);
    // Stop 8 shows 6, d, 5 on the second reel. Once the cobra in the middle is gone, the 6 drops
    // to its place, the 5 below stays, and the strip's preceding 5 enters on top: 5, 6, 5.
    for (int row = 0; const int symbol : {5, 6, 5}) {
        EXPECT_EQ(flow().reels().SymbolAt({1, row}).symbolIndex(), symbol);
        // The deck must agree with the symbols on screen. The row is advanced here, after both
        // checks have used it.
        EXPECT_EQ(flow().reels().data().deck->GetSymbol(1, row++)->symbol, symbol);
    }
    Stop("dropped");

    Play(R"({"stops": [0, 4, 0, 0, 0]})");
    Begin(R"({"stops": [0, 8, 0, 0, 0], "twists": {"draws": [5]}})");
    WaitForText("MINOR JACKPOT");
    Stop("jackpot");
    EXPECT_GE(Finish(), 25 * BET);
}

TEST_F(CobraTour, SellsFreeSpinsThatBeginWithFrames) {
    Sit();
    Begin(R"({"feature": 1, "wins": false})");
    WaitForText("FREE SPINS: 5");
    // Counted on the reels in play when the banner appears, before any free spin could add frames.
    EXPECT_GE(flow().reels().machine().overlay->symbolCount(), 5);
    Stop("bought frames");
    Finish([this] { Hurry(); });
    EXPECT_GT(PlayBoughtBonus(), 0);
}

TEST_F(CobraTour, SurvivesBadAnswers) {
    Sit();
    for (
        const char* const result :
        {R"(25301, "result": {"sector": 10})", R"(25304, "result": {"collect_symbol_info_list": [{"position": [1]}]})",
         R"(25304, "result": {"collect_symbol_info_list": [{"position": [1, 9]}]})",
         R"(25304, "result": {"collect_symbol_info_list": [{"position": [1, 1]}], "new_final_output_list": [[1, 1, 1, 1, 1, 1]]})"})
        ExpectToSurvive(fmt::format(R"({{"damage": {{"bonus_result": [{{"bonus_id": {}}}]}}}})", result));
    ExpectToSurvive(
        R"({"damage": {"bet_states": {"1000": {"custom": {"frames": {"position_list": [[7, 0]], "spin_count_for_end": 2}}}}}})");
    EXPECT_FALSE(Find("Wheel Stage"));
}

TEST_F(CobraTour, ABetWithBadFramesCanBeChosen) {
    Sit();
    Tolerate("has no cell");
    Play(
        R"({"wins": false, "damage": {"bet_states": {"1000": {"custom": {"frames": {"position_list": [[7, 0]], "spin_count_for_end": 2}}}}}})");
    // Going to the other bet and back makes the machine take up the stored frames, whose column 7
    // lies beyond the five reels.
    SetBet(2 * BET);
    SetBet(BET);
}

}

}
