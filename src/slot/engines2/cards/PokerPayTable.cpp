/*
 * Finds the rank of a hand, with wild cards taken into account. Evaluate sorts the cards once into
 * sets of places by number and suit, then tests the ranks in order and stops at the first that
 * matches. A rank with a pair rule is decided by its groups alone, any other by flush and
 * straight. When several fit, the order of the ranks decides.
 */
#include "slot/engines2/cards/PokerPayTable.h"

namespace RedoDoror {

namespace {

using Places = PokerPayTable::Places;

// Where the cards of each number lie. The ace is both 1 and 14.
class SortedHand {
public:
    explicit SortedHand(std::span<const CardInfo> hand) {
        for (size_t place = 0; place < hand.size(); ++place) {
            const CardInfo& card = hand[place];
            all.set(place);
            if (HasFlags(card.mask, SymbolAttribute::Wild)) {
                // A wild card enters neither count, so its own number and suit play no part.
                wilds.set(place);
            } else {
                byNumber.at(card.number).set(place);
                ++bySuit.at(card.suit);
            }
        }
        // Straights can use the ace at either end, while the group searches run from 14 down to 2
        // and so meet it once.
        byNumber[ACE] = byNumber[1];
    }

    std::optional<Places> Match(const RankComparer& rank) const {
        if (rank.pair.enabled) return FindGroups(rank.pair);
        // Wild cards join the largest suit: three of one suit and two wild cards make five.
        if (rank.flush && CountWilds() + std::ranges::max(bySuit) < RUN) return {};
        if (!rank.straight.enabled) return all;
        const int top = FindTopOfStraight();
        if (top == 0 || (rank.straight.royal && top != ACE) || (rank.straight.natural && wilds.any())) return {};
        return all;
    }

private:
    static constexpr int ACE = 14, RUN = 5;

    int CountWilds() const { return static_cast<int>(wilds.count()); }
    int Count(int number) const { return static_cast<int>(byNumber.at(number).count()); }
    static int High(int number) { return number == 1 ? ACE : number; }

    // The highest that the wild cards can complete, or 0.
    int FindTopOfStraight() const {
        for (int top = ACE; top >= RUN; --top) {
            // A top of 14 looks at 10 to 14, and a top of 5 at 1 to 5 with the ace low. Each
            // number without a card costs a wild card. In a hand of five, a pair leaves more gaps
            // than there are wild cards, so it cannot pass.
            const auto run = std::span(byNumber).subspan(top - RUN + 1, RUN);
            if (std::ranges::count_if(run, &Places::none) <= CountWilds()) return top;
        }
        return 0;
    }

    std::optional<Places> FindGroups(const PairComparer& pair) const {
        const int size = pair.kind.at(0);
        for (int first = ACE; first >= 2; --first) {
            if (Count(first) + CountWilds() < size) continue;
            const bool isAllowed = pair.include.empty() || std::ranges::count(pair.include, first, High) > 0;
            // A number that is not listed passes only if the wild cards fill the group by
            // themselves.
            if (!isAllowed && CountWilds() < size) continue;
            // Without a second group this is the first again, which changes nothing in the steps
            // below.
            const int second = pair.kind.size() > 1 ? FindSecondGroup(first, pair.kind[1]) : first;
            if (second == 0) continue;
            const auto kicker = std::ranges::find_if(
                pair.with, [&](int number) { return number != first && number != second && Count(number) > 0; }, High);
            if (!pair.with.empty() && kicker == pair.with.end()) continue;
            // All wild cards count as hits, even those that the group did not need.
            return wilds | byNumber[first] | byNumber[second] | (pair.with.empty() ? Places() : byNumber[*kicker]);
        }
        return {};
    }

    int FindSecondGroup(int first, int size) const {
        // Leaves the wild cards out, as they went to the first group: two kings, a wild card and
        // two fours make three kings and two fours.
        for (int number = ACE; number >= 2; --number)
            if (number != first && Count(number) >= size) return number;
        return 0;
    }

    std::array<Places, ACE + 1> byNumber;
    std::array<int, 4> bySuit{};
    Places wilds, all;
};

}

// If no rank fits, the index is -1 and no place is set.
PokerPayTable::Match PokerPayTable::Evaluate(std::span<const CardInfo> hand) const {
    const SortedHand sorted(hand);
    for (size_t i = 0; i < ranks.size(); ++i)
        if (const auto hits = sorted.Match(ranks[i])) return {static_cast<int>(i), *hits};
    return {};
}

const PokerPayTable& PokerPayTable::Current() {
    return *Ref(CustomCardData::Instance()->payTable->Cast<PokerPayTable>());
}

DESCRIBE_RECORD(PairComparer, FIELDS(enabled, kind, include, with))
DESCRIBE_RECORD(StraightComparer, FIELDS(enabled, royal, natural))
DESCRIBE_RECORD(RankComparer, FIELDS(name, pair, flush, straight))
DESCRIBE(PokerPayTable, Asset, FIELDS(ranks))

}
