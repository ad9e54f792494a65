#include "local/Messages.h"
#include "local/rounds/ActingRespins.h"

namespace Korvane::Local::Rounds {

namespace {

namespace Soldiers {

constexpr int BLUE_GEAR = 0, GOLD_GEAR = 1, TROPHY = 11, TROPHIES = 3;

// The general may tell of a great spin while the reels still turn. Enough gears stay for a respin of all other cells,
// which brings more of them: "gears" has the rules of that. With "enough" of them they stay on the board that grows,
// else they pay. Without those rules that board comes at once.
void LockGears(Deal& deal) {
    const bool locks = Count(deal.window, BLUE_GEAR) + Count(deal.window, GOLD_GEAR) >= deal.Number("needed");
    if ((locks || Count(deal.window, TROPHY) >= TROPHIES) && deal.Happens("omens")) deal.Tell("has_omen", true);
    if (!locks) return;
    ActingBoard board(deal, {});
    const auto columns = std::ssize(deal.window), rows = Whole(deal.rules["board"].Items().at(1));
    for (int64_t column = 0; column < columns; ++column) {
        const std::vector<Shown>& reel = deal.window[column];
        for (int64_t row = 0; row < std::ssize(reel); ++row)
            if (reel[row].symbol == BLUE_GEAR || reel[row].symbol == GOLD_GEAR)
                board.Put(static_cast<int>((rows - std::ssize(reel) + row) * columns + column), reel[row].symbol,
                          deal.DrawNumber("coins"));
    }
    if (deal.rules["gears"].IsNull()) return deal.bonuses.push_back(board.Play());

    const Json own = deal.rules;
    for (const auto& [key, value] : own["gears"].Members()) deal.rules.Set(key, value);
    ActingBoard gears(deal, {});
    gears.Take(board);
    Json bonus = gears.Play();
    deal.rules = own;
    if (gears.CountHeld() >= deal.Number("enough")) {
        board.Take(gears);
        bonus.Set("win", 0);
        bonus.Set("bonuses", Json::List(1, board.Play()));
    }
    deal.bonuses.push_back(std::move(bonus));
}

const Twist SOLDIERS{"soldiers", LockGears};

}

}

}
