#include <algorithm>

#include "local/Messages.h"
#include "local/rounds/Deal.h"

// Twists for windows that spin together.
namespace Korvane::Local::Rounds {

namespace {

bool Has(const Json& symbols, int symbol) { return std::ranges::count(symbols.Items(), Json(symbol)) > 0; }

const Json& AnswerOf(const Deal& deal, size_t window) {
    return window == 0 ? deal.answer : deal.answer["windows"].Items().at(window - 1);
}

void SetSymbolData(const Deal& deal, size_t window, Json::List data) {
    if (window == 0) return deal.answer.Set("symbol_data", std::move(data));
    Json::List others = deal.answer["windows"].Items();
    others.at(window - 1).Set("symbol_data", std::move(data));
    deal.answer.Set("windows", std::move(others));
}

// What the symbols on the last reel of a window bring, in bets by their index.
double PrizesOf(const Deal& deal, size_t window) {
    const auto last = static_cast<int64_t>(deal.windows[window].size()) - 1;
    double bets = 0;
    for (const Json& entry : AnswerOf(deal, window)["symbol_data"].Items()) {
        const int symbol = deal.windows[window].at(Whole(entry["column"])).at(Whole(entry["row"])).symbol;
        if (Whole(entry["column"]) == last && symbol == deal.Number("prize_symbol"))
            bets += deal.rules["prizes"].Items().at(Whole(entry["index"])).Number();
    }
    return bets;
}

// "symbols" that stand on "reels" side by side, from the first on, count in all windows together. What so many are
// worth is in "pays", from the fewest: [6, 1.5]. A chain through all reels brings "prizes" too.
void PayChains(Deal& deal) {
    int64_t total = 0;
    double bets = 0;
    Json::List pays;
    for (const Window& window : deal.windows) {
        int64_t count = 0;
        int reels = 0;
        for (const auto& reel : window) {
            const auto here =
                std::ranges::count_if(reel, [&](Shown shown) { return Has(deal.rules["symbols"], shown.symbol); });
            if (here == 0) break;
            count += here;
            ++reels;
        }
        pays.emplace_back(reels >= deal.Number("reels"));
        if (pays.back() == true) total += count;
        if (reels == std::ssize(window) && deal.rules.Find("prizes")) bets += PrizesOf(deal, pays.size() - 1);
    }
    double pay = 0;
    for (const Json& step : deal.rules["pays"].Items())
        if (total >= Whole(step.Items().at(0))) pay = step.Items().at(1).Number();
    const int64_t credit = deal.CreditOf(bets + pay);
    deal.win += credit;
    deal.Tell(deal.rules["credit"].Text(), credit);
    deal.Tell(deal.rules["windows"].Text(), std::move(pays));
}

// In free spins each "symbol" that has landed with that "index" opens one more window, up to "most". It is a plain one
// where none is closed any more, or no spin would follow.
void OpenWindows(Deal& deal) {
    const int64_t open = std::ssize(deal.windows);
    const int64_t closed = (*deal.series)["is_last"] == true ? 0 : deal.Number("most") - open;
    Json::List keys;
    for (int64_t i = 0; i < open; ++i) {
        Json::List data = AnswerOf(deal, i)["symbol_data"].Items();
        for (Json& entry : data) {
            const Shown shown = deal.windows[i].at(Whole(entry["column"])).at(Whole(entry["row"]));
            if (shown.symbol != deal.Number("symbol") || entry["index"] != deal.rules["index"]) continue;
            if (std::ssize(keys) == closed) entry.Set("index", 0);
            else keys.emplace_back(Json::Object{{"window", i}, {"column", entry["column"]}, {"row", entry["row"]}});
        }
        SetSymbolData(deal, i, std::move(data));
    }
    if (keys.empty()) return;
    deal.series->Set("windows", open + std::ssize(keys));
    deal.Tell("keys", std::move(keys));
}

// How far a reel moves: a "down" wild above the last row by one, an "up" wild below the first as far back, and a reel
// that shows a part of a "stack" until that fills it.
int CountNudge(const Deal& deal, const std::vector<Shown>& reel) {
    const auto is = [&](const char* rule, size_t row) {
        return deal.rules.Find(rule) && reel[row].symbol == deal.Number(rule);
    };
    int others = 0;
    for (size_t row = 0; row < reel.size(); ++row) {
        if (is("down", row) && row + 1 < reel.size()) return 1;
        if (is("up", row) && row > 0) return -1;
        others += !is("stack", row);
    }
    if (others == std::ssize(reel)) return 0;
    return is("stack", 0) ? others : -others;
}

void Nudge(const Deal& deal, size_t window, size_t column, int rows) {
    std::vector<Shown>& reel = deal.windows[window][column];
    const Json& stops = window == 0 ? Json(deal.stops) : AnswerOf(deal, window)["result"]["reel_output_list"];
    const std::string& strip = deal.strips.at(column).Text();
    const auto length = static_cast<int64_t>(strip.size()), height = std::ssize(reel);
    std::vector<Shown> moved(reel.size());
    for (int64_t row = 0; row < height; ++row) {
        const int64_t before = row - rows, place = (Whole(stops.Items().at(column)) + before + length) % length;
        moved[row] = before >= 0 && before < height ? reel[before] : Shown{SymbolOf(strip[place])};
    }
    reel = std::move(moved);
}

// Before the wins are counted. What the symbols multiply goes with them. A reel that a stack fills may multiply by one
// of the "factors".
void NudgeReels(Deal& deal) {
    Json::List told;
    for (size_t i = 0; i < deal.windows.size(); ++i)
        for (size_t column = 0; column < deal.windows[i].size(); ++column) {
            std::vector<Shown>& reel = deal.windows[i][column];
            const int rows = CountNudge(deal, reel);
            if (rows != 0) Nudge(deal, i, column, rows);
            const bool isFull = deal.rules.Find("factors") &&
                                std::ranges::count(reel, deal.Number("stack"), &Shown::symbol) == std::ssize(reel);
            const int factor = isFull ? deal.DrawNumber("factors") : 1;
            if (factor > 1)
                for (Shown& shown : reel) shown.multiplier = factor;
            if (rows != 0 || factor > 1)
                told.emplace_back(
                    Json::Object{{"window", i}, {"column", column}, {"rows", rows}, {"multiplier", factor}});
        }
    deal.Tell("nudges", std::move(told));
}

// One of the windows beside the first replaces the lowest rows of that. They pay nothing by themselves.
void ReplaceRows(Deal& deal) {
    const int chosen = 1 + deal.Below(deal.windows.size() - 1), rows = deal.Number("rows");
    for (size_t column = 0; column < deal.window.size(); ++column)
        std::copy_n(deal.windows[chosen][column].begin(), rows, deal.window[column].end() - rows);
    for (size_t i = 1; i < deal.windows.size(); ++i)
        for (auto& reel : deal.windows[i]) std::ranges::fill(reel, Shown());
    deal.Tell("bonus_slot_index", chosen);
}

const Twist NUDGES{"nudges", NudgeReels}, REPLACED_ROWS{"replaced_rows", ReplaceRows};
const Twist CHAINS{"chain_pay", PayChains}, OPENING{"opening_windows", OpenWindows};

}

}
