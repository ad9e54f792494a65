/*
 * Deals nine hands from one deck with a joker, ranks them and chooses as the first hand one that
 * about the wished number of others beat. Rank tries the joker as each card and leaves the judging
 * to RankWithoutJoker. The comparisons depend on the order of PokerScratcherWinType, in which a
 * smaller value ranks higher. PrintPoker puts the cards and then the prizes, and
 * PrintMultipliedPoker adds a multiplier to the same card.
 */
#include <set>

#include "local/features/scratchers/CardPrinter.h"
#include "wire/messages/Game.h"

// Eight hands play against the first one. Each that ranks higher wins its prize.
namespace Korvane::Local {

namespace {

using enum PokerScratcherWinType;
// The highest ordinary card is 12 * 4 + 3 = 51, so 52 is free for the joker.
constexpr int HANDS = 9, HAND = 5, WILD = 52;
using Hand = std::array<int, HAND>;  // a card is its number times 4 and its suit; aces are 0

// The card itself is counted, so a card of the hand gives at least 1.
int CountNumber(const Hand& hand, int card) {
    return static_cast<int>(std::ranges::count(hand, card / 4, [](int each) { return each / 4; }));
}

// The joker must have been replaced before, or it would count as a number of its own.
PokerScratcherWinType RankWithoutJoker(const Hand& hand) {
    std::multiset<int> counts;
    std::set<int> numbers, suits;
    for (const int card : hand) {
        numbers.insert(card / 4);
        suits.insert(card % 4);
        // One entry for each card and not for each number: a full house gives 2, 2, 3, 3, 3.
        counts.insert(CountNumber(hand, card));
    }
    const int most = *counts.rbegin();
    // Needs the joker, as the deck has four cards of a number.
    if (most == 5) return FIVE_OF_A_KIND;
    if (most == 4) return FOUR_OF_A_KIND;
    if (most == 3) return counts.contains(2) ? FULL_HOUSE : THREE_OF_A_KIND;
    // Two pairs give 1, 2, 2, 2, 2, so four entries of 2. A single pair gives two of them.
    if (most == 2) return counts.count(2) == 4 ? TWO_PAIRS : ONE_PAIR;
    // From here on the five numbers differ. The ace is 0, so the straight from ten to ace isn't a
    // run and needs its own test.
    const bool isFlush = suits.size() == 1, isHigh = numbers == std::set{0, 9, 10, 11, 12};
    // Five different numbers that span 4 leave no gap, as in 3, 4, 5, 6, 7.
    const bool isStraight = isHigh || *numbers.rbegin() - *numbers.begin() == HAND - 1;
    if (isFlush && isStraight) return isHigh ? ROYAL_FLUSH : STRAIGHT_FLUSH;
    return isFlush ? FLUSH : isStraight ? STRAIGHT : HIGH_CARD;
}

struct RankedHand {
    PokerScratcherWinType type = HIGH_CARD;
    std::array<bool, HAND> counts{};  // the cards that make it
};

RankedHand Rank(const Hand& hand) {
    Hand best = hand;
    RankedHand ranked;
    // Equals HAND if there is no joker, since the search then ends behind the last card.
    const auto joker = std::ranges::find(hand, WILD) - hand.begin();
    if (joker == HAND) {
        ranked.type = RankWithoutJoker(hand);
    } else {
        // Cards that the hand already holds are tried too, which makes five of a kind possible.
        // Among equal results the first one stays.
        for (int card = 0; card < WILD; ++card) {
            Hand tried = hand;
            tried[joker] = card;
            if (const PokerScratcherWinType type = RankWithoutJoker(tried); type < ranked.type) {
                ranked.type = type;
                best = tried;
            }
        }
    }
    const bool isOfNumbers =
        ranked.type == FIVE_OF_A_KIND || ranked.type == FOUR_OF_A_KIND || ranked.type >= THREE_OF_A_KIND;
    // Counted in the best hand, so that the joker is marked along with the cards that it matches.
    // In a flush, a straight or a full house all five cards count.
    for (int i = 0; i < HAND; ++i) ranked.counts[i] = !isOfNumbers || CountNumber(best, best[i]) > 1;
    return ranked;
}

}

void PrintPoker(CardPrinter& printer) {
    std::vector<int> deck = printer.DrawNumbers(WILD + 1, WILD + 1);
    std::vector<std::pair<Hand, RankedHand>> hands(HANDS);
    // The whole deck is drawn, and its first 45 cards are dealt. Card 12 goes to hand 2, place 2.
    // Drawn numbers begin at one, cards at zero.
    for (int i = 0; i < HANDS * HAND; ++i) hands[i / HAND].first[i % HAND] = deck[i] - 1;
    for (auto& [hand, ranked] : hands) ranked = Rank(hand);

    // The first hand is the one that as many beat as are to win, or nearly so.
    const std::vector<bool> wins = printer.ChooseWins(HANDS - 1);
    const auto wished = std::ranges::count(wins, true);
    // How far the number of hands that beat this one is from the wished number. If three are to
    // win, a hand that two others beat misses by 1. Equal ranks don't beat each other.
    const auto missed = [&](const auto& dealer) {
        return std::abs(
            std::ranges::count_if(hands, [&](const auto& each) { return each.second.type < dealer.second.type; }) -
            wished);
    };
    // The rank moves with its hand, as both are in one pair.
    std::iter_swap(hands.begin(), std::ranges::min_element(hands, {}, missed));

    std::vector<int64_t> prizes;
    for (const auto& [hand, ranked] : hands) {
        for (int i = 0; i < HAND; ++i) printer.Put(PLAYING_CARD + hand[i], ranked.counts[i], CARD_BACK);
        // False for the first hand, which can't beat itself. It still gets an entry in each list,
        // and its prize is left out below.
        const bool won = ranked.type < hands[0].second.type;
        printer.card.pokerWinTypeList.push_back(ranked.type);
        printer.card.pokerWinList.push_back(won);
        prizes.push_back(printer.GetPrize(won));
        if (won) printer.Pay(prizes.back());
    }
    for (size_t i = 1; i < prizes.size(); ++i) printer.PutPrize(prizes[i]);
    printer.card.scratcherInfo = ScratcherInfoPokerDefault{.numScratchArea = HANDS * HAND};
}

void PrintMultipliedPoker(CardPrinter& printer) {
    PrintPoker(printer);
    printer.PutMultiplier();
    // Replaces the info that PrintPoker has set.
    printer.card.scratcherInfo = ScratcherInfoPokerMultiplier{.numScratchArea = HANDS * HAND};
}

}
