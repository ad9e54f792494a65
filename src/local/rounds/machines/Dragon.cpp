/*
 * Plays a bonus on a board of five columns where eggs pile up and full rows are paid and removed.
 * Play makes one first step and then respins; each Step lands eggs, collects full rows and opens
 * further rows, in that order. The columns, the open rows and the silver still needed carry over
 * from step to step, while win and jackpots add up for the result. DealEggs makes a new board for
 * each try until one has won or the tries run out.
 */
#include <algorithm>

#include "local/Messages.h"
#include "local/rounds/Deal.h"

namespace Korvane::Local::Rounds {

namespace {

namespace Dragon {

constexpr int COLUMNS = 5, ROWS = 7, FIRST_ROWS = 3, RESPINS = 3, SILVER_FOR_A_ROW = 15;
constexpr int GOLD = 11, SILVER = 12;                    // the symbols
// Other coins are places in the rule "coins": those below 12 pay bets, and 12 is jackpot 0, 13
// jackpot 1 and so on.
constexpr int SILVER_EGG = -1, FIRST_JACKPOT_COIN = 12;  // coins
// Bounds the search for a winning board; if none is found, the last one is dealt as it is.
constexpr int MOST_DRAWS = 50;

// Eggs land, fall to the bottom of their columns, and are collected where they fill whole rows. So many rows multiply
// what they are worth. Silver ones open further rows.
class Board {
public:
    explicit Board(Deal& deal) : deal(deal), silverNeeded(deal.Number("silver_needed")) {}

    Json Play() {
        const int silverAtFirst = silverNeeded;
        Json::List steps{Step("first", true)};
        // What the first step collects is told apart from the steps, so it is taken out before the
        // step's own entry is cleared.
        const Json gift = steps[0]["win_symbol_positions"];
        steps[0].Set("win_symbol_positions", Json());
        // Only a step that collects rows brings back all three respins; eggs that merely land
        // don't. ENDLESS bounds the steps whatever the luck.
        for (int left = RESPINS; left > 0 && steps.size() < ENDLESS;) {
            steps.push_back(Step("lands", false));
            left = steps.back()["win_symbol_positions"].IsNull() ? left - 1 : RESPINS;
        }
        return Json::Object{{"bonus_id", deal.rules["bonus_id"]},
                            {"win", win},
                            {"result", Json::Object{{"silver_eggs_needed", silverAtFirst},
                                                    {"initial_win_symbol_positions", gift},
                                                    {"steps", steps}}},
                            {"bonuses", jackpots}};
    }
    // Jackpots are not part of win, so they are asked for separately.
    bool HasWon() const { return win > 0 || !jackpots.empty(); }

private:
    // What opens the board is no part of the gift that the first step is.
    Json Step(std::string_view chance, bool isFirst) {
        const int before = openRows;
        // Silver has no use once every row is open, and the first step has none either.
        const Json eggs = Land(chance, !isFirst && openRows < ROWS);
        // Columns have no gaps, so the shortest one tells how many rows are full: heights of 2, 3,
        // 1, 4 and 1 make one.
        const auto fullRows = std::ranges::min(columns, {}, &std::vector<int>::size).size();
        Json step = Json::Object{{"eggs", eggs}, {"initial_expand_type", before - FIRST_ROWS}};
        if (fullRows > 0) step.Set("win_symbol_positions", Collect(fullRows));
        // Silver beyond what was needed counts towards the next row: with 1 needed and 2
        // collected, -1 becomes 14 and one row opens. These rows take eggs from the next step on.
        for (; silverNeeded <= 0 && openRows < ROWS; ++openRows) silverNeeded += SILVER_FOR_A_ROW;
        step.Set("final_expand_type", openRows - FIRST_ROWS);
        return step;
    }

    // Row 6 is the lowest. Each free open row has one chance, upwards from the top of the pile. An
    // egg is told where it lands, but is held at the next place of its column: in an empty column,
    // one that lands in row 4 becomes the lowest.
    Json::List Land(std::string_view chance, bool hasSilver) {
        Json::List eggs;
        for (int column = 0; column < COLUMNS; ++column)
            for (int row = ROWS - 1 - static_cast<int>(columns[column].size()), top = ROWS - openRows; row >= top;
                 --row)
                if (deal.Happens(chance)) {
                    const int coin = hasSilver && deal.Happens("silver") ? SILVER_EGG : DrawCoin();
                    columns[column].push_back(coin);
                    eggs.emplace_back(Json::List{column, row, coin});
                }
        return eggs;
    }
    int DrawCoin() const {
        const auto weightOf = [](const Json& coin) { return Whole(coin.Items().at(1)); };
        return static_cast<int>(DrawPlace(deal.table, deal.rules["coins"].Items(), weightOf));
    }

    Json::List Collect(size_t fullRows) {
        Json::List eggs;
        for (int column = 0; column < COLUMNS; ++column) {
            std::vector<int>& held = columns[column];
            for (size_t i = 0; i < fullRows; ++i) {
                Json egg = Json::Object{{"column", column}, {"row", ROWS - 1 - i}};
                Pay(egg, held[i], static_cast<int64_t>(fullRows));
                eggs.push_back(std::move(egg));
            }
            // What lay above the collected rows moves down to the bottom, as place 0 is the lowest
            // row.
            held.erase(held.begin(), held.begin() + static_cast<ptrdiff_t>(fullRows));
        }
        return eggs;
    }
    // The egg tells its plain worth, while win gets it multiplied: a coin of 2 bets in 3 full rows
    // adds the credit of 2 bets three times. Silver pays nothing and only lowers what is needed.
    void Pay(Json& egg, int coin, int64_t times) {
        egg.Set("symbol_type", coin == SILVER_EGG ? SILVER : GOLD);
        if (coin == SILVER_EGG) {
            --silverNeeded;
        } else if (coin < FIRST_JACKPOT_COIN) {
            const double bets = deal.rules["coins"].Items()[coin].Items()[0].Number();
            egg.Set("coin", bets);
            win += deal.CreditOf(bets) * times;
        } else {
            PayJackpot(egg, coin - FIRST_JACKPOT_COIN, times);
        }
    }
    // One that the bet can't win is the best of those that it can.
    void PayJackpot(Json& egg, int jackpot, int64_t times) {
        while (jackpot > 0 && !deal.IsOpenJackpot(jackpot)) --jackpot;
        // The jackpot is taken once, and the rows multiply just the award.
        const int64_t worth = deal.TakeJackpot(jackpot), award = worth * times;
        egg.Set("coin", worth);
        egg.Set("is_jackpot", true);
        egg.Set("jackpot_index", jackpot);
        jackpots.emplace_back(
            Json::Object{{"bonus_id", deal.rules["jackpot_bonus_id"]},
                         {"claim", true},
                         {"win", award},
                         {"result", Json::Object{{"jackpot_index", jackpot}, {"jackpot_award_amount", award}}}});
    }

    Deal& deal;
    std::vector<std::vector<int>> columns = std::vector<std::vector<int>>(COLUMNS);  // coins, from the bottom
    int openRows = FIRST_ROWS, silverNeeded;
    int64_t win = 0;
    Json::List jackpots;
};

// One that would pay nothing is played again.
void DealEggs(Deal& deal) {
    // A board that has taken a jackpot counts as won, so none that is dropped had taken one.
    Json bonus;
    bool hasWon = false;
    for (int i = 0; i < MOST_DRAWS && !hasWon; ++i) {
        Board board(deal);
        bonus = board.Play();
        hasWon = board.HasWon();
    }
    deal.bonuses.push_back(std::move(bonus));
}

const Twist EGGS{"dragon_eggs", DealEggs};

}

}

}
