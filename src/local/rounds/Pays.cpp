/*
 * Turns strips and stops into a window of symbols and works out what that window pays, in bets of
 * a line. Show builds the window, and Pay chooses between three ways to count it: symbols
 * anywhere, lines, or ways from the left. These look up their amounts through PayOf, which knows
 * how the shortened pay lists are aligned. The functions keep no state, so callers may try as many
 * windows as they like.
 */
#include "local/rounds/Pays.h"

#include <algorithm>
#include <span>

#include "local/Messages.h"

namespace Korvane::Local::Rounds {

namespace {

constexpr std::string_view USUAL_LINES[] = {"11111", "00000", "22222", "01210", "21012", "00122", "22100",
                                            "10001", "12221", "01110", "21112", "10121", "12101", "01010",
                                            "21212", "11011", "11211", "00200", "22022", "02220"};

// A machine that asks for more lines than the table has gets the whole table.
std::span<const std::string_view> UsualLinesOf(const Json& machine) {
    return std::span(USUAL_LINES).first(std::min<size_t>(Whole(machine["lines"]), std::size(USUAL_LINES)));
}

// The first symbol is the wild, unless the machine lists several.
bool IsWild(const Json& machine, int symbol) {
    return machine.Find("wilds") ? std::ranges::count(machine["wilds"].Items(), Json(symbol)) > 0 : symbol == 0;
}

int64_t PayOf(const Json& machine, int symbol, size_t count, size_t reels) {
    // The list is aligned to its end, the pay for a full run. With 5 reels and pays of 5, 20 and
    // 100, a count of 3 reads place 3 + 3 - 5 - 1 = 0 and gives 5, while a count of 2 is too short
    // and gives 0.
    const Json::List& pays = machine["pays"].Items().at(symbol).Items();
    return count + pays.size() > reels ? Whole(pays[count + pays.size() - reels - 1]) : 0;
}

// Each symbol of which enough show, wilds included, pays once.
int64_t PayAnywhere(const Json& machine, const Window& window) {
    int64_t total = 0;
    // Starts at 1 because symbol 0 only helps the others here. The window's size is passed as the
    // count, so a symbol pays the last amount of its list however many show.
    for (int symbol = 1; symbol < std::ssize(machine["pays"].Items()); ++symbol)
        if (Count(window, symbol) + Count(window, 0) >= Whole(machine["anywhere"]))
            total += PayOf(machine, symbol, window.size(), window.size());
    return total;
}

Json RowsOf(std::string_view line) {
    Json::List rows;
    for (const char row : line) rows.emplace_back(SymbolOf(row));
    return rows;
}

int64_t PayWays(const Json& machine, const Window& window, int symbol) {
    // Cells that match on the first three reels as 2, 1 and 3 make 6 ways. The multipliers of
    // these cells are multiplied together and apply to the whole amount.
    int64_t ways = 1, multiplier = 1;
    size_t count = 0;
    for (; count < window.size(); ++count) {
        int here = 0;
        for (const Shown shown : window[count])
            if (shown.symbol == symbol || IsWild(machine, shown.symbol)) ++here, multiplier *= shown.multiplier;
        if (here == 0) break;
        ways *= here;
    }
    return PayOf(machine, symbol, count, window.size()) * ways * multiplier;
}

}

Window Show(const Json::List& strips, const Json::List& heights, const Json::List& stops, int64_t gridRows) {
    // Reels are filled from the bottom, and the cells above a shorter one keep the symbol -1. The
    // stop names the strip's place at the top row of the window, even where the reel does not
    // reach it: with 5 rows, a height of 3 and a stop of 10, rows 2 to 4 show places 12 to 14. The
    // second modulo brings a negative stop back into the strip.
    const int64_t rows = std::max(gridRows, Whole(std::ranges::max(heights, {}, Whole)));
    Window window(heights.size(), std::vector<Shown>(rows));
    for (size_t reel = 0; reel < heights.size(); ++reel) {
        const std::string& strip = strips.at(reel).Text();
        const auto length = static_cast<int64_t>(strip.size());
        for (int64_t row = rows - Whole(heights[reel]); row < rows; ++row)
            window[reel][row].symbol = SymbolOf(strip[((Whole(stops.at(reel)) + row) % length + length) % length]);
    }
    return window;
}

int64_t Count(const Window& window, int64_t symbol) {
    int64_t count = 0;
    for (const auto& reel : window) count += std::ranges::count(reel, symbol, &Shown::symbol);
    return count;
}

int64_t CountFromLeft(const Window& window, const Json::List& symbols) {
    int64_t count = 0;
    for (const auto& reel : window) {
        const int64_t before = count;
        for (const Json& symbol : symbols) count += std::ranges::count(reel, Whole(symbol), &Shown::symbol);
        if (count == before) break;
    }
    return count;
}

Json::List LinesOf(const Json& machine) {
    Json::List lines;
    for (const Json& line : machine["lines"].Items()) lines.push_back(RowsOf(line.Text()));
    for (const std::string_view line : UsualLinesOf(machine)) lines.push_back(RowsOf(line));
    return lines;
}

Json::List LineSetsOf(const Json& machine) {
    Json::List sets;
    sets.emplace_back(LinesOf(machine));
    for (const Json& set : machine["line_sets"].Items()) sets.emplace_back(LinesOf(Json::Object{{"lines", set}}));
    return sets;
}

Json::List PayTableOf(const Json& machine) {
    Json::List table;
    for (const Json& symbol : machine["pays"].Items()) {
        // A symbol must not list more pays than the machine has reels, or this difference wraps
        // around to a huge size.
        Json::List pays(machine["heights"].Items().size() - symbol.Items().size(), Json(0));
        std::ranges::copy(symbol.Items(), std::back_inserter(pays));
        table.emplace_back(std::move(pays));
    }
    return table;
}

int64_t PayLine(const Json& machine, const Window& window, std::string_view rows, int64_t wildFactor) {
    int symbol = 0;
    size_t count = 0, wilds = 0;
    int64_t multiplier = 1, wildMultiplier = 1, factor = 1;
    // The leading wilds take part in two runs at once. For wild, wild, 5, 5, 3 the count ends at 4
    // with symbol 5 and the wilds at 2, so four of symbol 5 are compared with two of symbol 0. The
    // comparison is made before multipliers.
    for (; count < window.size(); ++count) {
        const Shown here = window[count].at(SymbolOf(rows.at(count)));
        const bool isWild = IsWild(machine, here.symbol), leads = wilds == count;
        // The test for an empty cell is needed because a leading cell would otherwise accept
        // whatever symbol it finds.
        if (here.symbol < 0 || (!leads && !isWild && here.symbol != symbol)) break;
        multiplier *= here.multiplier;
        // Set and not multiplied, so several wilds in a run count the factor once.
        if (isWild) factor = wildFactor;
        if (leads) symbol = here.symbol;
        if (leads && isWild) ++wilds, wildMultiplier = multiplier;
    }
    const int64_t pay = PayOf(machine, symbol, count, window.size()), wildPay = PayOf(machine, 0, wilds, window.size());
    return factor * (wildPay > pay ? wildPay * wildMultiplier : pay * multiplier);
}

std::vector<std::vector<bool>> FindWaysThatPay(const Json& machine, const Window& window) {
    std::vector<std::vector<bool>> found(window.size(), std::vector<bool>(window.at(0).size()));
    for (int symbol = 0; symbol < std::ssize(machine["pays"].Items()); ++symbol) {
        if (PayWays(machine, window, symbol) == 0) continue;
        // Walks the same run as PayWays and stops at the first reel without a match, so cells
        // beyond the gap stay unmarked.
        for (size_t reel = 0; reel < window.size(); ++reel) {
            bool goesOn = false;
            for (size_t row = 0; row < window[reel].size(); ++row) {
                if (window[reel][row].symbol != symbol && !IsWild(machine, window[reel][row].symbol)) continue;
                found[reel][row] = goesOn = true;
            }
            if (!goesOn) break;
        }
    }
    return found;
}

int64_t Pay(const Json& machine, const Window& window, const Json& game) {
    if (machine.Find("anywhere")) return PayAnywhere(machine, window);
    // Set 0 is the machine's own "lines" together with the usual ones; set 1 is the first entry of
    // "line_sets", which gets no usual lines added.
    const int64_t set = Whole(game["line_set"]), wildFactor = std::max<int64_t>(1, Whole(game["wild_factor"]));
    const Json& lines = set > 0 ? machine["line_sets"].Items().at(set - 1) : machine["lines"];
    int64_t total = 0;
    for (const Json& line : lines.Items()) total += PayLine(machine, window, line.Text(), wildFactor);
    if (set == 0)
        for (const std::string_view line : UsualLinesOf(machine)) total += PayLine(machine, window, line, wildFactor);
    if (!machine.Find("lines"))
        for (int symbol = 0; symbol < std::ssize(machine["pays"].Items()); ++symbol)
            total += PayWays(machine, window, symbol);
    return total;
}

}
