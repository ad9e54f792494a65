#include "local/rounds/Rounds.h"

#include "local/Messages.h"

namespace Korvane::Local::Rounds {

namespace {

constexpr int64_t WILD = 0;

int64_t SymbolAt(const Json& machine, const Json::List& stops, size_t reel, int64_t row) {
    const Json::List& strip = machine["strips"].Items().at(reel).Items();
    return Whole(strip[(Whole(stops.at(reel)) + row) % strip.size()]);
}

// In base wagers: the best run from the left, of wilds alone or with one other symbol.
int64_t PayLine(const Json& machine, const Json::List& stops, const Json::List& rows) {
    int64_t symbol = WILD, best = 0;
    for (size_t reel = 0; reel < rows.size(); ++reel) {
        const int64_t here = SymbolAt(machine, stops, reel, Whole(rows[reel]));
        if (symbol == WILD) symbol = here;
        if (here != WILD && here != symbol) break;
        best = std::max(best, Whole(machine["enter"]["pay_table"].Items().at(symbol).Items().at(reel)));
    }
    return best;
}

}

Json Enter(Table table) { return table.machine["enter"]; }

Outcome Spin(Table table, const Json& request, const Json& wish) {
    Json::List stops = wish["stops"].Items();
    if (stops.empty())
        for (const Json& strip : table.machine["strips"].Items())
            stops.emplace_back(table.chance() % strip.Items().size());
    const Json& game = table.machine["enter"];
    int64_t pays = 0;
    for (const Json& line : game["pay_lines"].Items()) pays += PayLine(table.machine, stops, line.Items());
    return {Json::Object{{"strip_indices", stops}, {"bonus_result", Json::List()}},
            pays * Whole(request["bet"]) / Whole(game["base_wager"])};
}

Outcome Claim(Table, const Json&) { throw std::invalid_argument("no bonus is open"); }

int64_t Settle(Table) { return 0; }

}
