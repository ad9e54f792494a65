#include <algorithm>

#include "local/Messages.h"
#include "local/rounds/ActingRespins.h"

namespace Korvane::Local::Rounds {

namespace {

namespace Dynamite {

enum Symbol { SCATTER = 10, EMPTY, NUGGET, LOW_CHEST = 15, HIGH_CHEST = 17 };
constexpr int COLUMNS = 5, SPOT_ROWS = 3;  // above the reels, and at first above the open rows of the board

// What is found is kept at each bet in the spots above the reels: its symbol and its credit.
class Spots {
public:
    explicit Spots(Deal& deal) : deal(deal), spots(deal.Kept()["spots"].Items()) {
        spots.resize(COLUMNS * SPOT_ROWS, Json(Json::List{int{EMPTY}, 0}));
    }

    // Those that are free spin with the reels.
    void Spin() {
        Json::List filled;
        for (int spot = 0; spot < std::ssize(spots); ++spot) {
            if (SymbolAt(spot) != EMPTY || !deal.Happens("finds")) continue;
            if (deal.Happens("chests")) Set(spot, LOW_CHEST + deal.DrawNumber("tiers"), 0);
            else Set(spot, NUGGET, deal.CreditOf(deal.Draw("nuggets")));
            filled.push_back(Tell(spot));
        }
        if (!filled.empty()) deal.Tell("filled", std::move(filled));
    }

    // Now and then dynamite doubles nuggets, and makes greater chests.
    void Upgrade() {
        if (!deal.Happens("throws")) return;
        Json::List upgraded;
        for (int spot = 0; spot < std::ssize(spots); ++spot) {
            const int64_t symbol = SymbolAt(spot);
            if (symbol == EMPTY || symbol == HIGH_CHEST || !deal.Happens("hits")) continue;
            if (symbol == NUGGET) Set(spot, NUGGET, 2 * CreditAt(spot));
            else Set(spot, symbol + 1, 0);
            upgraded.push_back(Tell(spot));
        }
        if (!upgraded.empty()) deal.Tell("upgraded", std::move(upgraded));
    }

    // All of them go to the board, whose rows must be opened to win them.
    void MoveTo(ActingBoard& board) {
        for (int spot = 0; spot < std::ssize(spots); ++spot) {
            if (SymbolAt(spot) == EMPTY) continue;
            board.Put(spot, static_cast<int>(SymbolAt(spot)), CreditAt(spot));
            Set(spot, EMPTY, 0);
        }
    }

    void Keep() const { deal.Keep("spots", spots); }

private:
    int64_t SymbolAt(int spot) const { return Whole(spots[spot].Items().at(0)); }
    int64_t CreditAt(int spot) const { return Whole(spots[spot].Items().at(1)); }
    void Set(int spot, int64_t symbol, int64_t credit) { spots[spot] = Json::List{symbol, credit}; }

    Json Tell(int spot) const { return Json::List{spot, SymbolAt(spot), CreditAt(spot)}; }

    Deal& deal;
    Json::List spots;  // row by row
};

// Each scatter shows what it is worth on the board, where it stays. Its place among the coins lets it follow the bet.
void PutScatters(const Deal& deal, ActingBoard& board) {
    const Json::List& coins = deal.rules["coins"].Items();
    const auto weightOf = [](const Json& coin) { return Whole(coin.Items().at(1)); };
    Json::List data;
    for (int column = 0; column < COLUMNS; ++column)
        for (int row = 0; row < std::ssize(deal.window[column]); ++row) {
            if (deal.window[column][row].symbol != SCATTER) continue;
            const size_t index = DrawPlace(deal.table, coins, weightOf);
            const int64_t credit = deal.CreditOf(coins[index].Items()[0].Number());
            data.emplace_back(Json::Object{{"column", column}, {"row", row}, {"index", index}, {"credit", credit}});
            board.Put((SPOT_ROWS + row) * COLUMNS + column, NUGGET, credit);
        }
    deal.answer.Set("symbol_data", std::move(data));
}

void Mine(Deal& deal) {
    Spots spots(deal);
    spots.Spin();
    spots.Upgrade();
    const int64_t scatters = Count(deal.window, SCATTER);
    const bool isBought = deal.rules.Find("is_bought");
    if (scatters > deal.Number("scatters") || isBought)
        for (const auto& [key, value] : deal.rules["super"].Members()) deal.rules.Set(key, value);
    ActingBoard board(deal, {});
    PutScatters(deal, board);
    if (scatters >= deal.Number("scatters")) {
        if (!isBought) spots.MoveTo(board);  // else they wait for the next one
        deal.bonuses.push_back(board.Play());
    }
    spots.Keep();
}

const Twist MINE{"dynamite", Mine};

}

}

}
