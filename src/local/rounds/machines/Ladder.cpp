/*
 * Deals a bonus in which collected symbols climb a ladder of boards. DealLadder calls
 * SpinLadderReels for each spin, adds what it collected and drew, and moves up a board when the
 * next threshold is reached. The board where the spins run out sets the prize, and the last one
 * brings a jackpot instead.
 */
#include <algorithm>

#include "local/Messages.h"
#include "local/rounds/Deal.h"

namespace Korvane::Local::Rounds {

namespace {

namespace Ladder {

struct LadderSpin {
    Json answer;
    int64_t collected = 0, addedPrize = 0;
};

LadderSpin SpinLadderReels(const Deal& deal) {
    const auto [stops, window] = deal.SpinStripSet();
    Json::List values;
    LadderSpin spin;
    for (size_t column = 0; column < window.size(); ++column)
        for (size_t row = 0; row < window[column].size(); ++row) {
            if (window[column][row].symbol != deal.Number("value_symbol")) continue;
            const int tenths = deal.DrawNumber("tenths");
            values.emplace_back(Json::Object{{"column", column}, {"row", row}, {"index", tenths}});
            // The prize is drawn in tenths of the bet: a bet of 50 with 15 tenths adds 50 * 15 /
            // 10 = 75.
            spin.addedPrize += deal.bet * tenths / 10;
        }
    // Symbols with a value are collected as well, on top of the plain ones.
    spin.collected = Count(window, deal.Number("symbol")) + std::ssize(values);
    spin.answer = Json::Object{{"result", Json::Object{{"reel_output_list", stops}}}, {"symbol_data", values}};
    return spin;
}

// Each board has its spins to collect what reaches the next one. The last board is the highest jackpot.
void DealLadder(Deal& deal) {
    const Json& told = deal.table.machine["enter"];
    const Json::List& thresholds = told["custom"]["bonus_game_collect_threshold_list"].Items();
    Json::List spins, jackpots;
    size_t board = 0;
    int64_t collected = 0, added = 0, addedAbove = 0;  // to the current board, and to those above it
    for (int left = deal.Number("spins"); left > 0 && board + 1 < thresholds.size(); --left) {
        const LadderSpin spin = SpinLadderReels(deal);
        spins.push_back(spin.answer);
        addedAbove += spin.addedPrize;
        // What exceeds the threshold is lost: 18 and 5 more towards 20 make 20, not 23. The count
        // is not reset, so thresholds are totals from the start.
        collected = std::min(collected + spin.collected, Whole(thresholds[board + 1]));
        if (collected < Whole(thresholds[board + 1])) continue;
        ++board;
        // Drawn prizes are won only by reaching the next board; those drawn after the last climb
        // are not paid.
        added = addedAbove;
        // One more than the full number, since the loop takes one off before the next spin.
        left = deal.Number("spins") + 1;
    }

    const int64_t totalBet = deal.bet + GetLeastExtraBet(deal.table.machine, deal.bet);
    const bool isTop = board + 1 == thresholds.size();
    const int64_t prize = isTop ? 0 : Whole(told["custom"]["bonus_game_prize_per_step"].Items().at(board)) * totalBet;
    if (isTop)
        jackpots.push_back(deal.JackpotBonus(static_cast<int>(deal.table.machine["jackpots"].Items().size()) - 1));
    deal.bonuses.emplace_back(
        Json::Object{{"bonus_id", deal.rules["bonus_id"]},
                     {"claim", true},
                     {"win", prize + added},
                     {"result", Json::Object{{"initial_spin_count", deal.rules["spins"]}, {"ladder_spins", spins}}},
                     {"bonuses", jackpots}});
}

const Twist LADDER{"ladder", DealLadder};

}

}

}
