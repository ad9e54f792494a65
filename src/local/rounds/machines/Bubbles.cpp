/*
 * Puts square bubbles of different sizes on a board and drops coins, which pay inside a bubble.
 * Float builds a Board, whose constructor takes the largest size from the scatters in the window
 * and places bubbles that don't overlap. LandCoins then counts the cells of each bubble that stay
 * without a coin, and TellBubbles gives a further prize to large bubbles where that count is 0.
 * Both add to the same win, so they have to run in this order and before the bonus reads it.
 */
#include <algorithm>

#include "local/Messages.h"
#include "local/rounds/Deal.h"

namespace Korvane::Local::Rounds {

namespace {

namespace Bubbles {

constexpr int SMALLEST_LARGE = 2, LARGEST = 4, MOST_TRIES = 200;

struct Bubble {
    int column, row, size;  // its lowest cell on the left

    // Rows count downwards and a bubble reaches up from its row: at column 1, row 3 and size 2 it
    // covers columns 1 to 2 and rows 2 to 3.
    bool Covers(int x, int y) const { return x >= column && x < column + size && y <= row && y > row - size; }
    // Bubbles that only touch don't meet: two of size 2 fit side by side at columns 0 and 2.
    bool Meets(const Bubble& other) const {
        return column < other.column + other.size && other.column < column + size && row - size < other.row &&
               other.row - other.size < row;
    }
};

std::vector<Bubble> Place(const Deal& deal, int columns, int rows, int largest) {
    std::vector<Bubble> placed;
    const int count = deal.DrawNumber("bubbles");
    // One that meets an earlier bubble is dropped and costs a try, so a crowded board ends with
    // fewer bubbles than drawn and not in an endless loop.
    for (int tries = 0; std::ssize(placed) < count && tries < MOST_TRIES; ++tries) {
        const int size = std::min({largest, rows, deal.DrawNumber("sizes")});
        // The row is that of the lowest cell and starts at size - 1: with 5 rows and size 2 it is
        // 1 to 4.
        const Bubble drawn{deal.Below(columns - size + 1), size - 1 + deal.Below(rows - size + 1), size};
        if (std::ranges::none_of(placed, [&](const Bubble& each) { return each.Meets(drawn); }))
            placed.push_back(drawn);
    }
    return placed;
}

struct Prize {
    int jackpot;  // or -1
    int64_t credit;
};

// The rule lists bets, and below 0 the jackpots from -1 on. One that this bet can't win is so many bets instead.
Prize DrawPrize(const Deal& deal, std::string_view rule, double instead, bool isWon = true) {
    const double bets = deal.Draw(rule);
    if (bets >= 0) return {-1, deal.CreditOf(bets)};
    // -1 stands for jackpot 0, -2 for jackpot 1.
    const int jackpot = static_cast<int>(-bets) - 1;
    if (!deal.IsOpenJackpot(jackpot)) return {-1, deal.CreditOf(instead)};
    // A coin that doesn't pay still names its jackpot, but must not take it.
    return {jackpot, isWon ? deal.TakeJackpot(jackpot) : 0};
}

// All that it may be, as coins name it.
Json::List ListPrizes(const Deal& deal, std::string_view rule, double instead) {
    Json::List prizes;
    for (const Json& each : deal.rules[rule].Items()) {
        const double bets = each.Items().at(0).Number();
        const bool isClosed = bets < 0 && !deal.IsOpenJackpot(static_cast<int>(-bets) - 1);
        if (Json prize = isClosed ? instead : bets; std::ranges::count(prizes, prize) == 0) prizes.push_back(prize);
    }
    return prizes;
}

// A board with bubbles, on which coins land.
class Board {
public:
    // More scatters bring larger bubbles.
    explicit Board(const Deal& deal) : deal(deal) {
        const int64_t extra = Count(deal.window, deal.Number("scatter")) - deal.Number("needed");
        // Just enough scatters allow size 2, one more allows 3, and from two more on it is 4.
        largest = std::clamp(SMALLEST_LARGE + static_cast<int>(extra), SMALLEST_LARGE, LARGEST);
        bubbles = Place(deal, columns, rows, largest);
        for (const Bubble& bubble : bubbles) full.push_back(bubble.size >= SMALLEST_LARGE && deal.Happens("fills"));
        missing.resize(bubbles.size());
    }

    // They pay where a bubble is. The first one holds a coin, so that all is never for nothing.
    Json::List LandCoins() {
        Json::List coins;
        for (int column = 0; column < columns; ++column)
            for (int row = 0; row < rows; ++row) {
                const auto over =
                    std::ranges::find_if(bubbles, [&](const Bubble& each) { return each.Covers(column, row); });
                const size_t place = over - bubbles.begin();
                const bool isIn = place < bubbles.size(),
                           isFirst = place == 0 && over->column == column && over->row == row;
                // A bubble marked as full gets a coin in each of its cells; elsewhere the chance
                // decides.
                if (!isFirst && !(isIn && full[place]) && !deal.Happens("lands")) {
                    if (isIn) ++missing[place];
                    continue;
                }
                const auto [jackpot, credit] = DrawPrize(deal, "coins", 1, isIn);
                if (isIn) win += credit;
                coins.emplace_back(
                    Json::Object{{"column", column}, {"row", row}, {"jackpot_index", jackpot}, {"credit", credit}});
            }
        return coins;
    }

    // A large one that is full of coins becomes a machine of its own.
    Json::List TellBubbles() {
        Json::List told;
        for (size_t i = 0; i < bubbles.size(); ++i) {
            const auto [column, row, size] = bubbles[i];
            Json bubble = Json::Object{{"position", Json::Object{{"column", column}, {"row", row}}}, {"size", size}};
            // Chance alone may fill a bubble too, so the cells without a coin decide here and not
            // the mark in full.
            if (size >= SMALLEST_LARGE && missing[i] == 0) {
                const std::string rule = "prizes_" + std::to_string(size);
                const auto [jackpot, credit] = DrawPrize(deal, rule, size);
                win += credit;
                bubble.Set("machine", Json::Object{{"jackpot_index", jackpot},
                                                   {"credit", credit},
                                                   {"prizes", ListPrizes(deal, rule, size)}});
            }
            told.push_back(std::move(bubble));
        }
        return told;
    }

    int largest = 0;
    int64_t win = 0;

private:
    const Deal& deal;
    // Members are set in the order they are declared, so deal has to stay above these, which read
    // it.
    const int columns = static_cast<int>(Whole(deal.rules["board"].Items().at(0))),
              rows = static_cast<int>(Whole(deal.rules["board"].Items().at(1)));
    std::vector<Bubble> bubbles;
    std::vector<bool> full;
    std::vector<int> missing;  // coins, in each of them
};

void Float(Deal& deal) {
    Board board(deal);
    const Json::List coins = board.LandCoins(), told = board.TellBubbles();
    deal.bonuses.emplace_back(Json::Object{
        {"bonus_id", deal.rules["bonus_id"]},
        {"claim", true},
        {"win", board.win},
        {"result", Json::Object{{"largest", board.largest}, {"bubble_list", told}, {"coin_list", coins}}}});
}

const Twist BUBBLES{"bubbles", Float};

}

}

}
