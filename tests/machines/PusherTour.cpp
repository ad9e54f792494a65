/*
 * Plays the "pusher" machine on the screen and also talks to the local rounds directly. There a
 * spin offers prizes under a uid, a claim names the tokens that were caught, and Settle pays what
 * is still open. The two overrides stand in for a player: PlayAlong taps coins onto the table, and
 * Collect claims a random part of the prizes. Other tests damage the answers or start anew in the
 * middle of a game.
 */
#include "engine/ui/canvas/Canvas.h"
#include "local/Messages.h"
#include "local/rounds/Rounds.h"
#include "machines/MachineTour.h"

namespace ZaruDovido::Slot {

namespace {

namespace Local = Korvane::Local;

struct PusherTour : MachineTour {
    PusherTour() : MachineTour("pusher") {}

    // Drops a coin here and there. Under auto spin the machine does it.
    void PlayAlong() override {
        // The count goes up first, so frames in which nothing is tapped count too.
        if (++frames % 8 != 0 || Get<bool>("./autoSpin") || !Find("Stage/Prizes")) return;
        // Spreads the taps from -200 to 199 without a random generator: frame 8 gives 296 - 200 =
        // 96, frame 16 gives 192 - 200 = -8, frame 24 gives 88 - 200 = -112.
        TapAt(Canvas::LocalToScreen(*Find("Pusher/Window/View"), {static_cast<float>(frames * 37 % 400 - 200), 0}));
    }

    // Catches as many of the prizes as players usually do.
    int64_t Collect(const Local::Rounds::Table& table, const Json::List& bonuses) override {
        int64_t paid = 0;
        const Json& rules = table.machine["features"].Items().at(0)["twists"]["pusher_prizes"];
        for (const Json& bonus : bonuses) {
            Json::List caught;
            // Each prize is drawn for by itself. If the usual share were 75, draws of 0 to 74
            // would catch it and 75 to 99 would lose it.
            for (const Json& prize : bonus["result"]["added_item_list"].Items())
                if (table.chance() % 100 < static_cast<uint64_t>(Local::Whole(rules["usual"])))
                    caught.push_back(prize["token_id"]);
            caught.emplace_back(0);  // coins that are left
            const Json claim = Json::Object{{"uid", bonus["uid"]}, {"decision_info", std::move(caught)}};
            paid += Local::Rounds::Claim(table, claim).win;
        }
        // Comes after the claims, so that it adds just what they have left open; a claimed bonus
        // isn't paid twice.
        return paid + Local::Rounds::Settle(table);
    }

    int frames = 0;
};

TEST_F(PusherTour, PlaysTheBaseGame) { TourBaseGame(); }
TEST_F(PusherTour, HasFairRounds) { ExpectFairRounds(); }
TEST_F(PusherTour, PushesPrizesOverTheEdge) { TourFeature(R"({"feature": 0})", 4); }

// What the reels have dropped at this bet is on the plate.
TEST_F(PusherTour, KeepsCoinsForTheBonus) {
    Rewrite(R"({"strips": [["712", "134", "256"]], "coins": [{"symbol": 7, "kinds": [[2, 0, 1]]}]})");
    Sit();
    // The wish caps the coins at 5, and two plays are enough to reach that, hence "5 MAX".
    for (int i = 0; i < 2; ++i) Play(R"({"stops": [0, 0, 0], "twists": {"most": 5}})");
    Run(2);
    Stop("full");
    EXPECT_NE(Text("Stage/Coins").find("5 MAX"), std::string::npos);
    // Coins belong to the bet they fell at, so another bet has to show a 0, a digit that "5 MAX"
    // doesn't contain.
    SetBet(2 * BET);
    EXPECT_NE(Text("Stage/Coins").find('0'), std::string::npos);
}

// Unknown prizes don't count, nor does any twice.
TEST_F(PusherTour, PaysOnlyForPrizesThatWereOffered) {
    Local::Rounds::Json machine, kept;
    Prepare([&](Local::Call& call) { machine = call.catalogue["machines/pusher"]; });
    std::mt19937_64 chance(1);
    // The same table serves the calls below, since a claim gives no more than a uid and relies on
    // what the spin has left behind.
    const Local::Rounds::Table table{machine, kept, chance};
    const auto claim = [&](const Json& bonus, std::string_view said) {
        const Json request = Json::Object{{"uid", bonus["uid"]}, {"decision_info", Json::Parse(said)}};
        return Local::Rounds::Claim(table, request).contents;
    };
    const Json won = Local::Rounds::Spin(table, Json::Object{{"bet", BET}}, Json::Object{{"feature", 0}})
                         .contents["bonus_result"]
                         .Items()
                         .at(0);
    const Json& first = won["result"]["added_item_list"].Items().at(0);
    const int64_t worth = Local::Whole(first["event_data"]["bet_multiplier"]) * BET;
    EXPECT_GT(worth, 0);
    // The whole list must come to the worth of the first prize, once, although token 1 is named
    // twice and 99 is made up.
    const Json paid = claim(won, "[1, 1, 99, 2]")["bonus_result"].Items().at(0);
    EXPECT_EQ(Local::Whole(paid["earn_credit"]), worth);
    // The bonus has been claimed by now, so a second claim with its uid must throw.
    EXPECT_THROW(claim(won, "[1, 0]"), std::invalid_argument);
    // The first claim answers with a bonus that has a uid of its own. Collecting that one brings
    // the same credit, and after it nothing is left to settle.
    EXPECT_EQ(Local::Whole(claim(paid, R"({"selected_index": 0})")["earn_credit"]), worth);
    EXPECT_EQ(Local::Rounds::Settle(table), 0);

    // Who is cut off in the middle.
    const Json spin = Local::Rounds::Spin(table, Json::Object{{"bet", BET}}, Json::Object{{"feature", 0}}).contents;
    int64_t bets = 0;
    for (const Json& prize : spin["bonus_result"].Items().at(0)["result"]["added_item_list"].Items())
        bets += Local::Whole(prize["event_data"]["bet_multiplier"]);
    // Without a claim nobody knows what was caught, so Settle pays for the full offer.
    EXPECT_EQ(Local::Rounds::Settle(table), bets * BET);
}

TEST_F(PusherTour, WhoIsCutOffKeepsWhatTheAwningHasShown) {
    Sit();
    Begin(R"({"feature": 0})");
    int64_t shown = 0;
    WaitUntil("some prizes", [&] {
        // Called from within the condition, so coins go on falling for as long as the wait lasts.
        PlayAlong();
        std::string credit = Find("Prizes/Credit") ? Text("Prizes/Credit/Text") : "0";
        // The figure is written with commas, and atoll stops at the first one: "3,000" would be
        // read as 3.
        std::erase(credit, ',');
        return (shown = std::atoll(credit.c_str())) >= 3 * BET;
    });
    const int64_t before = Me().credit;
    // Starts anew with the round unfinished, which is what cuts the player off.
    Start();
    WaitForText("cut off has brought you");
    Stop("told");
    // At least what was shown: settling pays for the whole offer, including prizes that hadn't
    // fallen yet.
    EXPECT_GE(Me().credit, before + shown);
}

TEST_F(PusherTour, WishesBetterLuckToWhoHasCaughtNothing) {
    Sit();
    Begin(R"({"wins": false, "damage": {"bonus_result": [{"bonus_id": 23903}]}})");
    WaitForText("BETTER LUCK");
    Stop("popup");
    EXPECT_EQ(Finish(), 0);
}

// What any game brings comes with the next spin.
TEST_F(PusherTour, AClaimThatIsRefusedEndsTheTurn) {
    Sit();
    Tolerate("CommonError");
    // The bonus needs a claim, but its uid is one the rounds haven't given out, so the claim is
    // refused.
    ExpectToSurvive(
        R"({"feature": 0, "damage": {"bonus_result": [{"bonus_id": 23902, "uid": "unknown", "needs_claim": true,
        "result": {"initial_coin_count": 3, "random_item_index": 0, "added_item_list": [{"token_id": 1, "item_id": 0, "event_data": {
            "bet_multiplier": 1, "charge_coin_count": 0, "trigger_shake": false, "big_coin_spawn": false}}]}}]}})");
}

TEST_F(PusherTour, SurvivesBadAnswers) {
    Sit();
    // In turn: no list of prizes, a prize with empty event data, and a prize without any.
    for (const char* const result :
         {R"({"initial_coin_count": 5})",
          R"({"initial_coin_count": 5, "added_item_list": [{"token_id": 1, "item_id": 3, "event_data": {}}]})",
          R"({"initial_coin_count": 5, "added_item_list": [{"token_id": 1, "item_id": 0}]})"})
        ExpectToSurvive(fmt::format(
            R"({{"wins": false, "damage": {{"bonus_result": [{{"bonus_id": 23902, "result": {}}}]}}}})", result));
}

}

}
