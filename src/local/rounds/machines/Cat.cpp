/*
 * Strews coins over the window, builds up to four rows on top of it and pays the coins on reels
 * that connect from the left. DealCheshire changes the window itself through AddCoins, but lets
 * AddRows grow a copy, so the places it tells count from the top of the grown grid.
 */
#include <algorithm>

#include "local/Messages.h"
#include "local/rounds/Deal.h"

namespace Korvane::Local::Rounds {

namespace {

namespace Cat {

constexpr int WILD = 0, PRIZE = 11, SCATTER = 12, BLANK = 13, MOST_LEVEL = 4, FIRST_GOLD_COLUMN = 2;

// The first reel always gets one.
void AddCoins(const Deal& deal) {
    for (auto& reel : deal.window)
        for (Shown& cell : reel)
            if (cell.symbol != SCATTER && deal.Happens("adds")) cell.symbol = PRIZE;
    // This also lets the first reel pass the test by which reels pay from the left.
    deal.window[0][deal.Below(deal.window[0].size())].symbol = PRIZE;
}

// Above the grid. One that brings anything leads to the next.
Json::List AddRows(const Deal& deal, Window& grid) {
    Json::List rows;
    for (bool leadsOn = true; leadsOn && rows.size() < MOST_LEVEL;) {
        std::vector<int> row;
        // Each new row goes in at the top and pushes the others down, so after two of them the
        // window's first row is row 2.
        for (auto& reel : grid) reel.insert(reel.begin(), {row.emplace_back(deal.DrawNumber("row_symbols"))});
        leadsOn = std::ranges::count(row, BLANK) < std::ssize(row);
        rows.push_back(ListOf(row));
    }
    return rows;
}

// The type of a coin is in hundredths of the bet, or below 0 the tier of a jackpot.
void DealCheshire(Deal& deal) {
    AddCoins(deal);
    Window grid = deal.window;
    const Json::List rows = AddRows(deal, grid);
    Json::List places, types, jackpots;
    int64_t win = 0;
    bool pays = true;
    for (size_t column = 0; column < grid.size(); ++column) {
        // Once a reel has neither coin nor wild, this stays false for all after it. Their coins
        // are still drawn and told, but bring nothing.
        pays = pays && std::ranges::any_of(grid[column],
                                           [](Shown cell) { return cell.symbol == PRIZE || cell.symbol == WILD; });
        for (size_t row = 0; row < grid[column].size(); ++row) {
            if (grid[column][row].symbol != PRIZE) continue;
            const int type = deal.DrawNumber(column < FIRST_GOLD_COLUMN ? "first_coins" : "last_coins");
            places.emplace_back(Json::Object{{"column", column}, {"row", row}});
            types.emplace_back(type);
            // At a bet of 200 a coin of type 150 brings 150 * 2 = 300.
            if (pays && type > 0) win += type * (deal.bet / 100);
            // Type -1 is jackpot 0. Its amount goes into a bonus of its own and not into win.
            if (pays && type < 0)
                jackpots.emplace_back(Json::Object{{"bonus_id", deal.rules["jackpot_id"]},
                                                   {"win", deal.TakeJackpot(-type - 1)},
                                                   {"result", Json::Object{{"jackpot_index", -type - 1}}}});
        }
    }
    deal.bonuses.emplace_back(Json::Object{{"bonus_id", deal.rules["bonus_id"]},
                                           {"win", win},
                                           {"result", Json::Object{{"level", rows.size()},
                                                                   {"cheshire_output_table", rows},
                                                                   {"prize_symbol_row_column_list", places},
                                                                   {"prize_symbol_type_list", types}}},
                                           {"bonuses", jackpots}});
}

const Twist CHESHIRE{"cheshire", DealCheshire};

}

}

}
