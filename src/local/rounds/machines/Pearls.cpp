/*
 * Fills bags over many spins, tips them over for a prize, or opens them into free spins with
 * treasures on the reels. TipBags leaves its prizes in a bonus, from which EmptyTipped learns
 * which bags to empty. OpenBags hands the open bags and a prize to the free spins through the
 * rules of their twist, and PutTreasures reads them there. The prize and the pearls live in the
 * series, so they carry over from spin to spin.
 */
#include <algorithm>

#include "local/Messages.h"
#include "local/rounds/Twists.h"

namespace Korvane::Local::Rounds {

namespace {

namespace Pearls {

// These are the places of the bags in the list of open ones.
enum Bag { PRIZES, DOUBLE, PEARLS };
enum Symbol { LAMP = 13, SACK, OYSTER };

// One that tips over loses what falls into it in the same spin, too.
void EmptyTipped(Deal& deal) {
    for (const Json& bonus : deal.bonuses) {
        const Json::List& prizes = bonus["result"]["prizes"].Items();
        Json::List counts = deal.Kept()["pots"].Items();
        // A prize above 0 is the mark of a bag that has tipped; the others keep their count.
        for (size_t bag = 0; bag < prizes.size(); ++bag)
            if (Whole(prizes[bag]) > 0) counts.at(bag) = 0;
        deal.Keep("pots", std::move(counts));
    }
}

// Each bag that opens adds what it holds to the free spins.
void OpenBags(Deal& deal) {
    const Json::List open = FillPots(deal);
    // The order matters: emptying after FillPots also clears what has just fallen in, and doing it
    // before the return covers spins in which no bag opens.
    EmptyTipped(deal);
    if (open.empty()) return;
    // Drawn once for the whole game; it is the worth that sacks start from.
    const int64_t prize = deal.CreditOf(deal.Draw("prizes"));
    Json rules = deal.table.machine["games"]["free"]["twists"]["pearl_treasures"];
    rules.Set("open", open);
    rules.Set("prize", prize);
    deal.bonuses.emplace_back(
        Json::Object{{"bonus_id", deal.rules["bonus_id"]},
                     {"result", Json::Object{{"open_pots", open}, {"green_scatter_prize", prize}}},
                     {"free_spins", Json::Object{{"like", "free"},
                                                 {"multiplier", open[DOUBLE] == true ? 2 : 1},
                                                 {"twists", Json::Object{{"pearl_treasures", rules}}}}}});
}

// The fullest tips over, and perhaps others: they pay at once.
void TipBags(Deal& deal) {
    Json::List counts = deal.Kept()["pots"].Items(), prizes;
    // Bags without a count yet are taken as 0, so that each has a place among the prizes. If
    // several are equally full, the first is the fullest, which is bag 0 when all are empty.
    counts.resize(deal.Number("bags"), Json(0));
    const auto fullest = std::ranges::max_element(counts, {}, Whole) - counts.begin();
    int64_t win = 0;
    for (int bag = 0; bag < std::ssize(counts); ++bag) {
        const bool tips = bag == fullest || deal.Happens("tips");
        // The 0 of a bag that stays upright must be kept in the list, as EmptyTipped goes by
        // place.
        prizes.emplace_back(tips ? deal.CreditOf(deal.Draw("gifts")) : 0);
        win += Whole(prizes.back());
    }
    deal.bonuses.emplace_back(
        Json::Object{{"bonus_id", deal.rules["bonus_id"]}, {"win", win}, {"result", Json::Object{{"prizes", prizes}}}});
}

// What lies on the reels of one free spin, in the order in which it plays.
class Treasures {
public:
    explicit Treasures(Deal& deal) : deal(deal), series(*deal.series) {
        for (int column = 0; column < std::ssize(deal.window); ++column)
            for (int row = 0; row < std::ssize(deal.window[column]); ++row) free.emplace_back(column, row);
        // Only the first spin takes the prize from the rules; later ones find what the lamps have
        // raised it to.
        if (!series.Find("prize")) series.Set("prize", deal.rules["prize"]);
    }

    // A sack pays the prize. A lamp pays too, raises the prize by that, and grants a spin.
    void PutPrizes() {
        int64_t prize = Whole(series["prize"]);
        // Sacks come before lamps, so they pay the prize as the spin found it: with a prize of 100
        // and a lamp of 50, sacks pay 100 now and 150 from the next spin on.
        for (int left = deal.DrawNumber("sacks"); left > 0; --left) Put(SACK, prize);
        const int lamps = deal.DrawNumber("lamps");
        for (int i = 0; i < lamps; ++i) {
            const int64_t credit = deal.CreditOf(deal.Draw("awards"));
            Put(LAMP, credit);
            prize += credit;
        }
        series.Set("prize", prize);
        deal.answer.Set("added_spin_count", lamps);
    }

    // An oyster has a pearl for one of the jackpots, which is won when its row is full.
    void PutPearls() {
        const Json::List& spots = deal.table.machine["enter"]["custom"]["jackpot_spots"].Items();
        Json::List pearls = series["pearls"].Items();
        pearls.resize(spots.size(), Json(0));
        for (int left = deal.DrawNumber("oysters"); left > 0; --left) {
            const int jackpot = deal.DrawJackpot("jackpots");
            // The count includes this pearl. If a row has 3 spots, the third pearl is told as 3
            // and wins, and the row is then stored as 0 to start anew.
            const int64_t count = Whole(pearls[jackpot]) + 1;
            Put(OYSTER, 0, jackpot, count);
            const bool isFull = count == Whole(spots[jackpot]);
            if (isFull) deal.bonuses.push_back(deal.JackpotBonus(jackpot));
            pearls[jackpot] = isFull ? 0 : count;
        }
        // Stored for the next spin, where the rows go on from here.
        series.Set("pearls", std::move(pearls));
    }

    void Tell() { deal.Tell("treasures", std::move(told)); }

private:
    void Put(Symbol symbol, int64_t credit, int jackpot = 0, int64_t pearls = 0) {
        const auto cell = free.begin() + deal.Below(free.size());
        // The place is copied, since erasing makes the iterator invalid. Taking it from the free
        // cells keeps two treasures from sharing one, and requires that no more are drawn than
        // there are cells.
        const auto [column, row] = *cell;
        free.erase(cell);
        deal.window[column][row] = {symbol};
        // The credit goes straight into the win of the spin; for an oyster it is 0.
        deal.win += credit;
        told.emplace_back(Json::Object{{"column", column},
                                       {"row", row},
                                       {"symbol", int{symbol}},
                                       {"credit", credit},
                                       {"jackpot_index", jackpot},
                                       {"pearls", pearls}});
    }

    Deal& deal;
    Json& series;
    std::vector<std::pair<int, int>> free;
    Json::List told;
};

void PutTreasures(Deal& deal) {
    const Json::List& open = deal.rules["open"].Items();
    Treasures treasures(deal);
    if (open.at(PRIZES) == true) treasures.PutPrizes();
    if (open.at(PEARLS) == true) treasures.PutPearls();
    treasures.Tell();
}

const Twist BAGS{"pearl_bags", OpenBags}, TIPPING{"pearl_gifts", TipBags}, TREASURES{"pearl_treasures", PutTreasures};

}

}

}
