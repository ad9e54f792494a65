/*
 * Draws a number of prizes, adds them up and multiplies the sum by the bet and by one factor of a
 * wheel.
 */
#include "local/Messages.h"
#include "local/rounds/Deal.h"

namespace Korvane::Local::Rounds {

namespace {

namespace Drift {

// As many prizes as the rule "picks" draws, all multiplied by a segment of the wheel.
void DealCrystals(Deal& deal) {
    Json::List prizes;
    int64_t total = 0;
    for (int left = deal.DrawNumber("picks"); left > 0; --left)
        total += Whole(prizes.emplace_back(deal.DrawNumber("prizes")));
    // The wheel comes from the machine's file, and its place is told too: prizes 2, 3 and 5 with
    // factor 4 at a bet of 100 win 4000.
    const Json::List& factors = deal.table.machine["enter"]["custom"]["wheel_factors"].Items();
    const int index = deal.Below(factors.size());
    deal.bonuses.emplace_back(Json::Object{{"bonus_id", deal.rules["bonus_id"]},
                                           {"claim", true},
                                           {"win", deal.bet * total * Whole(factors[index])},
                                           {"result", Json::Object{{"prize_list", prizes}, {"wheel_index", index}}}});
}

const Twist CRYSTALS{"drifting_crystals", DealCrystals};

}

}

}
