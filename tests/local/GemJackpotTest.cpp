/*
 * Runs the gem jackpot event straight against the server: a long simulation measures how many
 * coins come back for the gems spent, and a short scripted game checks the rules of entering,
 * spinning and collecting. A player has to enter before he spins and has to have won something
 * before he collects; winnings he leaves behind go to his inbox at the next entry.
 */
#include <gtest/gtest.h>

#include "local/PlayerFixture.h"
#include "local/features/Events.h"
#include "local/features/Inbox.h"
#include "wire/messages/Game.h"
#include "wire/messages/Session.h"

namespace Korvane::Local {

namespace {

// The gold tower as the server serves it, without a client.
struct GemJackpotTest : PlayerFixture {
    GemJackpotTest() {
        server.Amend("promotions", Json::Parse(R"({"isOn": false})"));
        // The event's id must be the one that Enter sends.
        server.Amend("gem_jackpot",
                     Json::Parse(R"({"events": [{"info": {"id": 302, "type": "GEM_JACKPOT", "constraints": {}}}]})"));
    }

    static auto Enter(Call& call) {
        return Ask<GemJackpotEnterResponse>(call, "/v0/gem_jackpot/enter", GemJackpotEnterRequest{.eventId = 302});
    }
    static auto Spin(Call& call) {
        return Ask<GemJackpotSpinResponse>(call, "/v0/gem_jackpot/spin", GemJackpotSpinRequest());
    }
    static void Leave(Call& call) {
        Ask<GemJackpotCollectRewardResponse>(call, "/v0/gem_jackpot/collect_reward", SimpleRequest());
    }

    // What the coins are worth of all the gems that were paid, for who leaves at a step.
    double MeasurePayback(int leavesAt, int visits) {
        constexpr double COINS_FOR_A_GEM = 5000;
        double payback = 0;
        Visit([&](Call& call) {
            UserInfoMe& me = call.player.me;
            constexpr int64_t GEMS = 1'000'000'000;
            const int64_t before = me.credit;
            // So many gems that no run can use them up, which leaves the difference at the end as
            // the price of all spins.
            me.gem = GEMS;
            Enter(call);
            for (int i = 0; i < visits; ++i) {
                // Each visit spins at least once and goes on until a jackpot falls or the progress
                // reaches the step. Entering once before the loop is enough, as collecting doesn't
                // end the stay.
                auto spin = Spin(call);
                while (!spin.jackpotInfo && spin.nextProgress < leavesAt) spin = Spin(call);
                Leave(call);
            }
            // Coins won, divided by gems spent and by the coins a gem is worth: 4'900'000 coins
            // for 1000 gems give 0.98.
            payback = static_cast<double>(me.credit - before) / static_cast<double>(GEMS - me.gem) / COINS_FOR_A_GEM;
        });
        return payback;
    }
};

TEST_F(GemJackpotTest, GivesBackMostOfItsGems) {
    // The results hang on chance, so many visits are needed to stay within 0.04. Leaving early at
    // step 12 gives back clearly less than holding out until 25.
    EXPECT_NEAR(MeasurePayback(25, 1500), 0.98, 0.04);
    EXPECT_NEAR(MeasurePayback(12, 700), 0.73, 0.04);
}

TEST_F(GemJackpotTest, PaysWhatIsOpenOnceAndNothingElse) {
    Visit([](Call& call) {
        UserInfoMe& me = call.player.me;
        // Enough for two spins at 20 gems each; the third is refused and the last 5 gems stay.
        me.gem = 45;
        const int64_t before = me.credit;
        EXPECT_EQ(ErrorOf([&] { Spin(call); }), Error::INVALID_GEM_JACKPOT_REQUEST_ERROR);  // he hasn't come in
        Enter(call);
        EXPECT_EQ(ErrorOf([&] { Leave(call); }), Error::INVALID_GEM_JACKPOT_COLLECT_REWARD_ERROR);

        // Planted stops take chance out of the spins that follow, so that their progress and
        // jackpot can be checked exactly.
        call.player.Document("gemJackpot/nextStops") =
            Json::Parse("[[3, 0, 1, 0, 0], [1, 1, 4, 2, 8, 13], [3, 0, 1, 0, 0]]");
        EXPECT_EQ(Spin(call).nextProgress, 5);
        EXPECT_EQ(Spin(call).jackpotInfo->credit, 5'004'000);
        EXPECT_EQ(ErrorOf([&] { Spin(call); }), Error::NOT_ENOUGH_GEM_ERROR);
        EXPECT_EQ(me.gem, 5);

        // Who comes back without having taken it finds it in his inbox.
        const size_t letters = GetInbox(call).size();
        Enter(call);
        EXPECT_EQ(GetInbox(call).size(), letters + 1);
        EXPECT_EQ(ErrorOf([&] { Leave(call); }), Error::INVALID_GEM_JACKPOT_COLLECT_REWARD_ERROR);
        // The jackpot lies in the letter, still unopened, so no coins may have been added yet.
        EXPECT_EQ(me.credit, before);
    });
}

}

}
