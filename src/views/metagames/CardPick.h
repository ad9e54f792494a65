#pragma once

#include "core/Namespaces.h"
#include "engine/object/SceneObject.h"
#include "wire/messages/Forward.h"

namespace Korvane {

// Three cards, face down, of which the player turns one. What he has won is decided and his before: the pick only says
// on which card it shows, and the others show what else there was.
struct CardPick {
    struct Prize {
        ClientModels::RewardType type;
        int64_t amount = 0;
    };

    std::string grade;  // on the backs of the cards
    std::vector<Prize> prizes;
    int won = 0;            // among them
    int64_t numerator = 0;  // what the amount of the won one is multiplied by in the end; nothing below 1
    float patience = 0;     // seconds after which it goes on without the player; 0 waits for him
    // Those that it needs, in the order in which they come. The collecting one goes on with "Coin", "Gem", "Energy" or
    // whatever the prize's picture is called.
    std::string openSound, dealtSound, pickSound, prizeSound, multiplySound, othersSound, collectSound;
};

// Until the player has collected it, or closed it.
Routine ShowCardPick(Ref<SceneObject> caller, CardPick pick);

}
