/*
 * Counts the wilds of two sides from bet to bet and lets each wild that lands perhaps open a
 * bonus. CollectWilds adds what has landed, and DealBonus then deals respins that fill the cells,
 * followed by a prize for each held cell on each open side. The type travels through these calls
 * by reference, because a respin may turn one side into both. What comes back decides which counts
 * start again from zero.
 */
#include <algorithm>
#include <array>

#include "local/Messages.h"
#include "local/rounds/Deal.h"

namespace Korvane::Local::Rounds {

namespace {

namespace Crypt {

// BOTH is one past the last side, so a type can be compared with a side's number directly.
constexpr int SIDES = 2, BOTH = 2, CELLS = 9, RESPINS = 3;  // the wild of a side is the symbol of its number
constexpr const char* COUNTS[SIDES] = {"ghosts", "skeletons"};
// In the order of the numbers that the rule "types" draws, which are also told as they are.
enum PrizeType { COINS, JACKPOT, CHARACTER };

// Until three in a row bring no wild; the first always does. One may open the other side too.
Json::List DealRespins(const Deal& deal, std::vector<int>& held, int& type) {
    Json::List respins;
    for (int left = RESPINS; left > 0 && held.size() < CELLS;) {
        // While nothing is held, one cell drawn at random must land; -1 fits no cell, so later
        // respins have only their luck.
        const int certain = held.empty() ? deal.Below(CELLS) : -1;
        std::vector<int> landed;
        for (int cell = 0; cell < CELLS; ++cell)
            if (cell == certain || (std::ranges::count(held, cell) == 0 && deal.Happens("lands")))
                landed.push_back(cell);
        held.insert(held.end(), landed.begin(), landed.end());
        // After two empty respins one is left, but a single wild brings back all three. Nine held
        // cells end it too.
        left = landed.empty() ? left - 1 : RESPINS;
        // Asked only if something landed and one side is still closed, so at most one respin is
        // told as a retrigger.
        const bool opensOther = type != BOTH && !landed.empty() && deal.Happens("opens_other");
        if (opensOther) type = BOTH;
        respins.emplace_back(Json::Object{{"cells", ListOf(landed)}, {"is_retrigger", opensOther}});
    }
    // Prizes are then dealt by cell, whatever the order of landing.
    std::ranges::sort(held);
    return respins;
}

// Boosts go to coins and characters. A character that gets none is a jackpot.
Json DealSide(const Deal& deal, int side, const std::vector<int>& held, int64_t& win) {
    Json::List prizes, boosts;
    for (const int cell : held) {
        // The jackpot is drawn for each cell, since it is known only after the boosts whether it
        // is needed.
        const int type = deal.DrawNumber("types"), jackpot = deal.DrawNumber("jackpots");
        const double coins = type == COINS ? deal.Draw("coins") : 0;
        double boosted = 0;
        // Boosts go on until the chance fails: coins of 2 with boosts of 1 and 3 make a credit of
        // 6 bets.
        while (type != JACKPOT && deal.Happens(type == CHARACTER ? "boosts_character" : "boosts")) {
            boosts.emplace_back(Json::Object{{"cell", cell}, {"boost_prize", deal.Draw("coins")}});
            boosted += boosts.back()["boost_prize"].Number();
        }
        const bool isJackpot = coins + boosted == 0;
        const int64_t credit = isJackpot ? deal.TakeJackpot(jackpot) : deal.CreditOf(coins + boosted);
        prizes.emplace_back(Json::Object{{"cell", cell},
                                         {"type", type},
                                         {"coins", coins},
                                         {"is_jackpot", isJackpot},
                                         {"jackpot_index", jackpot},
                                         {"credit", credit}});
        win += credit;
    }
    return Json::Object{{"side", side}, {"prize_list", prizes}, {"boost_list", boosts}};
}

// Returns its type in the end.
int DealBonus(Deal& deal, int initialType) {
    std::vector<int> held;
    int type = initialType;
    // Must come before the sides are dealt, as it fills the cells and may change the type.
    const Json::List respins = DealRespins(deal, held, type);
    Json::List sides;
    int64_t win = 0;
    for (int side = 0; side < SIDES; ++side)
        if (type == side || type == BOTH) sides.push_back(DealSide(deal, side, held, win));
    deal.bonuses.emplace_back(Json::Object{
        {"bonus_id", deal.rules["bonus_id"]},
        {"win", win},
        {"result", Json::Object{{"initial_type", initialType}, {"respin_list", respins}, {"side_list", sides}}}});
    return type;
}

// Any wild may open its crypt, which then counts anew.
void CollectWilds(Deal& deal) {
    std::array<int64_t, SIDES> counts{};
    std::array<bool, SIDES> opens{};
    for (int side = 0; side < SIDES; ++side) {
        const int64_t landed = Count(deal.window, side);
        for (int i = 0; i < landed; ++i) opens[side] = opens[side] || deal.Happens("opens");
        counts[side] = Whole(deal.Kept()[COUNTS[side]]) + landed;
    }
    if (opens[0] || opens[1]) {
        // If just one side opens, opens[1] is its number: 0 for the first, 1 for the second.
        const int type = DealBonus(deal, opens[0] && opens[1] ? BOTH : opens[1]);
        // Goes by the final type, so a side that was opened by a respin loses its count as well.
        for (int side = 0; side < SIDES; ++side)
            if (type == side || type == BOTH) counts[side] = 0;
    }
    for (int side = 0; side < SIDES; ++side) deal.Keep(COUNTS[side], counts[side]);
}

const Twist CRYPTS{"crypts", CollectWilds};

}

}

}
