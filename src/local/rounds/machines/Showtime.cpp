/*
 * Adds a bonus of respins to a deal that shows symbol 0 in the middle. It draws the whole series
 * at once, with new stops for the middle reel alone, until one that wins is found, and adds up
 * what the windows pay.
 */
#include "local/Messages.h"
#include "local/rounds/Deal.h"

namespace Korvane::Local::Rounds {

namespace {

namespace Showtime {

constexpr size_t MIDDLE = 1;
constexpr int MOST_DRAWS = 30;

// A wild in the middle of the middle reel spins that again, for as long as another one comes. What could pay nothing
// doesn't come.
void DealWildRespins(Deal& deal) {
    if (deal.window[MIDDLE][MIDDLE].symbol != 0) return;
    const Json& machine = deal.table.machine;
    Json::List spins;
    int64_t win = 0;
    for (int tries = 0; win == 0; ++tries) {
        // After 30 series without a win the deal gets no bonus at all.
        if (tries == MOST_DRAWS) return;
        spins.clear();
        Json::List stops = deal.stops;
        // Begins with the dealt window, whose middle is known to be wild, so at least one respin
        // is drawn.
        for (Window window = deal.window; window[MIDDLE][MIDDLE].symbol == 0 && spins.size() < ENDLESS;) {
            stops[MIDDLE] = deal.Below(deal.strips[MIDDLE].Text().size());
            window = Show(deal.strips, machine["heights"].Items(), stops);
            const int64_t credit = Pay(machine, window, machine) * deal.LineBet();
            win += credit;
            spins.emplace_back(
                Json::Object{{"result", Json::Object{{"reel_output_list", stops}, {"earn_credit", credit}}},
                             {"symbol_data", Json::List()},
                             {"bonus_result", Json::List()}});
        }
    }
    Json result = Json::Object{{"wild_spins", std::move(spins)}};
    if (deal.Happens("stops_beside")) {
        Json::List beside = deal.stops;
        const auto length = static_cast<int64_t>(deal.strips[MIDDLE].Text().size());
        // One stop on or one back. Going back adds length - 1, so stop 0 of 30 becomes 29 and
        // never -1.
        beside[MIDDLE] = (Whole(beside[MIDDLE]) + (deal.Below(2) == 0 ? 1 : length - 1)) % length;
        result.Set("reel_output_list_for_client", std::move(beside));
    }
    deal.bonuses.emplace_back(
        Json::Object{{"bonus_id", deal.rules["bonus_id"]}, {"win", win}, {"result", std::move(result)}});
}

const Twist WILD_RESPINS{"wild_respins", DealWildRespins};

}

}

}
