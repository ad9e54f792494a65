/*
 * Checks how PokerPayTable ranks hands, once over the whole deck and once on rules with wild cards
 * and kickers. The first test loads the table from the content folder, deals the possible hands
 * one after the other, and compares both the totals and the single ranks with those of
 * RankJacksOrBetter. The second writes its own small table, in which a hand may fit several ranks,
 * and also checks which places are hit.
 */
#include "slot/engines2/cards/PokerPayTable.h"

#include <gtest/gtest.h>

#include <fstream>
#include <sstream>

#include "TestFolders.h"
#include "local/features/games/VideoPoker.h"

namespace RedoDoror {

namespace {

void ReadRanks(PokerPayTable& table, const std::string& json) {
    Content content("test");
    table.Load(json, content);
}

}

TEST(PokerPayTableTest, AllHandsHaveTheKnownCountsAndTheServersRanks) {
    PokerPayTable table;
    std::ifstream file(InProject("content/machines/poker/Jacks Or Better.json"));
    ReadRanks(table, (std::stringstream() << file.rdbuf()).str());
    const CardAssets assets;

    std::array<int, 10> counts{};
    int differences = 0;
    std::array<int64_t, 5> indices;
    std::array<CardInfo, 5> hand;
    // Deals recursively, and takes itself as an argument because a lambda can't name itself. Each
    // place starts behind the card before it, so a hand comes up in one order only: 52 * 51 * 50 *
    // 49 * 48 / 120 = 2,598,960 hands.
    const auto deal = [&](const auto& deal, size_t place, int from) -> void {
        if (place == hand.size()) {
            const int rank = table.Evaluate(hand).paytableIndex;
            // Hands without a prize have rank -1 and go to slot 0.
            ++counts[rank + 1];
            // Differences are counted and compared once at the end, rather than with a check for
            // each of the millions of hands. Both sides must number the cards alike, as they get
            // the same index.
            differences += rank != Korvane::Local::RankJacksOrBetter(indices);
            return;
        }
        for (int index = from; index < 52; ++index) {
            hand[place] = assets.cards[indices[place] = index];
            deal(deal, place + 1, index + 1);
        }
    };
    deal(deal, 0, 0);
    EXPECT_EQ(counts, (std::array{2'062'860, 4, 36, 624, 3'744, 5'108, 10'200, 54'912, 123'552, 337'920}));
    EXPECT_EQ(differences, 0);
}

TEST(PokerPayTableTest, WildCardsAndKickers) {
    PokerPayTable table;
    ReadRanks(table, R"({"ranks": [
        {"flush": true, "straight": {"enabled": true, "royal": true, "natural": true}},
        {"flush": true, "straight": {"enabled": true, "royal": true}},
        {"pair": {"enabled": true, "kind": [4], "include": [1], "with": [2, 3, 4]}},
        {"pair": {"enabled": true, "kind": [3, 2]}},
        {"pair": {"enabled": true, "kind": [3]}}]})");
    constexpr int WILD = 0;
    // The natural royal flush also fits rank 1, but the earlier rank wins. Four aces with a 3 hit
    // all five places, as the kicker belongs to the rank. With a king instead they fall to the
    // rank for three of a kind, and still all four aces are hit. In 8 2 wild 8 5 places 0, 2 and 3
    // count, which reads 01101.
    const struct {
        std::array<int, 5> numbers;  // all of one suit
        int rank;
        const char* hits;  // the last card first
    } cases[] = {
        {{10, 11, 12, 13, 1}, 0, "11111"}, {{10, WILD, 12, 13, 1}, 1, "11111"}, {{1, 1, 3, 1, 1}, 2, "11111"},
        {{1, 1, 13, 1, 1}, 4, "11011"},    {{8, 8, WILD, 5, 5}, 3, "11111"},    {{8, 2, WILD, 8, 5}, 4, "01101"},
        {{12, 13, 1, 2, 3}, -1, "00000"},
    };
    for (const auto& [numbers, rank, hits] : cases) {
        std::vector<CardInfo> hand;
        for (const int number : numbers)
            hand.push_back({.number = number, .mask = number == WILD ? SymbolAttribute::Wild : SymbolAttribute()});
        const auto match = table.Evaluate(hand);
        EXPECT_EQ(match.paytableIndex, rank) << hits;
        EXPECT_EQ(match.hits, PokerPayTable::Places(hits));
    }
}

}
