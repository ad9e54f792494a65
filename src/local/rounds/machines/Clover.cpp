#include <algorithm>

#include "local/Messages.h"
#include "local/rounds/Deal.h"

namespace Korvane::Local::Rounds {

namespace {

namespace Clover {

constexpr int RAISE = 0, WIDEN = 1, RAISED_BY = 2;  // as the wheel of the client does it

// A wheel whose segments are worth so many bets. While it turns, all of them are raised, and those worth most widened.
void DealGrowingWheel(Deal& deal) {
    if (Count(deal.window, deal.Number("symbol")) < deal.Number("needed")) return;
    std::vector<Json> values = deal.rules["values"].Items();
    std::ranges::shuffle(values, deal.table.chance);
    Json::List jackpots, growth;
    for (size_t i = 0; i < values.size(); ++i)
        if (Whole(values[i]) >= deal.Number("jackpots_from")) jackpots.emplace_back(i);
    int raised = 0, width = 1;
    for (int i = deal.DrawNumber("growth"); i > 0; --i) {
        growth.emplace_back(deal.Below(2) == 0 ? RAISE : WIDEN);
        ++(growth.back() == RAISE ? raised : width);
    }
    // Each unit of the wheel is as likely.
    const auto widthOf = [&](const Json& value) { return Whole(value) >= deal.Number("jackpots_from") ? width : 1; };
    const size_t stop = DrawPlace(deal.table, values, widthOf);
    const int64_t bets = Whole(values[stop]) + RAISED_BY * raised;
    deal.bonuses.emplace_back(
        Json::Object{{"bonus_id", deal.rules["bonus_id"]},
                     {"claim", true},
                     {"win", bets * deal.bet},
                     {"result", Json::Object{{"segment_values", values},
                                             {"jackpot_indexes", jackpots},
                                             {"growth", growth},
                                             {"stop_index", stop},
                                             {"stop_offset", deal.Below(widthOf(values[stop]))}}}});
}

const Twist GROWING_WHEEL{"growing_wheel", DealGrowingWheel};

}

}

}
