#include "local/Messages.h"
#include "local/rounds/Deal.h"

namespace Korvane::Local::Rounds {

namespace {

namespace Odeon {

// In free spins coins fill a gauge: "levels" are how many it takes for each multiplier of the wins, that of their own
// spin too. A full one wins the highest jackpot, once.
void FillGauge(Deal& deal) {
    const Json& custom = deal.table.machine["enter"]["custom"];
    const int64_t before = Whole((*deal.series)["coins"]), full = Whole(custom["require_coin_count_for_jackpot"]);
    int64_t now = before;
    Json::List counts;
    for (const auto& reel : deal.window) {
        counts.emplace_back(std::ranges::count(reel, deal.Number("symbol"), &Shown::symbol));
        now += Whole(counts.back());
    }
    now = std::min(now, full);
    size_t level = 0;
    const Json::List& levels = custom["require_coin_count_per_index"].Items();
    while (level + 1 < levels.size() && Whole(levels[level + 1]) <= now) ++level;
    deal.multiplier = Whole(custom["multiplier_list"].Items().at(level));
    deal.series->Set("coins", now);
    deal.Tell("coin_count_per_reel", std::move(counts));
    deal.Tell("coin_count", now);
    if (now == full && before < full)
        deal.bonuses.push_back(deal.JackpotBonus(static_cast<int>(deal.table.machine["jackpots"].Items().size()) - 1));
}

const Twist COIN_GAUGE{"coin_gauge", FillGauge};

}

}

}
