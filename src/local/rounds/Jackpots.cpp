/*
 * Works out what the jackpots of a machine are worth, from three parts: a first worth in bets, a
 * share that grows with the clock, and a share for each spin since the last win. BeginTurn counts
 * the spin and freezes the worths at the base bet; Pays and Take then read that frozen list, while
 * Growing tells the client how the worths run on. The state lies in the table's "kept", where each
 * index has its own marks for the last win and the start of the clock.
 */
#include "local/rounds/Jackpots.h"

#include <fmt/core.h>

#include <cmath>

#include "local/Messages.h"

namespace Korvane::Local::Rounds::Jackpots {

namespace {

constexpr double MOST_ADDED = 0.06;
constexpr int64_t SHORTEST_MS = 5 * 60'000;

std::string WonAt(size_t index) { return fmt::format("jackpot{}WonAt", index); }
std::string AddedSince(size_t index) { return fmt::format("jackpot{}AddedSince", index); }

const Json::List& Rules(Table table, size_t index) { return table.machine["jackpots"].Items().at(index).Items(); }
size_t Count(Table table) { return table.machine["jackpots"].Items().size(); }

int64_t LeastBet(Table table, size_t index) {
    const Json::List& jackpot = Rules(table, index);
    return Whole(jackpot.size() > 2 ? jackpot[2] : table.machine["bets"].Items().at(0));
}

// What it begins with.
int64_t First(Table table, size_t index, int64_t bet) {
    return std::llround(Rules(table, index).at(0).Number() * static_cast<double>(bet));
}

int64_t Worth(Table table, size_t index, int64_t bet, int64_t now) {
    const Json::List& jackpot = Rules(table, index);
    // A jackpot without a win yet counts from the first spin. The lower bound keeps a mark that is
    // ahead of the counter from taking worth away.
    const int64_t spins = std::max<int64_t>(0, Whole(table.kept["spins"]) - Whole(table.kept[WonAt(index)]));
    const Json& since = table.kept[AddedSince(index)];
    const double added = since.IsNull() ? 0 : GetAddedPart(index, Whole(since), now);
    // With rules of 10 and 0.02, 50 spins since the win and half of the time gone, this is 10 *
    // 1.03 + 0.02 * 50 = 11.3 bets.
    const double bets = jackpot.at(0).Number() * (1 + added) + jackpot.at(1).Number() * static_cast<double>(spins);
    return std::llround(bets * static_cast<double>(bet));
}

}

// Grows with the square of the index: 5, 10, 25 and 50 minutes for the indexes 0 to 3.
int64_t GetTimeToWin(size_t index) { return SHORTEST_MS * static_cast<int64_t>(index * index + 1); }

double GetAddedPart(size_t index, int64_t since, int64_t now) {
    return MOST_ADDED * std::clamp(static_cast<double>(now - since) / static_cast<double>(GetTimeToWin(index)), 0., 1.);
}

int64_t BaseBet(Table table) { return Whole(table.machine["bets"].Items().back()); }

Json Info(Table table) {
    Json::List bets;
    for (size_t i = 0; i < Count(table); ++i) bets.emplace_back(LeastBet(table, i));
    return Json::Object{{"base_bet", BaseBet(table)}, {"eligible_min_bet_per_jackpot", bets}};
}

// Told until the next win of a resident, which happens only when the player is told anew: what he sees is paid.
Json Growing(Table table, int64_t bet) {
    Json::List all;
    for (size_t i = 0; i < Count(table); ++i) {
        const Json& since = table.kept[AddedSince(i)];
        // An older save may have a moment that is yet to come.
        if (since.IsNull() || table.now < Whole(since) || table.now >= Whole(since) + GetTimeToWin(i))
            table.kept.Set(AddedSince(i), table.now);
        // The clock was set anew above if it had run out, so this moment lies ahead and "delta_ms"
        // is above zero.
        const int64_t full = Whole(table.kept[AddedSince(i)]) + GetTimeToWin(i);
        all.emplace_back(Json::Object{{"prev", Worth(table, i, bet, table.now)},
                                      {"current", Worth(table, i, bet, full)},
                                      {"delta_ms", full - table.now},
                                      {"min", First(table, i, bet)}});
    }
    return all;
}

void BeginTurn(Table table) {
    // Counted before the worths are taken, so the stake of this spin is already in what it can
    // win.
    table.kept.Set("spins", Whole(table.kept["spins"]) + 1);
    Json::List staked;
    for (size_t i = 0; i < Count(table); ++i) staked.emplace_back(Worth(table, i, BaseBet(table), table.now));
    table.kept.Set("jackpots", std::move(staked));
}

Json Staked(Table table) {
    Json::List all;
    for (const Json& worth : table.kept["jackpots"].Items())
        all.emplace_back(
            Json::Object{{"prev", worth}, {"current", worth}, {"min", First(table, all.size(), BaseBet(table))}});
    return all;
}

bool IsOpen(Table table, size_t index, int64_t bet) { return bet >= LeastBet(table, index); }

int64_t Pays(Table table, size_t index, int64_t bet) {
    if (!IsOpen(table, index, bet)) return First(table, index, bet);
    // A bonus may be older than this rule.
    const Json::List& staked = table.kept["jackpots"].Items();
    // Worths are frozen at the base bet and scaled down here: 11300 at a base bet of 1000 pays
    // 2260 at a bet of 200.
    const int64_t worth = index < staked.size() ? Whole(staked[index]) : Worth(table, index, BaseBet(table), table.now);
    // As the client scales what it shows.
    return std::llrint(static_cast<double>(worth) * (static_cast<double>(bet) / static_cast<double>(BaseBet(table))));
}

int64_t Take(Table table, size_t index, int64_t bet) {
    const int64_t paid = Pays(table, index, bet);
    // The frozen list stays untouched, so the worth starts over with the next turn and not within
    // this one. A bet that is too small got the first worth and leaves the marks alone.
    if (IsOpen(table, index, bet)) {
        table.kept.Set(WonAt(index), Whole(table.kept["spins"]));
        table.kept.Set(AddedSince(index), table.now);
    }
    return paid;
}

}
