/*
 * Deals a bonus of respins over four boards of coins, and a twist that turns whole reels wild.
 * DealRespins drives one Boards object in a fixed order: Begin lays out the coins of the reels,
 * Play runs the respins and Bonus adds up the open boards. Each batch of coins goes through Place
 * and then Tell, which recounts how many boards are open. ExpandWilds works on the window alone
 * and shares no state with the boards.
 */
#include <algorithm>
#include <map>

#include "local/Messages.h"
#include "local/rounds/Deal.h"

namespace Korvane::Local::Rounds {

namespace {

namespace Koi {

constexpr int WILD = 0, BOARDS = 4, COLUMNS = 5, ROWS = 3, CELLS = COLUMNS * ROWS;

// Coins land on all four boards, but only those pay that have opened by the number of coins.
class Boards {
public:
    explicit Boards(Deal& deal) : deal(deal), coins(BOARDS) {}

    // The coins of the reels lie on the first board, with the worth that they have shown.
    void Begin() {
        Json::List lying;
        for (const Json& each : deal.answer["symbol_data"].Items()) {
            const double bets = deal.rules["values"].Items().at(Whole(each["index"])).Number();
            // Cells are numbered row by row: row 2, column 3 is 2 * 5 + 3 = 13, which Place turns
            // back into column 13 % 5 = 3 and row 13 / 5 = 2.
            lying.push_back(Place(0, static_cast<int>(Whole(each["row"]) * COLUMNS + Whole(each["column"])), bets));
        }
        Tell(std::move(lying));
    }

    void Play() {
        for (int left = deal.Number("respins"); left > 0 && HasFree();) {
            Json::List landed;
            bool isReset = false;
            for (int board = 0; board < BOARDS; ++board)
                for (int cell = 0; cell < CELLS; ++cell) {
                    if (coins[board].contains(cell) || !deal.Happens("lands")) continue;
                    landed.push_back(Place(board, cell, deal.Draw("coins")));
                    // Here open is still the number from before this respin, as Tell changes it
                    // only after the loops. A coin behind a lock so restores the respins only if
                    // it helps to open a board.
                    isReset = isReset || board < open;
                }
            const int before = open;
            Tell(std::move(landed));
            left = isReset || open > before ? deal.Number("respins") : left - 1;
        }
    }

    Json Bonus() const {
        int64_t win = 0;
        Json::List jackpots;
        for (int board = 0; board < open; ++board) {
            for (const auto& [cell, coin] : coins[board])
                win += coin.jackpot < 0 ? coin.credit : deal.TakeJackpot(coin.jackpot);
            // A board with all 15 cells taken brings the "full" jackpot on top of its coins.
            if (coins[board].size() == CELLS) jackpots.push_back(deal.JackpotBonus(deal.Number("full")));
        }
        return Json::Object{{"bonus_id", deal.rules["bonus_id"]},
                            {"win", win},
                            {"result", Json::Object{{"cash_symbol", deal.rules["symbol"]}, {"respin_list", respins}}},
                            {"bonuses", jackpots}};
    }

private:
    struct Coin {
        int jackpot;  // or -1
        int64_t credit;
    };

    // Below 0 are the jackpots, from -1 on. What lands behind a lock may never be won.
    Json Place(int board, int cell, double bets) {
        // Bets of -1 become jackpot 0 and -3 jackpot 2, while 0 and more give -1 and are paid as
        // credit.
        const int jackpot = bets < 0 ? static_cast<int>(-bets) - 1 : -1;
        const int64_t credit = jackpot < 0 ? deal.CreditOf(bets) : deal.WorthOfJackpot(jackpot);
        coins[board][cell] = {jackpot, credit};
        return Json::List{board, cell % COLUMNS, cell / COLUMNS, jackpot, credit};
    }

    void Tell(Json::List landed) {
        size_t count = 0;
        // Coins on closed boards count too: with needs of 10, 20 and 30, twenty coins open 1 + 2 =
        // 3 boards. No more than three needs may be reached, because open bounds the loops over
        // the four boards.
        for (const auto& each : coins) count += each.size();
        const auto isReached = [&](const Json& needed) { return Whole(needed) <= static_cast<int64_t>(count); };
        open = 1 + static_cast<int>(std::ranges::count_if(deal.table.machine["coins_to_open"].Items(), isReached));
        respins.emplace_back(Json::Object{{"coins", std::move(landed)}, {"open_count", open}});
    }

    bool HasFree() const {
        // Closed boards are left out, so play ends when the open ones are full, even with respins
        // left.
        return std::any_of(coins.begin(), coins.begin() + open, [](const auto& each) { return each.size() < CELLS; });
    }

    Deal& deal;
    std::vector<std::map<int, Coin>> coins;  // by board and cell
    int open = 1;
    Json::List respins;
};

void DealRespins(Deal& deal) {
    Boards boards(deal);
    boards.Begin();
    boards.Play();
    deal.bonuses.push_back(boards.Bonus());
}

void ExpandWilds(Deal& deal) {
    Json::List expanded;
    for (int column = 0; column < std::ssize(deal.window); ++column) {
        auto& reel = deal.window[column];
        if (std::ranges::count(reel, WILD, &Shown::symbol) == 0) continue;
        for (Shown& shown : reel) shown = {WILD};
        expanded.emplace_back(column);
    }
    if (!expanded.empty()) deal.Tell("expanded_reels", std::move(expanded));
}

const Twist RESPINS{"koi_respins", DealRespins}, WILDS{"expanding_wilds", ExpandWilds};

}

}

}
