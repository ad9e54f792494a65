/*
 * Deals a bonus of carts, each of which draws a multiplier and two gifts, sums their bets and
 * passes jackpots on as bonuses of their own.
 */
#include "local/rounds/Deal.h"

namespace Korvane::Local::Rounds {

namespace {

namespace Mine {

Json VaultGift(int type, int64_t value) { return Json::Object{{"prize_type", type}, {"prize_value", value}}; }

// Two vaults give each cart so many bets, or from -1 down a jackpot. The third multiplies it.
void DealCarts(Deal& deal) {
    // A jackpot is told with its own number as the type, so jackpots must stay below 4 to differ
    // from these two.
    constexpr int PRIZE = 4, MULTIPLIER = 5;
    Json::List steps, jackpots;
    int64_t bets = 0;
    for (int left = deal.DrawNumber("carts"); left > 0; --left) {
        const int multiplier = deal.DrawNumber("multipliers");
        Json::List gifts;
        int64_t own = 0;
        for (const char* const vault : {"first_vault", "second_vault"}) {
            const int drawn = deal.DrawNumber(vault);
            gifts.push_back(drawn < 0 ? VaultGift(-drawn - 1, 0) : VaultGift(PRIZE, drawn));
            // A draw of -2 is jackpot 1, which gets the multiplier itself. A draw of 3 with a
            // multiplier of 5 adds 15 bets to the cart.
            if (drawn < 0) jackpots.push_back(deal.JackpotBonus(-drawn - 1, multiplier));
            else own += drawn * multiplier;
        }
        gifts.push_back(VaultGift(MULTIPLIER, multiplier));
        steps.emplace_back(Json::Object{{"vault_type_list", gifts}, {"prize_value", own}});
        bets += own;
    }
    // The sum is in bets, so it is multiplied by the bet only here.
    deal.bonuses.emplace_back(Json::Object{{"bonus_id", deal.rules["bonus_id"]},
                                           {"claim", true},
                                           {"win", bets * deal.bet},
                                           {"result", Json::Object{{"count_cart", steps.size()}, {"step_list", steps}}},
                                           {"bonuses", jackpots}});
}

const Twist MINE_CARTS{"mine carts", DealCarts};

}

}

}
