/*
 * Checks the debug spins, with which a tester picks by tag and code what a game brings next.
 * Listing a tag gives the number of its codes, and choosing one leaves a wish in the player's
 * documents for a later spin to fulfil. Slot machines go by their title and are played both
 * through requests and directly through Rounds::Spin, while the metagames have fixed tags and
 * counts. Codes run from 1 to the count, and the next one is refused.
 */
#include "local/PlayerFixture.h"
#include "local/features/games/DebugSpins.h"
#include "local/rounds/Rounds.h"
#include "wire/messages/Play.h"
#include "wire/messages/Session.h"

namespace Korvane::Local {

struct DebugSpinsTest : PlayerFixture {
    // The count is also the highest code, which the loops below rely on. The doubled braces are
    // how fmt writes a single one.
    static int CountSpins(Call& call, const std::string& tag) {
        const SlotSpinRequestV2 request{.contents = fmt::format(R"({{"tag": "{}"}})", tag)};
        return static_cast<int>(
            Ask<SuperSimulatorListResponse>(call, "/vd/debug_spin/list", request).componentList.size());
    }
    // The codes travel as a list, here with one entry: tag "poker" and code 3 send {"tag":
    // "poker", "codes": [3]}.
    static void Choose(Call& call, const std::string& tag, int code) {
        const SlotSpinRequestV2 request{.contents = fmt::format(R"({{"tag": "{}", "codes": [{}]}})", tag, code)};
        Ask<SimpleResponse>(call, "/vd/debug_spin/choose", request);
    }
};

TEST_F(DebugSpinsTest, MachinesBringAllThatATesterCanChoose) {
    Visit([&](Call& call) {
        call.player.me.level = 20;  // which opens every bet
        for (const auto& [gameId, machine] : call.catalogue.GetMachines()) {
            const std::string title = (*machine)["game"]["gameTitle"].Text();
            if ((*machine)["game"]["gameType"].Text() != "SLOT_MACHINE") continue;
            const std::string bet = (*machine)["bets"].Items().back().Write();
            const int count = CountSpins(call, title);
            EXPECT_GT(count, 0) << title;
            // The try is the whole body of the loop, so a code that fails is reported and the next
            // one still gets its turn.
            for (int code = 1; code <= count; ++code) try {
                    // Filled up again for each code, so that no spin is refused for want of coins.
                    call.player.me.credit = 1'000'000'000'000;
                    // The wish has to be there before the spin that is to fulfil it.
                    Choose(call, title, code);
                    const std::string game = fmt::format(R"({{"game_id": {}}})", gameId);
                    Ask<RoomEnterResponseV4>(call, "/v4/room/enter/random", RoomEnterRandomRequestV4{.contents = game});
                    Ask<SlotSpinResponseV3>(
                        call, "/v3/slot/spin",
                        SlotSpinRequestV2{.contents = fmt::format(R"({{"bet": {}}})", bet), .gameId = gameId});
                } catch (const Refusal& refusal) {
                    ADD_FAILURE() << title << " refuses " << code << ": " << static_cast<int>(refusal.error);
                } catch (const std::exception& failure) {
                    ADD_FAILURE() << title << " can't bring " << code << ": " << failure.what();
                }
        }
    });
}

// All that it tells of bonuses, in free spins too.
void CollectBonuses(const Json& answer, std::set<int64_t>& bonuses) {
    // A free spin has the shape of an answer itself, so the same function goes down into it and
    // stops where a list of bonuses is empty. The set keeps a bonus once, however often it comes.
    for (const Json& bonus : answer["bonus_result"].Items()) {
        bonuses.insert(Whole(bonus["bonus_id"]));
        for (const Json& spin : bonus["spins"].Items()) CollectBonuses(spin, bonuses);
    }
}

// A tester finds each bonus that a player has seen after some time at the machine.
TEST_F(DebugSpinsTest, EveryBonusOfEveryMachineCanBeChosen) {
    constexpr int SPINS = 600, TRIES = 3;
    Visit([&](Call& call) {
        for (const auto& [gameId, machine] : call.catalogue.GetMachines()) {
            if ((*machine)["game"]["gameType"].Text() != "SLOT_MACHINE") continue;
            const std::string title = (*machine)["game"]["gameTitle"].Text();
            // A fixed seed for each machine makes a failure repeatable and independent of the
            // machines before it. The chosen and the plain spins draw from it in turn, so another
            // number of TRIES also changes what the plain spins bring.
            std::mt19937_64 chance(1);
            const Json request = Json::Object{{"bet", (*machine)["bets"].Items().back()}};
            std::set<int64_t> chosen, seen;
            for (int code = CountSpins(call, title); code > 0; --code) {
                Choose(call, title, code);
                // The newest wish is the last in the list. It is passed to Rounds::Spin by hand,
                // so one choice serves all the tries.
                const Json wish = call.player.Document(fmt::format("slots/{}/wishes", gameId)).Items().back();
                // Empty again for each code and shared by its tries, so that nothing is carried in
                // it from one wish to the next.
                Json kept;
                for (int i = 0; i < TRIES; ++i) {
                    const auto [contents, win] = Rounds::Spin({*machine, kept, chance}, request, wish);
                    CollectBonuses(contents, chosen);
                    const bool isEmpty = contents["bonus_result"].Items().empty();
                    // A wish that brings 0 must give neither coins nor a bonus. One with "wins" is
                    // about coins, so a missing bonus is no failure there. Any other must show a
                    // bonus in each try.
                    if (wish["brings"] == 0) EXPECT_TRUE(win == 0 && isEmpty) << title << " is to bring nothing";
                    else if (!wish.Find("wins")) EXPECT_FALSE(isEmpty) << title << " for " << code;
                }
            }
            Json kept;
            for (int i = 0; i < SPINS; ++i)
                CollectBonuses(Rounds::Spin({*machine, kept, chance}, request, Json()).contents, seen);
            // This goes one way only: seen {1, 2} and chosen {1, 2, 3} pass, since 600 spins
            // needn't meet a rare bonus, but seen {1, 4} would fail for 4.
            for (const int64_t bonus : seen) EXPECT_TRUE(chosen.contains(bonus)) << title << " has no way to " << bonus;
        }
    });
}

TEST_F(DebugSpinsTest, MetaGamesKnowAllThatTheyAreToBring) {
    Visit([](Call& call) {
        for (const auto& [tag, count] : std::initializer_list<std::pair<const char*, int>>{{"BOSS_RAIDERS", 5},
                                                                                           {"BOSS_RAIDERS_DEAL", 5},
                                                                                           {"CLUB_ARENA", 7},
                                                                                           {"GEM_JACKPOT", 10},
                                                                                           {"POKER_MASTERS", 17},
                                                                                           {"VIP_LOUNGE", 5},
                                                                                           {"poker", 9}}) {
            // The counts are exact, so a code added to one of these tags needs its number raised
            // above. For "poker" codes 1 to 9 are accepted and 10 is refused.
            EXPECT_EQ(CountSpins(call, tag), count) << tag;
            for (int code = 1; code <= count; ++code) Choose(call, tag, code);
            EXPECT_EQ(ErrorOf([&] { Choose(call, tag, count + 1); }), Error::INVALID_PARAM_FORMAT_ERROR);
        }
        // A wish for each spin, which is where each reel stops.
        for (const Json& stops : call.player.Document("gemJackpot/nextStops").Items())
            EXPECT_GE(stops.Items().size(), 5) << stops.Write();
        // Seven codes leave ten numbers, so a single code can stand for more than one step.
        EXPECT_EQ(call.player.Document("club_arena/next"), Json::Parse("[0, 2, 1, 5, 8, 0, 8, 1, 8, 2]"));
        ForgetDebugSpins(call);
        // Forgetting removes the document altogether; an empty list would not pass.
        EXPECT_TRUE(call.player.Document("club_arena/next").IsNull());
    });
}

}
