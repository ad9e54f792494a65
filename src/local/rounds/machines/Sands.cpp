/*
 * Plays a whole bonus of spins on several boards ahead of time and tells it as one result. The
 * constructor reads the rules and finds from the scatters how many boards can open, and Play then
 * lays the waiting spins and spins until none are left. Each spin lands collectors and coins on
 * the open boards, and each collector adds to the win, grants spins and brings closed boards
 * nearer to opening. So the number of spins and of open boards changes while Play runs.
 */
#include <algorithm>

#include "local/Messages.h"
#include "local/rounds/Deal.h"

namespace Korvane::Local::Rounds {

namespace {

namespace Sands {

// Up to four boards whose highest row brings collectors. These pay the coins of their column, or of their whole board,
// and open the next boards, on which more spins wait.
class CollectBoards {
public:
    explicit CollectBoards(const Deal& deal)
        : deal(deal),
          columns(static_cast<int>(Whole(deal.rules["board"].Items().at(0)))),
          rows(static_cast<int>(Whole(deal.rules["board"].Items().at(1)))),
          left(deal.Number("spins")),
          given(left) {
        for (const Json& needed : deal.rules["unlocks"].Items()) missing.push_back(Whole(needed));
        // The index of the highest board that can open. Five scatters with four entries in the
        // list give 3, and one scatter gives 0, so that only the first board is played. Entry 0
        // belongs to the board that is open from the start and is never lowered.
        last = static_cast<int>(std::min<int64_t>(Count(deal.window, deal.Number("scatter")), std::ssize(missing)) - 1);
    }

    Json Play() {
        // These two keep the values from before the first spin, as the spins change left and
        // missing while the result tells where they began.
        const int first = left;
        const std::vector<int64_t> remained = missing;
        // Has to come before the spins, since a board that opens looks for its spins in this list.
        for (int board = 1; board <= last; ++board) LayWaiting(board);
        Json::List spins;
        // A spin may raise left again through Grant.
        while (left > 0) {
            --left;
            spins.push_back(Spin(spins.empty()));
        }
        return Json::Object{{"bonus_id", deal.rules["bonus_id"]},
                            {"claim", true},
                            {"win", win},
                            {"spin_count", first},
                            {"result", Json::Object{{"maximum_available_slot_machine_index", last},
                                                    {"remained_collect_count_per_slot", ListOf(remained)},
                                                    {"waiting_list", waiting},
                                                    {"board_spins", spins}}}};
    }

private:
    // From so many spins on no more are to be had.
    static constexpr int MOST_SPINS = 40;
    // Collectors from 13 to 16 take their own column, those from 17 on the whole board.
    static constexpr int PRIZE = 11, EXTRA_SPIN = 12, COLLECT = 13, ALL_COLLECT = 17;

    struct Coin {
        int column, row, symbol;
        int64_t credit = 0;
        int spins = 0;
    };

    static int64_t MultiplierOf(int collector) {
        constexpr int64_t MULTIPLIERS[] = {1, 2, 5, 10};
        // Both groups go through the same four multipliers: 13 and 17 pay once, 16 and 20 pay ten
        // times.
        return MULTIPLIERS[(collector - COLLECT) % std::size(MULTIPLIERS)];
    }

    // What is for more spins lies below the highest row, each time in another column.
    void LayWaiting(int board) {
        // Steps of two from a random column: with 5 columns and a shift of 3 they are 3, 0, 2, 4
        // and 1. They reach every column only where the number of columns is odd.
        const int count = deal.DrawNumber("waiting"), shift = deal.Below(columns);
        for (int i = 0; i < count; ++i)
            waiting.emplace_back(Json::Object{{"board", board},
                                              {"column", (shift + 2 * i) % columns},
                                              {"row", 1 + deal.Below(rows - 1)},
                                              {"spins", deal.DrawNumber("extra_spins")}});
    }

    // The first spin collects something, so that all is never for nothing.
    Json Spin(bool isFirst) {
        Json::List landings, collects;
        // A board that a collector opens during this spin joins in only from the next one. The
        // chance to land is also that of the boards open at the start.
        const int openBefore = open;
        for (int board = 0; board < openBefore; ++board) {
            std::vector<Coin> coins, collectors;
            for (int column = 0; column < columns; ++column) {
                // The middle column of the first board then has a plain collector on top and a
                // prize right below it, so this one has a target. No extra spins land in that
                // column.
                const bool isSure = isFirst && board == 0 && column == columns / 2;
                if (isSure || deal.Happens("collects"))
                    collectors.push_back({column, 0, isSure ? COLLECT : deal.DrawNumber("collectors")});
                for (int row = 1; row < rows; ++row) {
                    if (!(isSure && row == 1) && !Lands(openBefore)) continue;
                    // The limit is tested when a coin lands, but given grows only when spins are
                    // collected or a board opens.
                    if (!isSure && given < MOST_SPINS && deal.Happens("extra"))
                        coins.push_back({column, row, EXTRA_SPIN, 0, deal.DrawNumber("extra_spins")});
                    else coins.push_back({column, row, PRIZE, deal.CreditOf(deal.Draw("prizes"))});
                }
            }
            for (const auto* const landed : {&collectors, &coins})
                for (const auto& [column, row, symbol, credit, spins] : *landed)
                    landings.emplace_back(Json::Object{{"board", board},
                                                       {"column", column},
                                                       {"row", row},
                                                       {"symbol", symbol},
                                                       {"credit", credit},
                                                       {"spins", spins}});
            // Comes after all columns, as a collector of the whole board needs every coin. Coins
            // aren't used up: one that two collectors reach pays for both.
            for (const Coin& collector : collectors) collects.push_back(Collect(board, collector, coins));
        }
        return Json::Object{{"landings", landings}, {"collects", collects}, {"open", open}};
    }

    // By the number of boards that are open.
    bool Lands(int boards) const {
        // The rule is in percent, with up to two decimals: 12.5 lets 1250 of 10000 draws land.
        return deal.Below(10'000) < 100 * deal.rules["lands"].Items().at(boards - 1).Number();
    }

    // Each lowers what the closed boards still need.
    Json Collect(int board, const Coin& collector, const std::vector<Coin>& coins) {
        const int64_t times = MultiplierOf(collector.symbol);
        Json::List targets;
        for (const Coin& coin : coins) {
            if (collector.symbol < ALL_COLLECT && coin.column != collector.column) continue;
            win += coin.credit * times;
            Grant(coin.spins * times);
            targets.emplace_back(Json::Object{{"column", coin.column},
                                              {"row", coin.row},
                                              {"credit", coin.credit * times},
                                              {"spins", coin.spins * times}});
        }
        // One collector counts for every closed board at once, not only for the next.
        for (int i = open; i <= last; ++i) missing[i] = std::max<int64_t>(0, missing[i] - 1);
        // Boards open strictly in order, and several may open at once. If boards 1 and 2 need 3
        // and 5, the third collector opens board 1 and leaves 2 for board 2. The waiting spins are
        // granted without the collector's multiplier.
        for (; open <= last && missing[open] == 0; ++open)
            for (const Json& each : waiting)
                if (each["board"] == open) Grant(Whole(each["spins"]));
        return Json::Object{{"board", board}, {"column", collector.column}, {"targets", targets}};
    }
    void Grant(int64_t spins) {
        left += static_cast<int>(spins);
        given += static_cast<int>(spins);
    }

    const Deal& deal;
    const int columns, rows;
    // given starts as a copy of left, so left must stay declared before it.
    int left, given, open = 1, last = 0;
    int64_t win = 0;
    std::vector<int64_t> missing;  // collectors, until each board opens
    Json::List waiting;            // spins on the closed ones
};

void DealBoards(Deal& deal) { deal.bonuses.push_back(CollectBoards(deal).Play()); }

const Twist COLLECT_BOARDS{"collect_boards", DealBoards};

}

}

}
