#include "local/Messages.h"
#include "local/rounds/ActingRespins.h"

namespace Korvane::Local::Rounds {

namespace {

namespace Storm {

// The respins are played on the cells of the reels, where each symbol that has won them stays, and is worth something.
Json PlayOnTheReels(Deal& deal) {
    const int symbol = deal.Number("coin");
    const auto columns = std::ssize(deal.window);
    ActingBoard board(deal, {});
    for (int64_t column = 0; column < columns; ++column)
        for (int64_t row = 0; row < std::ssize(deal.window[column]); ++row)
            if (deal.window[column][row].symbol == symbol)
                board.Put(static_cast<int>(row * columns + column), symbol, deal.CreditOf(deal.Draw("coins")));
    Json bonus = board.Play();
    bonus.Set("result", Json::Object{{"wheels", board.TellWheels()}});
    return bonus;
}

// The player's claim says which one he wants. The free spins offer both again.
void OfferRespinsOrFreeSpins(Deal& deal) {
    const Json respins = PlayOnTheReels(deal);
    Json game = deal.rules["free_spins"];
    game.Set("features", deal.table.machine["features"]);
    const Json freeSpins = Json::Object{{"bonus_id", 1}, {"free_spins", game}};
    deal.bonuses.emplace_back(
        Json::Object{{"bonus_id", deal.rules["choice_id"]},
                     {"claim", true},
                     {"choices", Json::List{Json::Object{{"bonuses", Json::List(1, respins)}},
                                            Json::Object{{"bonuses", Json::List(1, freeSpins)}}}}});
}

const Twist STORM{"storm_choice", OfferRespinsOrFreeSpins};

}

}

}
