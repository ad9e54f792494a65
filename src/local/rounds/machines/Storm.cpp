#include "local/Messages.h"
#include "local/rounds/ActingRespins.h"

namespace Korvane::Local::Rounds {

namespace {

// Both are dealt at once, so that the player's claim only has to say which one he wants.
void OfferRespinsOrFreeSpins(Deal& deal) {
    const Json respins = ActingBoard(deal, {}).Play();
    const Json freeSpins = Json::Object{{"bonus_id", 1}, {"free_spins", deal.rules["free_spins"]}};
    deal.bonuses.emplace_back(
        Json::Object{{"bonus_id", deal.rules["choice_id"]},
                     {"claim", true},
                     {"choices", Json::List{Json::Object{{"bonuses", Json::List(1, respins)}},
                                            Json::Object{{"bonuses", Json::List(1, freeSpins)}}}}});
}

const Twist STORM{"storm_choice", OfferRespinsOrFreeSpins};

}

}
