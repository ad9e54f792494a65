#pragma once

#include "views/Element.h"

// The pot of gold, which the server fills while the player plays.
namespace Korvane::Shopping {

// On "OnMetaUIEvent".
inline constexpr const char* ON_POT_OF_GOLD_BOUGHT = "OnPotOfGoldBought";

struct PotFill {
    // Of a range that is empty, all is reached with its one value.
    static PotFill Of(int64_t saved, int64_t least, int64_t most, const List<double>& sections);
    static PotFill Of(Blackboard* product);
    // In the template "Pot".
    void Show(Element pot) const;

    float proportion = 0;
    int level = 0;  // how many of the sections it has reached
    bool isFull = false;
};

// The cheaper one during a sale.
Blackboard* GetPotOnOffer();
// What is in it for the player's tier and level, without an event.
int64_t GetPotCoins();

}
