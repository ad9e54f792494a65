/*
 * Tours the koi machine and its two features, the boards won by coins and the free spins, and then
 * looks closer at where they meet. Wishes rig how coins land and what they are worth, so the least
 * pay can be reckoned beforehand. The golden coins are watched from within Finish, as what they
 * show is gone once the turn ends.
 */
#include "core/text/FormatUtility.h"
#include "machines/MachineTour.h"
#include "slot/engine/reels/BaseReel.h"
#include "slot/engine/reels/strips/BaseReelStrip.h"

namespace ZaruDovido::Slot {

namespace {

struct KoiTour : MachineTour {
    static constexpr int FREE_SPINS = 1;

    KoiTour() : MachineTour("koi") {}

    // With the rules of the feature that the coins of the reels win.
    static std::string Coins(std::string_view twists) {
        return fmt::format(R"({{"feature": 0, "twists": {}}})", twists);
    }
};

TEST_F(KoiTour, PlaysTheBaseGame) { TourBaseGame(); }
TEST_F(KoiTour, HasFairRounds) { ExpectFairRounds(); }
TEST_F(KoiTour, CoversReelsWithWilds) {
    TourFeature(fmt::format(R"({{"feature": {}, "spins": [{{"stops": [3, 23, 26, 4, 3]}}]}})", FREE_SPINS), 4);
}
TEST_F(KoiTour, OpensAllBoards) { TourFeature(Coins(R"({"lands": 22})"), 3); }

// The first board is full at once, and pays its coins and the grand jackpot.
TEST_F(KoiTour, WinsTheGrandJackpot) {
    Sit();
    // Fifteen coins worth 1 each and 500 for the jackpot make 515, and four times that is 2,060
    // bets.
    EXPECT_GE(Play(Coins(R"({"lands": 100, "coins": [[1, 1]], "values": [1, 1, 1, 1, 1, 1, 1, 1]})")),
              4 * (15 + 500) * BET);
}

// Golden coins win in free spins, which then go on. No others pass by on their boards.
TEST_F(KoiTour, FindsGoldenCoins) {
    constexpr int COIN = 11;
    Sit();
    Begin(fmt::format(R"({{"feature": {}, "spins": [{{"feature": 0}}]}})", FREE_SPINS));
    bool isGolden = false, hasOthers = false;
    std::string told, paid;
    Finish([&] {
        // Runs again and again while the popup stands, so the last reading counts. Finish calls
        // this before it passes the total on, or the popup could be gone unread.
        if (Find("Popup Manager/Total") && Text("Popup Manager/Total").find("BONUS WIN") != std::string::npos) {
            told = Text("Popup Manager/Total/Number");
            paid = FormatUtility::CommaNumberFormat(Get("./bonus/earnCredit"));
        }
        // Four sets of reels spinning at once mark the boards of the coins; other spins are of no
        // interest here.
        if (flow().spunReels().size() != 4) return;
        isGolden = true;
        const SymbolList& passing = flow().spunReels()[0]->machine().GetReel(0).strip()->strip;
        hasOthers |= std::ranges::count(passing, COIN, [](const auto& each) { return each->symbol; }) > 0;
    });
    EXPECT_TRUE(isGolden);
    EXPECT_FALSE(hasOthers);
    EXPECT_EQ(told, paid) << "the free spins have their total later";
    // Two empty strings would be equal too, so this proves that the popup was seen at all.
    EXPECT_NE(told, "");
}

TEST_F(KoiTour, SurvivesBadAnswers) {
    Sit();
    for (const char* const damage :
         {R"("custom": {"expanded_reels": [5]})",
          R"("bonus_result": [{"bonus_id": 23900, "result": {"respin_list": [{"coins": [[4, 0, 0, -1, 5]]}]}}])",
          R"("bonus_result": [{"bonus_id": 23900, "result": {"respin_list": [{"coins": [[0, 0, 3, -1, 5]]}]}}])",
          R"("bonus_result": [{"bonus_id": 23900, "result": {"respin_list": [{"coins": [[0, 0, 0, 7, 5]]}]}}])",
          R"("bonus_result": [{"bonus_id": 23900, "result": {"respin_list": [{"coins": [], "open_count": 6}]}}])"})
        ExpectToSurvive(fmt::format(R"({{"wins": false, "damage": {{{}}}}})", damage));
}

}

}
