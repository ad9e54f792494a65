/*
 * Plays the gala machine and compares what its stage shows with the wins announced by OnWinEvent.
 * The longer tests sit down, begin a round from a JSON wish and watch it while Finish runs it out.
 */
#include "engine/draw/text/SceneText.h"
#include "machines/MachineTour.h"
#include "slot/machine/Awaiting.h"

namespace ZaruDovido::Slot {

namespace {

struct GalaTour : MachineTour {
    GalaTour() : MachineTour("gala") {}
};

TEST_F(GalaTour, PlaysTheBaseGame) { TourBaseGame(); }
TEST_F(GalaTour, HasFairRounds) { ExpectFairRounds(); }
TEST_F(GalaTour, CollectsDiamondsInFreeSpins) { TourFeature(R"({"feature": 0})", 4); }
TEST_F(GalaTour, ClimbsTheJackpotsOnTheWheel) { TourFeature(R"({"feature": 1, "round": 5})", 4); }

TEST_F(GalaTour, DiamondsOpenTheSlotsWhoseMultiplierTheWildsGet) {
    Rewrite(R"({"strips": [["923", "945", "967", "823", "845"], ["121", "405", "123", "678", "678"]]})");
    Sit();
    const int64_t pay = Get<List<int64_t>>("./game/paytables/0/value/2/value").at(2) * BET / 20;
    Json wish = Json::Parse(R"({"stops": [0, 0, 0, 0, 0]})");
    // The ten spins are copies made before the list is attached, so none of them carries spins of
    // its own.
    wish.Set("spins", Json::List(10, wish));
    Begin(wish.Write());
    // Each spin brings three: how many are missing after it, and the multiplier.
    for (const auto& [missing, multiplier] : {std::pair{4, 2}, {1, 2}, {4, 3}, {1, 3}, {0, 5}}) {
        // A new watch for each spin keeps an earlier win from ending the wait. The first goal is
        // seven: 3 diamonds leave 4 missing, 6 leave 1, and the third spin passes it, so its own
        // wins already get 3 instead of 2.
        EventWatch won("OnWinEvent", "TotalWin");
        WaitUntil("the wins", [&] { return won.heard.has_value(); });
        EXPECT_EQ(Find("Stage/Slots")->Find("Diamond")->GetBelow<Label>(true)->GetText(), std::to_string(missing));
        const auto wins = won.heard->value.To<List<SymbolWin>>();
        EXPECT_EQ(std::ranges::find(wins, 2, &SymbolWin::symbolIndex)->earnCredit, pay * multiplier);
        EXPECT_EQ(flow().reels().SymbolAt({1, 1}).sceneObject->GetBelow<SceneText>()->GetText(),
                  fmt::format("×{}", multiplier));
    }
    Stop("all slots");
    Finish([&] { Hurry(); });
}

TEST_F(GalaTour, TheWheelRestsOnWhatItPaysAndAddsThreeSpinsAtMost) {
    Sit();
    Begin(R"({"feature": 1, "round": 7})");
    EventWatch pay("OnWinEvent", "WheelPay");
    std::string spins;
    EXPECT_GT(Finish([&] {
                  // Read only while the stage exists, so the last text outlives the wheel and can
                  // be checked after the round.
                  if (Find("Wheel Stage")) spins = Text("Wheel Stage/Meter");
                  if (!pay.heard) return;
                  // Taking the value out of the watch checks each announced pay once. Only its
                  // first digit is compared: a pay of 5000 looks for a large 5 under the pointer.
                  const char leading = std::to_string(std::exchange(pay.heard, {})->value.To<int64_t>())[0];
                  EXPECT_NE(TextUnderPointer("Wheel Stage/Wheel").find(fmt::format("<size=30>{}<", leading)),
                            std::string::npos);
              }),
              500 * BET);
    EXPECT_NE(spins.find("7 / 7"), std::string::npos);
    PlayEachRound(1);
}

TEST_F(GalaTour, SurvivesBadAnswers) {
    Sit();
    for (const char* const spins : {R"([{"stop_index": 18, "amount": 1}])", "[{}, {}, {}, {}, {}]"})
        ExpectToSurvive(fmt::format(
            R"({{"damage": {{"bonus_result": [{{"bonus_id": 2, "result": {{"spin_list": {}}}}}]}}}})", spins));
    EXPECT_FALSE(Find("Wheel Stage"));
}

}

}
