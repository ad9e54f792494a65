#include <algorithm>

#include "local/Messages.h"
#include "local/rounds/Deal.h"

// Twists for reels whose symbols fall.
namespace Korvane::Local::Rounds {

namespace {

bool HasAny(const std::vector<std::vector<bool>>& cells) {
    return std::ranges::any_of(cells, [](const auto& reel) { return std::ranges::count(reel, true) > 0; });
}

// Takes symbols out of a window: what is above them falls, and the strips go on from there.
class Falling {
public:
    explicit Falling(Deal& deal) : deal(deal), fallen(deal.window.size()) {}

    // Until none of them is left.
    void RemoveAll(const Json::List& symbols) {
        for (;;) {
            std::vector<std::vector<bool>> taken;
            for (const auto& reel : deal.window)
                for (taken.emplace_back(); const Shown cell : reel)
                    taken.back().push_back(std::ranges::count(symbols, Json(cell.symbol)) > 0);
            if (!HasAny(taken)) return;
            Remove(taken);
        }
    }

    void Remove(const std::vector<std::vector<bool>>& isTaken) {
        for (size_t column = 0; column < fallen.size(); ++column) {
            std::vector<Shown>& reel = deal.window[column];
            const std::string& strip = deal.strips[column].Text();
            std::vector<Shown> left;
            for (size_t row = 0; row < reel.size(); ++row)
                if (!isTaken[column][row]) left.push_back(reel[row]);
            while (left.size() < reel.size()) {
                const auto length = static_cast<int64_t>(strip.size());
                const int64_t place = (Whole(deal.stops[column]) - ++fallen[column]) % length;
                left.insert(left.begin(), {SymbolOf(strip[(place + length) % length])});
            }
            reel = std::move(left);
        }
    }

private:
    Deal& deal;
    std::vector<int64_t> fallen;  // on each reel
};

// What has won goes, and what falls may win again. Where "grows" is a list of counts and multipliers, so many wins in
// one series raise the multiplier of those that follow: [[0, 1], [3, 2]]. Some spins are played without some of the
// "royals".
void DealCascades(Deal& deal) {
    Falling falling(deal);
    Json::List royals;  // that leave
    if (deal.rules.Find("royals") && deal.Below(Whole(deal.rules["one_in"])) == 0) {
        royals = deal.rules["royals"].Items();
        std::ranges::shuffle(royals, deal.table.chance);
        royals.resize(1 + deal.Below(deal.Number("most")));
        falling.RemoveAll(royals);
    }
    deal.Tell("remove_symbol_list", royals);

    int64_t count = deal.series ? Whole((*deal.series)["cascades"]) : 0;
    deal.Tell("cascade_count", count);
    const int64_t usual = deal.multiplier;
    Json::List multipliers;
    for (;;) {
        int64_t multiplier = usual;
        for (const Json& level : deal.rules["grows"].Items())
            if (count >= Whole(level.Items().at(0))) multiplier = usual * Whole(level.Items().at(1));
        multipliers.emplace_back(multiplier);
        const auto winners = FindWaysThatPay(deal.table.machine, deal.window);
        if (!HasAny(winners)) break;
        deal.lineWin += Pay(deal.table.machine, deal.window) * deal.LineBet() * multiplier;
        falling.Remove(winners);
        falling.RemoveAll(royals);
        ++count;
    }
    deal.multiplier = Whole(multipliers.front());  // where nothing wins any more
    deal.Tell("cascade_multipliers", std::move(multipliers));
    if (deal.series) deal.series->Set("cascades", count);
}

// The player chooses between games on few rows, which multiply their wins, and games on many, or takes a mystery. An
// offer is its rows, its spins and its multiplier.
void DealOffers(Deal& deal) {
    if (Count(deal.window, deal.Number("symbol")) != deal.Number("needed")) return;
    const Json::List& offers = deal.rules["offers"].Items();
    Json::List told, choices;
    const auto add = [&](const Json::List& offer) {
        const Json games = Json::Object{{"like", deal.rules["games"]},
                                        {"count", offer.at(1)},
                                        {"multiplier", offer.at(2)},
                                        {"heights", Json::List(deal.window.size(), offer[0])}};
        const Json bonus = Json::Object{{"bonus_id", deal.rules["games_bonus_id"]},
                                        {"free_spins", games},
                                        {"result", Json::Object{{"row", offer[0]}}}};
        choices.emplace_back(Json::Object{{"bonuses", Json::List(1, bonus)}});
    };
    for (const Json& offer : offers) {
        add(offer.Items());
        told.emplace_back(
            Json::Object{{"row", offer.Items()[0]}, {"count", offer.Items()[1]}, {"multiplier", offer.Items()[2]}});
    }
    add(offers.at(deal.Below(offers.size())).Items());
    deal.bonuses.emplace_back(Json::Object{{"bonus_id", deal.rules["bonus_id"]},
                                           {"claim", true},
                                           {"result", Json::Object{{"select_option_list", told}}},
                                           {"choices", choices}});
}

const Twist CASCADES{"cascades", DealCascades}, OFFERS{"offers", DealOffers};

}

}
