/*
 * Three twists, each of which works on the same deal and reads its numbers from the rules there.
 * The first writes one drawn symbol type into the window and lists the cells, the second counts
 * the specials of the window and pays by their number, the third leaves the window alone and draws
 * a round of fish whose weight makes the win. What they find goes into the deal's bonuses, for
 * which the table at the end names them.
 */
#include <algorithm>

#include "local/Messages.h"
#include "local/rounds/Deal.h"

namespace Korvane::Local::Rounds {

namespace {

namespace Reef {

constexpr int SPECIAL = 2;
constexpr int LEAST_SPECIALS = 6, JACKPOT_SPECIALS = 12;  // that pay; that win the first jackpot

// So many of their cells in any order, those that have the symbol already among them. Others than special symbols lie
// at least on one row of the first three reels, so they pay.
std::vector<std::pair<int, int>> DrawCells(const Deal& deal, int symbol) {
    std::vector<std::pair<int, int>> cells, left;
    // Drawn once, before the loop, so that the three cells lie side by side in one row.
    const int row = deal.Below(deal.window[0].size());
    for (size_t reel = 0; reel < deal.window.size(); ++reel)
        for (size_t i = 0; i < deal.window[reel].size(); ++i) {
            const bool isNeeded =
                symbol == SPECIAL ? deal.window[reel][i].symbol == SPECIAL : reel < 3 && static_cast<int>(i) == row;
            (isNeeded ? cells : left).emplace_back(i, reel);
        }
    // Needed cells are kept even if they are more than the count. With 3 of them and a count of 5,
    // two more are drawn from the left ones. The count must not exceed the cells of the window,
    // since left would run empty.
    for (int count = deal.DrawNumber(symbol == SPECIAL ? "specials" : "others"); std::ssize(cells) < count;) {
        const auto drawn = left.begin() + deal.Below(left.size());
        cells.push_back(*drawn);
        // No cell can be drawn twice. It is copied first, as erasing makes the iterator invalid.
        left.erase(drawn);
    }
    return cells;
}

void OpenShells(Deal& deal) {
    const int type = deal.DrawNumber("types");
    Json::List positions, shells;
    // The pairs hold the row first, while the window is indexed by reel first. Positions and
    // shells grow together, so the same index in both means the same cell.
    for (const auto& [row, reel] : DrawCells(deal, type)) {
        deal.window[reel][row].symbol = type;
        positions.emplace_back(Json::Object{{"value", Json::List{row, reel}}});
        shells.emplace_back(deal.Below(deal.Number("shells")));
    }
    deal.bonuses.emplace_back(Json::Object{{"bonus_id", deal.rules["bonus_id"]},
                                           {"result", Json::Object{{"shell_type", type},
                                                                   {"shell_symbols_position_list", positions},
                                                                   {"shell_index_list", shells}}}});
}

void PaySpecials(Deal& deal) {
    const int count = static_cast<int>(Count(deal.window, SPECIAL));
    if (count >= JACKPOT_SPECIALS) {
        // 12 specials give jackpot 0, 13 give jackpot 1.
        deal.bonuses.push_back(deal.JackpotBonus(count - JACKPOT_SPECIALS));
    } else if (count >= LEAST_SPECIALS) {
        // The pays begin at six specials: 6 read entry 0, and 11 read entry 5.
        const Json& bets = deal.table.machine["enter"]["custom"]["cash_pays"].Items().at(count - LEAST_SPECIALS);
        deal.bonuses.emplace_back(Json::Object{{"bonus_id", deal.rules["bonus_id"]},
                                               {"claim", true},
                                               {"win", deal.CreditOf(bets.Number())},
                                               {"result", Json::Object{{"special_symbol_count", count}}}});
    }
}

// Draws by the same rule as the real ones. A negative draw becomes 0.
Json::List DrawOthers(const Deal& deal, std::string_view rule, int count) {
    Json::List others;
    while (std::ssize(others) < count) others.emplace_back(std::max(0, deal.DrawNumber(rule)));
    return others;
}

void DealShark(Deal& deal) {
    constexpr int STAGES = 5, FISH = 4, CHESTS = 3;
    const int start = deal.DrawNumber("start"), multiplier = deal.DrawNumber("chests");
    int64_t weight = start;
    Json::List steps, hidden;
    // A draw of 0 or less ends the round, but is still told as a step. A start of 10 and fish of
    // 3, 5 and 0 make three steps and a weight of 18.
    for (bool goesOn = true; goesOn && std::ssize(steps) < STAGES;) {
        const int fish = deal.DrawNumber("fish");
        goesOn = fish > 0;
        if (goesOn) weight += fish;
        steps.emplace_back(fish);
        hidden.emplace_back(Json::Object{{"value", DrawOthers(deal, "fish", FISH - 1)}});
    }
    deal.bonuses.emplace_back(
        Json::Object{{"bonus_id", deal.rules["bonus_id"]},
                     {"claim", true},
                     {"win", deal.bet * multiplier * weight},
                     {"result", Json::Object{{"start_shark_weight", start},
                                             {"prize_multiplier", multiplier},
                                             {"round_steps", steps},
                                             {"losse_fish_index", 0},
                                             {"hiden_steps_weights", hidden},
                                             {"hiden_prize_weights", DrawOthers(deal, "chests", CHESTS - 1)}}}});
}

const Twist SHELLS{"reef_shells", OpenShells}, SPECIALS{"reef_specials", PaySpecials}, SHARK{"reef_shark", DealShark};

}

}

}
