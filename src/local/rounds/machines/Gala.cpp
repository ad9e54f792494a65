#include "local/Messages.h"
#include "local/rounds/Deal.h"

namespace Korvane::Local::Rounds {

namespace {

namespace Gala {

constexpr int SPINS = 4, MOST_ADDED = 3, DIAMOND_EVERY = 6;  // segments

// Spins of a wheel whose segments are worth so many bets; one that is worth nothing gets a prize of its own each time.
// Each diamond climbs to the next jackpot, and the first ones add a spin. The rule "climbs" has the chance of each.
void DealWheelSpins(Deal& deal) {
    const int replaced = deal.DrawNumber("replaced");
    Json::List amounts = deal.table.machine["enter"]["custom"]["wheel_segments_amount"].Items(), spins;
    std::vector<int> diamonds, coins;
    for (int i = 0; i < std::ssize(amounts); ++i) {
        const bool isDiamond = (i + 1) % DIAMOND_EVERY == 0;
        if (!isDiamond && amounts[i] == 0) amounts[i] = replaced;
        (isDiamond ? diamonds : coins).push_back(i);
    }
    int jackpots = 0;
    int64_t bets = 0;
    while (std::ssize(spins) < SPINS + std::min(jackpots, MOST_ADDED)) {
        const Json::List& climbs = deal.rules["climbs"].Items();
        const bool isDiamond = jackpots < std::ssize(climbs) && deal.Below(100) < Whole(climbs[jackpots]);
        const std::vector<int>& among = isDiamond ? diamonds : coins;
        const int stop = among[deal.Below(among.size())];
        jackpots += isDiamond;
        bets += Whole(amounts[stop]);
        spins.emplace_back(Json::Object{{"stop_index", stop}, {"amount", amounts[stop]}});
    }
    Json bonus = Json::Object{{"bonus_id", deal.rules["bonus_id"]},
                              {"claim", true},
                              {"win", bets * deal.bet},
                              {"result", Json::Object{{"replace_segment", replaced}, {"spin_list", spins}}}};
    if (jackpots > 0) bonus.Set("bonuses", Json::List(1, deal.JackpotBonus(jackpots - 1)));
    deal.bonuses.push_back(std::move(bonus));
}

const Twist WHEEL_SPINS{"wheel_spins", DealWheelSpins};

}

}

}
