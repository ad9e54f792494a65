#pragma once

#include <span>

#include "local/Feature.h"
#include "wire/messages/Game.h"

// The cards of a play at the poker tables. Five are dealt. Two of them may show a badge: then those that make the hand
// stay, and the others are dealt again, a few times. Another one may be a bonus card, which brings a pick of prizes.
namespace Korvane::Local {

// Cards are (number - 1) * 4 + suit, as at the video poker, and besides them:
constexpr int64_t JOKER = 52, BONUS_CARD = 53;

struct JudgedHand {
    PokerHand rank = PokerHand::NONE;
    std::vector<bool> hits;  // the cards that make it
};
// The best that the joker can make of the others.
JudgedHand JudgeHand(std::span<const int64_t> cards);

// Prizes grow with the tickets that are staked. A test may leave a wish in "poker/wish": the "cards" that come next,
// and how many "reflips" or which "bonus" there is.
VuzerOzuzeviFlipResult DealFlip(Call& call, int64_t tickets);

}
