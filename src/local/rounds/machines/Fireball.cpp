/*
 * Plays respins on a board and then completes what has landed with wheels or frames. DealRespins
 * lets the board play to its end first and passes each landed coin through Extras in the order of
 * landing. Extras rewrites the coin and notes what it did, so Result must be asked for last.
 */
#include <algorithm>

#include "local/Messages.h"
#include "local/rounds/ActingRespins.h"

namespace Korvane::Local::Rounds {

namespace {

namespace Fireball {

// What is beside the coins of some respins: the prizes of wheels, and the frames that multiply. Its lists have a place
// for each cell, column by column.
class Extras {
public:
    explicit Extras(const Deal& deal) : deal(deal), rows(Whole(deal.rules["board"].Items().at(1))) {
        // One place for each cell: a board of 5 columns and 3 rows has 15, and column 2, row 1 is
        // place 2 * 3 + 1 = 7.
        const Json::List none(rows * Whole(deal.rules["board"].Items()[0]), Json(0));
        framed = before = multipliers = none;
    }

    // Completes a coin that has landed.
    Json Take(Json landed) {
        // A wheel gets its credit from its segment, and neither a coin number nor a frame.
        if (landed["symbol"] == deal.rules["wheel"]) return TurnWheel(std::move(landed));
        const Json::List& coins = deal.rules["coins"].Items();
        const auto isWorth = [&](const Json& coin) {
            return landed["credit"] == deal.CreditOf(coin.Items()[0].Number());
        };
        // Coins are numbered from 1 and found by their credit at this bet, so this must come
        // before a frame multiplies it.
        landed.Set("coin", std::ranges::find_if(coins, isWorth) - coins.begin() + 1);
        if (deal.rules.Find("frames") && deal.Happens("frames")) Frame(landed);
        return landed;
    }

    Json Result() const {
        if (!deal.rules.Find("frames")) return Json::Object{{"mystery_bucks_result_list", wheels}};
        return Json::Object{
            {"is_active_spot_list", framed}, {"final_before_credit_list", before}, {"multiplier_list", multipliers}};
    }

private:
    Json TurnWheel(Json landed) {
        const Json::List& prizes = deal.rules["prizes"].Items();
        const size_t segment =
            DrawPlace(deal.table, prizes, [](const Json& each) { return Whole(each.Items().at(1)); });
        // Replaces the credit that the board gave; the segment is told as its place in the rule
        // "prizes".
        landed.Set("credit", deal.CreditOf(prizes[segment].Items()[0].Number()));
        wheels.emplace_back(Json::Object{{"col", landed["column"]}, {"row", landed["row"]}, {"value", segment}});
        return landed;
    }
    // Keeps the credit from before the frame as well: 200 with a multiplier of 3 is noted as 200
    // and lands as 600.
    void Frame(Json& landed) {
        const int64_t cell = Whole(landed["column"]) * rows + Whole(landed["row"]),
                      multiplier = deal.DrawNumber("multipliers");
        framed[cell] = 1;
        before[cell] = landed["credit"];
        multipliers[cell] = multiplier;
        landed.Set("credit", Whole(landed["credit"]) * multiplier);
    }

    const Deal& deal;
    const int64_t rows;
    Json::List wheels, framed, before, multipliers;
};

// Some that land turn a wheel, or land in frames.
void DealRespins(Deal& deal) {
    Extras extras(deal);
    Json::List respins = ActingBoard(deal, {}).Play()["respins"].Items();
    for (Json& respin : respins) {
        Json::List landed = respin.Items();
        for (Json& each : landed) each = extras.Take(std::move(each));
        respin = std::move(landed);
    }
    deal.bonuses.emplace_back(
        Json::Object{{"bonus_id", deal.rules["bonus_id"]}, {"respins", respins}, {"result", extras.Result()}});
}

const Twist FIREBALLS{"fireballs", DealRespins};

}

}

}
