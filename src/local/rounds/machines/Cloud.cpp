/*
 * Deals two bonuses: a wheel whose jackpot a second wheel may multiply, and a choice between sets
 * of free games. DealTwoWheels settles its win at once, while DealChoice only prepares each set as
 * a bonus to be picked.
 */
#include <algorithm>

#include "local/Messages.h"
#include "local/rounds/Deal.h"

namespace Korvane::Local::Rounds {

namespace {

namespace Cloud {

// An award is its type and its jackpot: 0 pays that, 1 has a second wheel multiply it, and 2 is a blank.
void DealTwoWheels(Deal& deal) {
    const int segment = deal.DrawNumber("segments");
    const Json::List& award = deal.rules["awards"].Items().at(segment).Items();
    const int64_t type = Whole(award.at(0));
    Json result = Json::Object{{"segment_index", segment}, {"award_type", type}, {"award_index", award.at(1)}};
    int64_t win = type <= 1 ? deal.TakeJackpot(static_cast<int>(Whole(award[1]))) : 0;
    if (type == 1) {
        const int second = deal.Below(deal.rules["multipliers"].Items().size());
        const Json& multiplier = deal.rules["multipliers"].Items()[second];
        // The amount has to be noted before the factor changes win. The jackpot is taken just
        // once, and what it gave is multiplied.
        result.Set("jackpot_award_amount_without_multiplier", win);
        result.Set("bonus_wheel_result", Json::Object{{"segment_index", second}, {"multiplier", multiplier}});
        win *= Whole(multiplier);
    }
    result.Set("jackpot_award_amount", win);
    // The client's list holds turns, and each turn is itself a list of results. Here both have one
    // entry.
    const Json turn = Json::List(1, result);
    deal.bonuses.emplace_back(Json::Object{{"bonus_id", deal.rules["bonus_id"]},
                                           {"win", win},
                                           {"result", Json::Object{{"wheel_result_list", Json::List(1, turn)}}}});
}

// More scatters give a higher tier. Fewer spins have a higher factor, and the mystery pairs any with its neighbour's.
void DealChoice(Deal& deal) {
    const Json::List &counts = deal.rules["counts"].Items(), &factors = deal.rules["factors"].Items();
    const int last = static_cast<int>(counts.size()) - 1;
    // Three scatters or fewer give tier 0, four give 1, and five or more give 2.
    const int64_t tier = std::clamp<int64_t>(Count(deal.window, deal.Number("symbol")) - 3, 0, 2);
    const auto choice = [&](int count, int factor) {
        // A copy, so that what is set below doesn't change the rules.
        Json games = deal.rules["tiers"].Items().at(tier);
        games.Set("like", "free");
        games.Set("count", counts[count]);
        games.Set("wild_factor", factors[factor]);
        const Json bonus =
            Json::Object{{"bonus_id", deal.rules["games_bonus_id"]},
                         {"free_spins", games},
                         {"result", Json::Object{{"free_game_index", tier}, {"multiplier_amount", factors[factor]}}}};
        return Json::Object{{"bonuses", Json::List(1, bonus)}};
    };
    Json::List choices;
    for (int i = 0; i <= last; ++i) choices.emplace_back(choice(i, i));
    // The factor is that of the count or of one next to it. At either end the step outwards is
    // clamped back, so with count 0 its own factor comes in two of three cases.
    const int count = deal.Below(counts.size()), factor = std::clamp(count + deal.Below(3) - 1, 0, last);
    // The mystery comes last, after the plain pairs, and its two indexes are told in the result.
    choices.emplace_back(choice(count, factor));
    const Json result = Json::Object{
        {"free_game_index", tier}, {"free_game_count_mystery_index", count}, {"free_game_type_mystery_index", factor}};
    deal.bonuses.emplace_back(
        Json::Object{{"bonus_id", deal.rules["bonus_id"]}, {"claim", true}, {"result", result}, {"choices", choices}});
}

const Twist TWO_WHEELS{"two wheels", DealTwoWheels}, CHOICE_OF_GAMES{"choice of games", DealChoice};

}

}

}
