/*
 * Checks which cards ChooseHolds keeps, first on chosen hands and then by what it wins over many
 * dealt ones. The fixture loads the pay table from the content folder. Evaluate ranks a hand, Pay
 * turns that rank into a prize, and ChooseHolds takes the hand, the hits and the prize and returns
 * one bit for each place to keep.
 */
#include "slot/engines2/cards/PokerHolds.h"

#include <gtest/gtest.h>

#include <fstream>
#include <sstream>

#include "TestFolders.h"
#include "engine/base/Random.h"

namespace RedoDoror {

class PokerHoldsTest : public testing::Test {
protected:
    PokerHoldsTest() {
        std::ifstream file(InProject("content/machines/poker/Jacks Or Better.json"));
        Content content("test");
        table.Load((std::stringstream() << file.rdbuf()).str(), content);
    }

    int64_t Pay(std::span<const CardInfo> hand) const {
        // Prizes by rank, the best first, so their order must be that of the ranks in the loaded
        // table. A rank of -1 has no prize.
        constexpr int64_t PAYOUTS[] = {800, 50, 25, 6, 5, 4, 3, 2, 1};
        const int rank = table.Evaluate(hand).paytableIndex;
        return rank < 0 ? 0 : PAYOUTS[rank];
    }
    std::string Choose(std::span<const CardInfo> hand) const {
        // The string has 32 digits with the highest bit first. Cutting off 27 leaves places 4 to
        // 0, so holding the first two cards reads 00011.
        return ChooseHolds(hand, table.Evaluate(hand).hits, Pay(hand)).to_string().substr(27);
    }

    PokerPayTable table;
    CardAssets assets;
};

TEST_F(PokerHoldsTest, KeepsWhatPaysOrMayPayMore) {
    // Card 36 is a ten of suit 0, as 36 / 4 + 1 = 10. The fifth hand is a flush already, which
    // pays 5, but it is broken up for the chance of a royal flush at 800.
    const struct {
        std::array<int, 5> cards;  // (number - 1) * 4 + suit
        const char* held;          // the last card first
    } CASES[] = {
        {{36, 37, 4, 10, 23}, "00011"},   // a low pair
        {{0, 1, 36, 10, 23}, "00011"},    // a high one
        {{4, 12, 20, 32, 1}, "01111"},    // four of a suit
        {{0, 48, 44, 40, 5}, "01111"},    // four of a royal flush
        {{0, 48, 44, 40, 20}, "01111"},   // the same within a flush
        {{13, 16, 23, 26, 50}, "01111"},  // an open straight
        {{4, 13, 22, 35, 49}, "10000"},   // a king alone
        {{4, 13, 22, 27, 35}, "00000"},   // nothing
        {{0, 1, 2, 48, 49}, "11111"},     // a full house
    };
    for (const auto& [cards, held] : CASES) {
        std::vector<CardInfo> hand;
        for (const int card : cards) hand.push_back(assets.cards[card]);
        EXPECT_EQ(Choose(hand), held) << cards[0] << " " << cards[1] << " " << cards[2];
    }
}

TEST_F(PokerHoldsTest, LosesLittle) {
    constexpr int HANDS = 200'000;
    // A fixed seed makes the sum the same from run to run, so the bound below can't fail by
    // chance.
    Random::Seed(1);
    std::vector<CardInfo> deck = assets.cards;
    int64_t won = 0;
    for (int round = 0; round < HANDS; ++round) {
        // Shuffles just the ten places that a round can use: five for the hand and five to draw
        // from. The deck needn't be sorted again, since a shuffle may start from whatever order
        // the last one left.
        for (int place = 0; place < 10; ++place) std::swap(deck[place], deck[Random::Range(place, 52)]);
        std::vector<CardInfo> hand(deck.begin(), deck.begin() + 5);
        const auto held = ChooseHolds(hand, table.Evaluate(hand).hits, Pay(hand));
        // A discard at place 2 is replaced by deck[7]. As each place has its own spare card, no
        // card can occur twice in a hand.
        for (size_t place = 0; place < hand.size(); ++place)
            if (!held[place]) hand[place] = deck[5 + place];
        won += Pay(hand);
    }
    EXPECT_GT(static_cast<double>(won) / HANDS, 0.9);
}

}
