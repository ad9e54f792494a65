#include <map>

#include "local/rounds/Deal.h"

namespace Korvane::Local::Rounds {

namespace {

namespace Feathers {

constexpr int PARTS = 3;  // of a jackpot, which win it

// Each pick finds so many bets, or from -1 down a part of a jackpot, and may add more picks. The first one finds bets,
// so that all of them are never for nothing.
void DealPicks(Deal& deal) {
    Json::List steps, jackpots;
    std::map<int, int> found;  // parts, by jackpot
    int64_t bets = 0;
    for (int left = deal.Number("picks"); left > 0; --left) {
        int prize = deal.DrawNumber("prizes");
        while (steps.empty() && prize < 0) prize = deal.DrawNumber("prizes");
        const int jackpot = -prize - 1, added = deal.DrawNumber("adds");
        Json step = prize < 0 ? Json::Object{{"type", jackpot}} : Json::Object{{"type", -1}, {"prize", prize}};
        if (added > 0) step.Set("added_pick", added);
        steps.push_back(std::move(step));
        left += added;
        if (prize > 0) bets += prize;
        else if (++found[jackpot] % PARTS == 0) jackpots.push_back(deal.JackpotBonus(jackpot));
    }
    deal.bonuses.emplace_back(Json::Object{{"bonus_id", deal.rules["bonus_id"]},
                                           {"claim", true},
                                           {"win", bets * deal.bet},
                                           {"result", Json::Object{{"step_list", steps}}},
                                           {"bonuses", jackpots}});
}

const Twist FEATHERS{"feathers", DealPicks};

}

}

}
