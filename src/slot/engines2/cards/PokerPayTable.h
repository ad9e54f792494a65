#pragma once

#include <bitset>

#include "slot/engines2/cards/Cards.h"

namespace RedoDoror {

// Cards of equal numbers. Wild cards count only for the first group.
struct PairComparer {
    RECORD(PairComparer)

    bool enabled = false;
    std::vector<int> kind;     // the size of the group, and of a second one
    std::vector<int> include;  // the numbers that the first may have, if not any
    std::vector<int> with;     // numbers of which one has to be there besides
};

struct StraightComparer {
    RECORD(StraightComparer)

    bool enabled = false;
    bool royal = false;    // from ten to ace
    bool natural = false;  // without a wild card
};

// What a hand needs for a rank: its groups, or else flush and straight.
struct RankComparer {
    RECORD(RankComparer)

    std::string name;
    PairComparer pair;
    bool flush = false;
    StraightComparer straight;
};

class PokerPayTable : public Asset {
    OBJECT(PokerPayTable)

    std::vector<RankComparer> ranks;  // the best first

    using Places = std::bitset<32>;  // in a hand
    struct Match {
        int paytableIndex = -1;
        Places hits;  // the cards that make the rank
    };
    // The first rank that the hand has. It allocates nothing.
    Match Evaluate(std::span<const CardInfo> hand) const;

    // That of the open game.
    static const PokerPayTable& Current();
};

}
