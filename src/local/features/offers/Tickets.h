#pragma once

#include "local/Feature.h"

// A ticket is one play of a machine's first feature at a bet. Once the player has it in his hands, the next spin at
// that bet is the one.
namespace Korvane::Local {

struct Ticket {
    // Refuses one that was never issued.
    Ticket(Call& call, int id);
    // A new one, which waits until it is handed over.
    static Ticket Issue(Call& call, int gameId, int64_t bet);

    void HandOver() const;
    // Multiplies its bet, once. Refuses one that has been played.
    void Boost(int64_t numerator) const;

    Call& call;
    const int id;
    int64_t& gameId = Field("game");
    int64_t& bet = Field("bet");
    int64_t& isHandedOver = Field("handedOver");
    int64_t& isBoosted = Field("boosted");
    int64_t& gemPrice = Field("gems");  // what it has cost, and its booster costs; 0 for one without

private:
    int64_t& Field(std::string_view name) const;
};

}
