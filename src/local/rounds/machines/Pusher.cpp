/*
 * Saves up coins from the reels and spends them in a bonus whose prizes are offered rather than
 * paid at once. KeepCoins adds to the kept count on spins with too few bonus symbols, and
 * OfferPrizes takes that count, adds the coins of its own spin and sets it back to 0.
 */
#include <algorithm>

#include "local/Messages.h"
#include "local/rounds/Deal.h"

namespace Korvane::Local::Rounds {

namespace {

namespace Pusher {

int64_t CountCoins(const Deal& deal) {
    int64_t coins = 0;
    // An index of 0 stands for one coin, and 4 for five.
    for (const Json& coin : deal.answer["symbol_data"].Items()) coins += 1 + Whole(coin["index"]);
    return coins;
}

// Coins on the reels are kept for the next bonus at that bet, which takes them all.
void KeepCoins(Deal& deal) {
    const int64_t coins = CountCoins(deal);
    if (coins == 0 || Count(deal.window, deal.Number("symbol")) >= deal.Number("needed")) return;
    // The count stops at the limit: 95 kept and 10 new with a limit of 100 make 100, which is then
    // full. The answer still tells all 10.
    const int64_t most = deal.Number("most"), kept = std::min(Whole(deal.Kept()["coin_count"]) + coins, most);
    deal.Keep("coin_count", kept);
    deal.Keep("is_full", kept == most);
    deal.Tell("won_coin_total_value_count", coins);
}

// The player says later which of the prizes he has caught. The first one always pays, and the reels show what it is.
void OfferPrizes(Deal& deal) {
    // The places of the values in each prize of the rules.
    enum { Item, Bets, Coins, Shakes, BringsBigCoin, Weight };
    const Json::List& kinds = deal.rules["prizes"].Items();
    Json::List items, credits;
    for (int token = 1; token <= deal.Number("count"); ++token) {
        const auto weightOf = [&](const Json& kind) {
            // For the first token, prizes without bets get no weight, so at least one kind must
            // have both bets and weight.
            return token == 1 && kind.Items().at(Bets) == 0 ? 0 : Whole(kind.Items().at(Weight));
        };
        const Json::List& kind = kinds[DrawPlace(deal.table, kinds, weightOf)].Items();
        items.emplace_back(Json::Object{{"token_id", token},
                                        {"item_id", kind[Item]},
                                        {"event_data", Json::Object{{"bet_multiplier", kind[Bets]},
                                                                    {"charge_coin_count", kind[Coins]},
                                                                    {"trigger_shake", kind[Shakes] == 1},
                                                                    {"big_coin_spawn", kind[BringsBigCoin] == 1}}}});
        credits.emplace_back(Json::List{token, Whole(kind[Bets]) * deal.bet});
    }
    // Read before the kept count is cleared below, or those coins would be lost.
    const int64_t coins = deal.Number("own_coins") + Whole(deal.Kept()["coin_count"]) + CountCoins(deal);
    deal.Keep("coin_count", 0);
    deal.Keep("is_full", false);
    // Taken out now, because the list is moved into the result.
    const Json first = items.at(0)["item_id"];
    deal.bonuses.emplace_back(Json::Object{
        {"bonus_id", deal.rules["bonus_id"]},
        {"claim", true},
        {"offer", Json::Object{{"bonus_id", deal.rules["pay_bonus_id"]}, {"prizes", std::move(credits)}}},
        {"result",
         Json::Object{
             {"initial_coin_count", coins}, {"random_item_index", first}, {"added_item_list", std::move(items)}}}});
}

const Twist KEPT_COINS{"kept_coins", KeepCoins}, PUSHER_PRIZES{"pusher_prizes", OfferPrizes};

}

}

}
