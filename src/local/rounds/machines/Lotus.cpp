/*
 * Deals a twist that opens lotuses on the reels, and a bonus of trains in two stages. DealTrains
 * first lets DealRespins fill the boards, which yields the length of each train, and then
 * DealTrain draws what every carriage of a train brings. The free spins found on the way are added
 * up and given as one last bonus. The bonuses therefore stand in the order of respins, trains and
 * free spins.
 */
#include <algorithm>
#include <array>

#include "local/Messages.h"
#include "local/rounds/Deal.h"

namespace Korvane::Local::Rounds {

namespace {

namespace Lotus {

constexpr int LOTUS = 12, BOARD_SIDE = 3, TRAIN_COUNT = 3;
enum CarriageType { JACKPOT, COINS, FREE_SPINS };

// All that show hide the same symbol.
void OpenLotuses(Deal& deal) {
    if (Count(deal.window, LOTUS) == 0) return;
    // Drawn once, before the loop, so that all lotuses of the window turn into the same symbol.
    // Without a lotus nothing is drawn.
    const int hidden = deal.DrawNumber("hides");
    // The list is extended and set again as a whole, which keeps the entries that are there
    // already.
    Json::List data = deal.answer["symbol_data"].Items();
    for (size_t column = 0; column < deal.window.size(); ++column)
        for (size_t row = 0; row < deal.window[column].size(); ++row) {
            if (deal.window[column][row].symbol != LOTUS) continue;
            deal.window[column][row].symbol = hidden;
            data.emplace_back(Json::Object{{"column", column}, {"row", row}, {"index", hidden}});
        }
    deal.answer.Set("symbol_data", std::move(data));
}

// Returns how many carriages each train has got, one at least. A board opens when all together reach its number.
std::array<int, TRAIN_COUNT> DealRespins(Deal& deal) {
    std::array<int, TRAIN_COUNT> lengths{};
    Json::List respins;
    int64_t total = 0, openCount = 1;
    for (int i = 0; i < deal.Number("respins"); ++i) {
        Json::List boards;
        // The number of boards is fixed for the whole respin, so a board that opens during it
        // plays from the next one on.
        while (std::ssize(boards) < openCount) {
            Json::List landed;
            for (int cell = 0; cell < BOARD_SIDE * BOARD_SIDE; ++cell) {
                // Only the last cell of a board in the last respin is forced, and only if nothing
                // has landed before. At least one carriage is thus dealt among all trains
                // together, while a single train may stay at 0.
                const bool isLastChance =
                    total == 0 && i + 1 == deal.Number("respins") && cell + 1 == BOARD_SIDE * BOARD_SIDE;
                if (!isLastChance && !deal.Happens("lands")) continue;
                const int train = deal.DrawNumber("trains");
                // Here cells run down the columns: cell 5 is column 5 / 3 = 1 and row 5 % 3 = 2.
                landed.emplace_back(
                    Json::Object{{"column", cell / BOARD_SIDE}, {"row", cell % BOARD_SIDE}, {"train_index", train}});
                ++lengths.at(train);
                ++total;
            }
            boards.emplace_back(std::move(landed));
        }
        // With numbers of 5 and 10, a total of 7 opens 1 + 1 = 2 boards.
        openCount = 1 + std::ranges::count_if(deal.rules["opens_at"].Items(),
                                              [&](const Json& at) { return Whole(at) <= total; });
        respins.emplace_back(Json::Object{{"boards", std::move(boards)}, {"open_count", openCount}});
    }
    deal.bonuses.emplace_back(
        Json::Object{{"bonus_id", deal.rules["bonus_id"]}, {"result", Json::Object{{"respin_list", respins}}}});
    return lengths;
}

// The red one may carry free spins, which it returns, and the blue one jackpots.
int DealTrain(Deal& deal, int train, int length) {
    Json::List carriages, jackpots;
    int64_t win = 0;
    int freeSpins = 0;
    // Each pass adds exactly one carriage, whatever its type, so the train ends up at its length.
    // Trains other than 1 and 2 carry coins only.
    while (std::ssize(carriages) < length) {
        if (train == 1 && deal.Happens("carries_spins")) {
            const int count = deal.DrawNumber("spins");
            carriages.emplace_back(Json::Object{{"train_type", FREE_SPINS}, {"free_spin_count", count}});
            freeSpins += count;
        } else if (train == 2 && deal.Happens("carries_jackpot")) {
            const int index = deal.DrawNumber("jackpots");
            carriages.emplace_back(Json::Object{{"train_type", JACKPOT}, {"jackpot_index", index}});
            // Jackpots go into the nested bonuses and are not part of the win, which holds the
            // coins.
            jackpots.push_back(deal.JackpotBonus(index));
        } else {
            const double bets = deal.Draw("coins");
            carriages.emplace_back(Json::Object{{"train_type", COINS}, {"coins", bets}});
            win += deal.CreditOf(bets);
        }
    }
    deal.bonuses.emplace_back(Json::Object{{"bonus_id", deal.rules["train_id"]},
                                           {"win", win},
                                           {"result", Json::Object{{"train_index", train}, {"carriages", carriages}}},
                                           {"bonuses", jackpots}});
    return freeSpins;
}

void DealTrains(Deal& deal) {
    const auto lengths = DealRespins(deal);
    int freeSpins = 0;
    // A train without carriages gets no bonus at all.
    for (int train = 0; train < TRAIN_COUNT; ++train)
        if (lengths[train] > 0) freeSpins += DealTrain(deal, train, lengths[train]);
    if (freeSpins == 0) return;
    deal.bonuses.emplace_back(Json::Object{{"bonus_id", deal.rules["free_spins_id"]},
                                           {"free_spins", Json::Object{{"like", "free"}, {"count", freeSpins}}}});
}

const Twist LOTUSES{"lotuses", OpenLotuses}, TRAINS{"lotus_trains", DealTrains};

}

}

}
