/*
 * Plays a whole game of free spins on several slot machines at once and deals it as one bonus.
 * Each round takes its number of machines and its wild reels from what earlier rounds have
 * collected, then adds its own collectibles and wins.
 */
#include <algorithm>

#include "local/Messages.h"
#include "local/rounds/Deal.h"

namespace Korvane::Local::Rounds {

namespace {

namespace Pirate {

constexpr int WILD = 0, COLLECTIBLE = 11, FIRST_SLOTS = 2, MOST_SLOTS = 4;

// Each stage that the collectibles reach opens a slot machine, and once all are open makes a reel of them all wild.
void DealFreeSpins(Deal& deal) {
    const Json& machine = deal.table.machine;
    Json::List rounds;
    int64_t collected = 0, win = 0;
    while (std::ssize(rounds) < deal.Number("count")) {
        const auto stage = std::ranges::count_if(machine["enter"]["custom"]["fs_collect_count"].Items(),
                                                 [&](const Json& needed) { return Whole(needed) <= collected; });
        // Stages beyond the fourth machine become wild reels: stage 1 gives 3 machines and none,
        // and stage 3 gives 4 machines and 2 + 3 - 4 = 1 reel.
        const int slots = std::min<int>(FIRST_SLOTS + stage, MOST_SLOTS);
        Json::List sticky = deal.rules["sticky_reels"].Items(), spins;
        sticky.resize(FIRST_SLOTS + stage - slots);
        while (std::ssize(spins) < slots) {
            auto [stops, window] = deal.SpinStripSet();
            // This comes before counting and paying, so wilds pay, and collectibles on such a reel
            // are not collected.
            for (const Json& reel : sticky) std::ranges::fill(window.at(Whole(reel)), Shown{WILD});
            collected += Count(window, COLLECTIBLE);
            win += Pay(machine, window) * deal.LineBet();
            spins.emplace_back(Json::Object{{"result", Json::Object{{"reel_output_list", std::move(stops)}}}});
        }
        // The first machine stands for the round and holds the others as its windows. There are at
        // least two, so front is valid.
        Json spin = spins.front();
        spin.Set("windows", Json::List(spins.begin() + 1, spins.end()));
        rounds.emplace_back(Json::Object{{"sticky_reels", std::move(sticky)}, {"spin", std::move(spin)}});
    }
    deal.bonuses.emplace_back(Json::Object{
        {"bonus_id", deal.rules["bonus_id"]}, {"win", win}, {"result", Json::Object{{"round_list", rounds}}}});
}

const Twist FLEET{"pirate_fleet", DealFreeSpins};

}

}

}
