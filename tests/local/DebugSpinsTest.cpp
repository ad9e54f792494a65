#include "local/PlayerFixture.h"
#include "local/features/games/DebugSpins.h"
#include "wire/messages/Play.h"
#include "wire/messages/Session.h"

namespace Korvane::Local {

struct DebugSpinsTest : PlayerFixture {
    static int CountSpins(Call& call, const std::string& tag) {
        const SlotSpinRequestV2 request{.contents = fmt::format(R"({{"tag": "{}"}})", tag)};
        return static_cast<int>(
            Ask<SuperSimulatorListResponse>(call, "/vd/debug_spin/list", request).componentList.size());
    }
    static void Choose(Call& call, const std::string& tag, int code) {
        const SlotSpinRequestV2 request{.contents = fmt::format(R"({{"tag": "{}", "codes": [{}]}})", tag, code)};
        Ask<SimpleResponse>(call, "/vd/debug_spin/choose", request);
    }
};

TEST_F(DebugSpinsTest, MachinesBringAllThatATesterCanChoose) {
    int refused = 0;
    Visit([&](Call& call) {
        call.player.me.level = 20;  // which opens every bet
        for (const auto& [gameId, machine] : call.catalogue.GetMachines()) {
            const std::string title = (*machine)["game"]["gameTitle"].Text();
            if ((*machine)["game"]["gameType"].Text() != "SLOT_MACHINE") continue;
            const std::string bet = (*machine)["bets"].Items().back().Write();
            const int count = CountSpins(call, title);
            EXPECT_GT(count, 0) << title;
            for (int code = 1; code <= count; ++code) try {
                    call.player.me.credit = 1'000'000'000'000;
                    if (ErrorOf([&] { Choose(call, title, code); }) != Error::OK && ++refused) continue;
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
    EXPECT_LT(refused, 5) << "hardly any is too rare";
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
            EXPECT_EQ(CountSpins(call, tag), count) << tag;
            for (int code = 1; code <= count; ++code) Choose(call, tag, code);
            EXPECT_EQ(ErrorOf([&] { Choose(call, tag, count + 1); }), Error::INVALID_PARAM_FORMAT_ERROR);
        }
        EXPECT_EQ(call.player.Document("club_arena/next"), Json::Parse("[0, 2, 1, 5, 8, 0, 8, 1, 8, 2]"));
        ForgetDebugSpins(call);
        EXPECT_TRUE(call.player.Document("club_arena/next").IsNull());
    });
}

}
