/*
 * Checks two parts of the league rules without a running game: how the rows and dividing lines of
 * a ranking are laid out, and which ranks earn a medal for each kind of trophy.
 */
#include <gtest/gtest.h>

#include "blackboard/Boards.h"
#include "club/leagues/ClubLeagueRankList.h"
#include "club/trophies/Trophies.h"

namespace Korvane {

struct LeagueRulesTest : testing::Test, Boards {
    LeagueRulesTest() {
        Blackboard* board = &main;
        for (const char* const step : {"values", "club", "LEAGUE"})
            board = BlackboardUtils::GetOrCreateBlackboard(board, step);
        // Holds promotion at tier 13 for every unit: the one in tier 13 with its own limit of 20
        // still has nobody going up.
        BlackboardQueryUtils::ClubLeagueMaxTier.Set(13);
    }
};

TEST_F(LeagueRulesTest, TheLinesOfARankingStandBetweenItsZones) {
    const std::pair<LeagueUnit, std::string_view> cases[] = {{{5, 1, 4, 13}, "++^==v--"}, {{0, 1, 4, 0}, "++^===="},
                                                             {{13, 1, 4, 20}, "====v--"}, {{7, 1, 4, 7}, "====v--"},
                                                             {{5, 1, 2, 13}, "++^----"},  {{}, "======"}};
    for (const auto& [unit, expected] : cases) {
        std::string rows;
        // A club becomes + when it rises, = when it stays and - when it falls. For {5, 1, 4, 13},
        // ranks 0 and 1 rise and 4 and 5 fall, which gives ++^==v--.
        for (const auto& [type, rank] : ArrangeLeagueRanks(unit, 6))
            rows += type == ClubLeagueRankCellType::Club ? "-=+"[unit.GetNextTier(rank) - unit.tier + 1]
                                                         : " ^v"[static_cast<int>(type)];
        EXPECT_EQ(rows, expected) << "in tier " << unit.tier;
    }
}

TEST_F(LeagueRulesTest, EachKindOfTrophyHasItsOwnMedalRanks) {
    const auto medalsOf = [](TrophiesType type) {
        std::string medals;
        // Rank -1 fills the first character, so .GSBB means gold at rank 0, silver at 1 and bronze
        // at 2 and 3.
        for (int rank = -1; rank <= 8; ++rank)
            medals += "GSB."[static_cast<int>(ClubTrophySimpleInfo{type, 5, rank}.GetMedal())];
        return medals;
    };
    EXPECT_EQ(medalsOf(TrophiesType::LEAGUE), ".GSBB.....");
    EXPECT_EQ(medalsOf(TrophiesType::CHALLENGE), "......BSG.");
    EXPECT_EQ(medalsOf(TrophiesType::POKER_MASTERS), "..........");
    BlackboardUtils::SetOrCreateValue(&main, "isVuzerOzuzeviTrophyTabEnabled", true);
    EXPECT_EQ(medalsOf(TrophiesType::POKER_MASTERS), "..GSB.....");
}

}
