/*
 * Changes a drawn window and the answer to a spin by the rules of a machine: frames that build up
 * to a bonus, wilds that slide down, wilds whose multiplier grows, and pots that fill. The first
 * three are paired with a name as a Twist, while FillPots is called directly and hands back which
 * pots open. All work on one Deal, reading its rules and window and drawing from the chance of its
 * table. What must last until the next spin goes back through Keep or, in free spins, into the
 * series.
 */
#include "local/rounds/Twists.h"

#include <algorithm>

#include "local/Messages.h"

namespace Korvane::Local::Rounds {

namespace {

// Each is its column and its row.
Json::List CellsOf(const Window& window, const Json& symbol) {
    // The cells come reel by reel and from the top row down, an order that Frames relies on to
    // keep one collector a reel.
    Json::List cells;
    for (size_t column = 0; column < window.size(); ++column)
        for (size_t row = 0; row < window[column].size(); ++row)
            if (window[column][row].symbol == Whole(symbol)) cells.emplace_back(Json::List{column, row});
    return cells;
}
int64_t ColumnOf(const Json& cell) { return Whole(cell.Items().at(0)); }
int64_t RowOf(const Json& cell) { return Whole(cell.Items().at(1)); }

// Each entry is equally likely, so one that is listed twice comes twice as often. The list must
// not be empty, as its size is the divisor.
const Json& AnyOf(const Json& items, Deal& deal) {
    return items.Items().at(deal.table.chance() % items.Items().size());
}

// The symbols row by row, once those above have dropped into these cells.
Json::List RowsWithout(const Json::List& cells, const Deal& deal) {
    const auto rowCount = std::ssize(deal.window.at(0));
    std::vector<Json::List> rows(rowCount);
    for (int64_t column = 0; column < std::ssize(deal.window); ++column) {
        const std::string& strip = deal.strips.at(column).Text();
        const auto length = static_cast<int64_t>(strip.size());
        int64_t from = rowCount;  // the row that the next symbol has come from, above the window below 0
        for (int64_t row = rowCount - 1; row >= 0; --row) {
            // Goes up the strip past every removed cell. With three rows and row 1 removed, row 2
            // keeps its symbol, row 1 takes that of row 0, and row 0 takes the one at -1, just
            // above the window.
            do --from;
            while (std::ranges::count(cells, Json(Json::List{column, from})) > 0);
            const int64_t place = (Whole(deal.stops.at(column)) + from) % length;
            // The remainder is negative when the stop plus a row above the window is, so the
            // length is added before the strip is read.
            rows[row].emplace_back(SymbolOf(strip[(place + length) % length]));
        }
    }
    return {rows.begin(), rows.end()};
}

// Each collector in a frame pays its value or its jackpot, and the first one a tail for each other frame.
Json CollectFrames(const Json& rule, const Json::List& collectors, const Json::List& frames, Deal& deal) {
    const Json::List& values = rule["values"].Items();
    int64_t total = 0;
    Json::List steps, jackpots;
    for (const Json& collector : collectors) {
        // One draw covers both kinds of prize: an index past the values counts on into the
        // jackpots. With 5 values, index 6 is jackpot 1 and adds nothing to the total.
        const int64_t index = Whole(AnyOf(rule["draws"], deal)), jackpot = index - std::ssize(values);
        const int64_t own = jackpot < 0 ? Whole(values[index]) : 0;
        total += own;
        Json::List tails;
        for (const Json& frame : frames) {
            // Steps is still empty only for the first collector, so no frame pays its tail twice.
            // Frames that hold a collector pay through that instead.
            if (!steps.empty() || std::ranges::count(collectors, frame) > 0) continue;
            tails.emplace_back(Json::Object{{"position", frame}, {"bet_multiplier", AnyOf(rule["tails"], deal)}});
            total += Whole(tails.back()["bet_multiplier"]);
        }
        if (jackpot >= 0) jackpots.push_back(rule["jackpots"].Items().at(jackpot));
        steps.emplace_back(Json::Object{{"position", collector},
                                        {"type", std::max<int64_t>(jackpot, -1)},
                                        {"bet_multiplier", own},
                                        {"symbol_multiplier_index", index},
                                        {"additional_symbol_pay", tails}});
    }
    Json bonus = Json::Object{{"bonus_id", rule["bonus_id"]},
                              {"claim", true},
                              {"win", deal.bet * total / Whole(deal.table.machine["wager"])},
                              {"result", Json::Object{{"collect_symbol_info_list", steps},
                                                      {"new_final_output_list", RowsWithout(collectors, deal)}}}};
    if (!jackpots.empty()) bonus.Set("bonuses", jackpots);
    return bonus;
}

// A symbol frames its cell. Frames stay until some spins have brought no new one, or a collector lands in one; those
// of free spins stay to their end.
void Frames(Deal& deal) {
    const Json& rule = deal.rules;
    const Json before = (deal.series ? *deal.series : deal.Kept())["frames"];
    // This spin is taken off first, and a symbol that lands sets the count anew, even in a cell
    // that has its frame already. With 3 spins, the third in a row without one brings it to 0.
    int64_t spinsLeft = Whole(before["spin_count_for_end"]) - 1;
    Json::List frames = before["position_list"].Items();
    for (const Json& cell : CellsOf(deal.window, rule["symbol"])) {
        if (std::ranges::count(frames, cell) == 0) frames.push_back(cell);
        spinsLeft = Whole(rule["spins"]);
    }
    Json::List collectors = CellsOf(deal.window, rule["collector"]);
    std::erase_if(collectors, [&](const Json& cell) { return std::ranges::count(frames, cell) == 0; });
    // Only neighbours are compared, which suffices because the cells are sorted by column. The
    // topmost collector of a reel stays.
    const auto others = std::ranges::unique(collectors, {}, ColumnOf);  // one a reel; any more are frames like others
    collectors.erase(others.begin(), others.end());
    if (!collectors.empty()) {
        deal.bonuses.push_back(CollectFrames(rule, collectors, frames, deal));
        spinsLeft = 0;
    }

    // Outside free spins a collection ends the frames too, since it has set the count to 0. In a
    // series they stay and can be collected again.
    if (!deal.series && spinsLeft <= 0) frames.clear();
    const Json now = Json::Object{{"position_list", frames}, {"spin_count_for_end", std::max<int64_t>(spinsLeft, 0)}};
    if (!deal.series) return deal.Keep("frames", now);
    deal.series->Set("frames", now);
    deal.Tell("freespin_spacial_frame_data", now);
}

// Each wild that has landed moves down a row with every spin, until it leaves the reels.
void SlidingWilds(Deal& deal) {
    // Needs a series, where the positions after this spin are stored for the next one to move. In
    // three rows, a wild that lands in row 1 is in row 2 on the next spin and gone on the one
    // after.
    Json::List sliding, landed;
    for (const Json& cell : (*deal.series)["wilds"].Items())
        if (RowOf(cell) + 1 < std::ssize(deal.window.at(ColumnOf(cell))))
            sliding.emplace_back(Json::List{ColumnOf(cell), RowOf(cell) + 1});
    for (const Json& cell : CellsOf(deal.window, 0))
        if (std::ranges::count(sliding, cell) == 0) {
            // A wild drawn where another has just slid to isn't told as new, and the two go on as
            // one.
            sliding.push_back(cell);
            landed.emplace_back(Json::Object{{"x", ColumnOf(cell)}, {"y", RowOf(cell)}});
        }
    for (const Json& cell : sliding) deal.window[ColumnOf(cell)][RowOf(cell)].symbol = 0;
    deal.series->Set("wilds", std::move(sliding));
    deal.Tell("new_landed_wild_cell_list", std::move(landed));
}

// Symbols are collected, and each threshold that they reach gives the wilds a higher multiplier.
void Collectibles(Deal& deal) {
    const Json& rule = deal.rules;
    // The symbols of this spin count before the multiplier is chosen, so they can raise it at
    // once.
    const int64_t collected = Whole((*deal.series)["collected"]) + Count(deal.window, Whole(rule["symbol"]));
    deal.series->Set("collected", collected);
    const auto reached =
        std::ranges::count_if(rule["thresholds"].Items(), [&](const Json& each) { return Whole(each) <= collected; });
    // With thresholds 0, 5 and 10, a total of 7 has reached two and takes the second multiplier.
    // At least one threshold must be reached from the start, or the index would be -1.
    const int64_t multiplier = Whole(rule["multipliers"].Items().at(reached - 1));
    Json::List data;
    for (const Json& cell : CellsOf(deal.window, 0)) {
        deal.window[ColumnOf(cell)][RowOf(cell)].multiplier = multiplier;
        data.emplace_back(Json::Object{{"column", ColumnOf(cell)}, {"row", RowOf(cell)}, {"multiplier", multiplier}});
    }
    deal.answer.Set("symbol_data", std::move(data));
}

const Twist FRAMES{"frames", Frames}, SLIDING_WILDS{"sliding_wilds", SlidingWilds},
    COLLECTIBLES{"collectibles", Collectibles};

}

Json::List FillPots(Deal& deal) {
    const Json::List& symbols = deal.rules["pots"].Items();
    // A symbol of this kind counts as landed for each of the pots.
    const int64_t inAll = deal.rules.Find("all_pots") ? Count(deal.window, deal.Number("all_pots")) : 0;
    Json::List counts = deal.Kept()["pots"].Items(), open;
    // Pots without a stored count, as on the first spin, start at 0.
    counts.resize(symbols.size(), Json(0));
    const bool hasPlaces = deal.rules.Find("places");
    for (size_t pot = 0; pot < symbols.size(); ++pot) {
        const int64_t landed = Count(deal.window, Whole(symbols[pot])) + inAll;
        int64_t count = Whole(counts[pot]);
        bool opens = false;
        // Each landed symbol has its own chance to open the pot, and those left over once it opens
        // are lost.
        for (int64_t i = 0; i < landed && !opens; ++i) {
            // Without places every symbol counts, and the pot opens by chance alone. With 5
            // places, a pot at 4 that gains one opens for certain and starts again at 0.
            count += !hasPlaces || deal.Happens("fills");
            opens = deal.Happens("opens") || (hasPlaces && count >= deal.Number("places"));
        }
        counts[pot] = opens ? 0 : count;
        open.emplace_back(opens);
    }
    deal.Keep("pots", std::move(counts));
    // The list has a flag for each pot in the order of the rule, but is empty when none opens, so
    // a caller can test for that alone.
    return std::ranges::count(open, Json(true)) > 0 ? open : Json::List();
}

}
