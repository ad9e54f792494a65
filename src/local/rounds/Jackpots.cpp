#include "local/rounds/Jackpots.h"

#include <fmt/core.h>

#include <cmath>

#include "local/Messages.h"

namespace Korvane::Local::Rounds::Jackpots {

namespace {

constexpr int SHOWN_GROWTH_MS = 5000;

int64_t LowestBet(Table table) { return Whole(table.machine["bets"].Items().at(0)); }
std::string WonAt(size_t index) { return fmt::format("jackpot{}WonAt", index); }

int64_t LeastBet(Table table, const Json& jackpot) {
    return jackpot.Items().size() > 2 ? Whole(jackpot.Items()[2]) : LowestBet(table);
}

int64_t Worth(Table table, size_t index, int64_t spinsAgo = 0) {
    const Json::List& jackpot = table.machine["jackpots"].Items().at(index).Items();
    const int64_t spins = std::max<int64_t>(0, Whole(table.kept["spins"]) - Whole(table.kept[WonAt(index)]) - spinsAgo);
    return std::llround((jackpot.at(0).Number() + jackpot.at(1).Number() * spins) * LowestBet(table));
}

}

Json Info(Table table) {
    Json::List bets;
    for (const Json& jackpot : table.machine["jackpots"].Items()) bets.emplace_back(LeastBet(table, jackpot));
    return Json::Object{{"base_bet", LowestBet(table)}, {"eligible_min_bet_per_jackpot", bets}};
}

Json Standing(Table table) {
    Json::List all;
    for (size_t i = 0; i < table.machine["jackpots"].Items().size(); ++i)
        all.emplace_back(
            Json::Object{{"prev", Worth(table, i, 1)}, {"current", Worth(table, i)}, {"delta_ms", SHOWN_GROWTH_MS}});
    return all;
}

void Grow(Table table) { table.kept.Set("spins", Whole(table.kept["spins"]) + 1); }

bool IsOpen(Table table, size_t index, int64_t bet) {
    return bet >= LeastBet(table, table.machine["jackpots"].Items().at(index));
}

int64_t Take(Table table, size_t index, int64_t bet) {
    const Json& jackpot = table.machine["jackpots"].Items().at(index);
    if (!IsOpen(table, index, bet)) return std::llround(jackpot.Items().at(0).Number() * bet);
    const int64_t worth = Worth(table, index) * bet / LowestBet(table);
    table.kept.Set(WonAt(index), Whole(table.kept["spins"]));
    return worth;
}

}
