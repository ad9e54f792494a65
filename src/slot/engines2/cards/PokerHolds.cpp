/*
 * Chooses the cards to keep by trying each non-empty choice of them against a table of estimated
 * worths. FindTraits turns a choice into flags, and an entry of the table applies when the count
 * is equal and its flags are all present. ChooseHolds starts from what wins already and gives that
 * up only for something worth strictly more.
 */
#include "slot/engines2/cards/PokerHolds.h"

namespace RedoDoror {

namespace {

using Places = PokerPayTable::Places;

enum Trait : unsigned { Suited = 1, Equal = 2, Run = 4, OpenRun = 8, Royal = 16, High = 32 };

// Cards that win nothing yet, and what they bring on average, in bets.
struct Hope {
    size_t count;
    unsigned traits;
    float worth;
};
// The best matching entry counts, so their order has no influence.
constexpr Hope HOPES[] = {
    {4, Suited | Royal, 18}, {4, Suited | Run, 3.5f},  {3, Suited | Royal, 1.4f}, {4, Suited, 1.1f}, {2, Equal, 0.8f},
    {4, OpenRun, 0.7f},      {2, Suited | High, 0.6f}, {3, Suited | Run, 0.55f},  {2, High, 0.5f},   {1, High, 0.47f}};

unsigned FindTraits(std::span<const CardInfo> hand, Places held) {
    constexpr int TEN = 10, JACK = 11, ACE = 14;
    std::bitset<ACE + 1> numbers;
    std::bitset<4> suits;
    int lowest = ACE, highest = 0;
    for (size_t place = 0; place < hand.size(); ++place) {
        if (!held[place]) continue;
        const int number = hand[place].number == 1 ? ACE : hand[place].number;
        numbers.set(number);
        suits.set(hand[place].suit);
        lowest = std::min(lowest, number);
        highest = std::max(highest, number);
    }
    unsigned traits = (suits.count() == 1 ? Suited : 0) | (numbers.count() == 1 ? Equal : 0);
    // A repeated number rules out a straight, so the traits below are left out.
    if (numbers.count() < held.count()) return traits;
    if (highest - lowest < 5) traits |= Run;
    // 5, 6, 8, 9 span 4 and make a Run, with only the 7 to fill it; 5, 6, 7, 8 span 3 and can grow
    // at either end. With an ace on top there is no higher end.
    if (highest - lowest < 4 && highest < ACE) traits |= OpenRun;
    if (lowest >= TEN) traits |= Royal;
    if (lowest >= JACK) traits |= High;
    return traits;
}

}

Places ChooseHolds(std::span<const CardInfo> hand, Places winning, int64_t pay) {
    // A win that leaves cards to exchange counts half as much again: a pair that pays 1 is worth
    // 1.5, which three royal cards of a suit at 1.4 do not beat, but four at 18 do.
    const float mayGrow = winning.count() < hand.size() ? 1.5f : 1;
    Places best = winning;
    float worth = mayGrow * static_cast<float>(pay);
    // Holding nothing is not tried, as it is the result anyway when nothing wins and no hope fits.
    for (unsigned long mask = 1; mask < 1ul << hand.size(); ++mask) {
        const Places held(mask);
        const unsigned traits = FindTraits(hand, held);
        for (const Hope& hope : HOPES)
            if (hope.worth > worth && hope.count == held.count() && (traits & hope.traits) == hope.traits) {
                best = held;
                worth = hope.worth;
            }
    }
    return best;
}

}
