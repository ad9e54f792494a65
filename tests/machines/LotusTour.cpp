/*
 * Tours the lotus machine with its trains, respins and free spins, and then feeds it trains and
 * lotuses that do not fit. Trains of given lengths are put straight into the server's answer, so
 * the pay follows from the count of carriages alone. The damaged rounds also watch the sound of
 * the engine, which has to stop even when its turn is cut short.
 */
#include "machines/MachineTour.h"
#include "slot/engine/sound/GSManager.h"

namespace ZaruDovido::Slot {

namespace {

struct LotusTour : MachineTour {
    LotusTour() : MachineTour("lotus") {}
};

TEST_F(LotusTour, PlaysTheBaseGame) { TourBaseGame(); }
TEST_F(LotusTour, HasFairRounds) { ExpectFairRounds(); }
TEST_F(LotusTour, CollectsCarriagesAndRollsItsTrains) {
    TourFeature(R"({"feature": 0, "twists": {"respins": 3, "lands": 35, "carries_spins": 40}})", 4);
}
TEST_F(LotusTour, StopsItsTrainForJackpots) {
    TourFeature(R"({"feature": 0, "twists": {"respins": 1, "lands": 100, "trains": [[2, 1]], "carries_jackpot": 40}})");
}
TEST_F(LotusTour, OpensLotusesInFreeSpins) { TourFeature(R"({"feature": 1})", 4); }

// The track has six carriages.
TEST_F(LotusTour, PaysTrainsOfAnyLength) {
    Sit();
    // None, one, a full track, one more than fits, and more than two tracks full.
    for (const int length : {0, 1, 6, 7, 14}) {
        const Json::List carriages(length, Json::Object{{"train_type", 1}, {"coins", 2.5}});
        NextRound(fmt::format(
            R"({{"wins": false, "damage": {{"bonus_result": [{{"bonus_id": 3, "result": {{"carriages": {}}}}}]}}}})",
            Json(carriages).Write()));
        Spin();
        // A carriage of 2.5 coins is worth 2,500 at this bet, so seven make 17,500. The lines win
        // nothing here.
        EXPECT_EQ(Get("./turn/earnCredit"), length * 2500);
    }
}

TEST_F(LotusTour, SurvivesBadAnswers) {
    Sit();
    // Each text starts with the bonus id, which completes the "bonus_id" member of the format
    // below.
    for (const char* const bonus :
         {R"(3, "result": {"carriages": [{"train_type": 0}]})", R"(3, "result": {"carriages": [{"train_type": 7}]})",
          R"(3, "result": {"train_index": 3})",
          R"(2, "result": {"respin_list": [{"boards": [[], [{"column": 3}], [], []]}]})",
          R"(2, "result": {"respin_list": [{"open_count": 9}, {}]})"}) {
        ExpectToSurvive(fmt::format(R"({{"damage": {{"bonus_result": [{{"bonus_id": {}}}]}}}})", bonus));
        EXPECT_EQ(GSManager::Find("Train Engine Loop").GetUseCount(), 0) << bonus;
    }
    for (const char* const lotuses : {"[]", R"([{"column": 4, "index": 99}])"})
        ExpectToSurvive(fmt::format(R"({{"stops": [0, 0, 0, 0, 2], "damage": {{"symbol_data": {}}}}})", lotuses));
    ExpectToSurvive(R"({"wins": false, "damage": {"bonus_result": [
        {"bonus_id": 3, "result": {"carriages": [{"train_type": 0}, {"train_type": 1}]}},
        {"bonus_id": 24105, "uid": "unknown", "needs_claim": true, "result": {"jackpot_index": 0}}]}})");
}

}

}
