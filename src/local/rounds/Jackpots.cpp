#include "local/rounds/Jackpots.h"

#include <fmt/core.h>

#include <cmath>

#include "local/Messages.h"

namespace Korvane::Local::Rounds::Jackpots {

namespace {

constexpr double MOST_ADDED = 0.06;
constexpr int64_t SHORTEST_MS = 5 * 60'000;

int64_t LowestBet(Table table) { return Whole(table.machine["bets"].Items().at(0)); }
std::string WonAt(size_t index) { return fmt::format("jackpot{}WonAt", index); }

int64_t LeastBet(Table table, const Json& jackpot) {
    return jackpot.Items().size() > 2 ? Whole(jackpot.Items()[2]) : LowestBet(table);
}

std::string AddedSince(size_t index) { return fmt::format("jackpot{}AddedSince", index); }

int64_t Worth(Table table, size_t index, int64_t now) {
    const Json::List& jackpot = table.machine["jackpots"].Items().at(index).Items();
    const int64_t spins = std::max<int64_t>(0, Whole(table.kept["spins"]) - Whole(table.kept[WonAt(index)]));
    const Json& since = table.kept[AddedSince(index)];
    const double added = since.IsNull() ? 0 : GetAddedPart(index, Whole(since), now);
    return std::llround((jackpot.at(0).Number() * (1 + added) + jackpot.at(1).Number() * spins) * LowestBet(table));
}

}

int64_t GetTimeToWin(size_t index) { return SHORTEST_MS * static_cast<int64_t>(index * index + 1); }

double GetAddedPart(size_t index, int64_t since, int64_t now) {
    return MOST_ADDED * std::clamp(static_cast<double>(now - since) / static_cast<double>(GetTimeToWin(index)), 0., 1.);
}

Json Info(Table table) {
    Json::List bets;
    for (const Json& jackpot : table.machine["jackpots"].Items()) bets.emplace_back(LeastBet(table, jackpot));
    return Json::Object{{"base_bet", LowestBet(table)}, {"eligible_min_bet_per_jackpot", bets}};
}

// Told until the next win of a resident, which happens only when the player is told anew: what he sees is paid.
Json Standing(Table table) {
    Json::List all;
    for (size_t i = 0; i < table.machine["jackpots"].Items().size(); ++i) {
        const Json& since = table.kept[AddedSince(i)];
        // The clock may have been set back since.
        if (since.IsNull() || table.now < Whole(since) || table.now >= Whole(since) + GetTimeToWin(i))
            table.kept.Set(AddedSince(i), table.now);
        const int64_t full = Whole(table.kept[AddedSince(i)]) + GetTimeToWin(i);
        all.emplace_back(Json::Object{
            {"prev", Worth(table, i, table.now)}, {"current", Worth(table, i, full)}, {"delta_ms", full - table.now}});
    }
    return all;
}

void Grow(Table table) { table.kept.Set("spins", Whole(table.kept["spins"]) + 1); }

bool IsOpen(Table table, size_t index, int64_t bet) {
    return bet >= LeastBet(table, table.machine["jackpots"].Items().at(index));
}

int64_t Take(Table table, size_t index, int64_t bet) {
    const Json& jackpot = table.machine["jackpots"].Items().at(index);
    if (!IsOpen(table, index, bet)) return std::llround(jackpot.Items().at(0).Number() * bet);
    const int64_t worth = Worth(table, index, table.now) * bet / LowestBet(table);
    table.kept.Set(WonAt(index), Whole(table.kept["spins"]));
    table.kept.Set(AddedSince(index), table.now);
    return worth;
}

}
