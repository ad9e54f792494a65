/*
 * Opens a bonus when pots are filled, and plays it on one board or on two at once. DrawStart
 * gathers the coins that both boards begin with, PlayBoard puts them down and plays, and Join
 * merges the second result into the first. LightRockets changes the rule "board" before each play,
 * so the order of these steps matters.
 */
#include <algorithm>
#include <map>

#include "local/Messages.h"
#include "local/rounds/ActingRespins.h"
#include "local/rounds/Twists.h"

namespace Korvane::Local::Rounds {

namespace {

namespace Firework {

// Its place in the list of open pots.
constexpr int DOUBLE = 1;  // the pot that opens a second board

using Start = std::map<int64_t, double>;  // bets, by cell

// What the rockets carry stays where they have landed, and more of it joins them.
Start DrawStart(const Deal& deal) {
    const auto columns = std::ssize(deal.window), rows = std::ssize(deal.window[0]);
    // Cells count row by row. Draws that hit a taken cell change nothing and are repeated until
    // "first" cells are filled, so there must be at least that many. More rockets than that all
    // stay.
    Start start;
    for (const Json& rocket : deal.answer["symbol_data"].Items())
        start[Whole(rocket["row"]) * columns + Whole(rocket["column"])] =
            deal.rules["values"].Items().at(Whole(rocket["index"])).Number();
    while (std::ssize(start) < deal.Number("first")) start.try_emplace(deal.Below(columns * rows), deal.Draw("coins"));
    return start;
}

// Moves the start down by firstCell: with 5 columns and 3 rows, cell 7 goes to 22 on the lower
// board and stays 7 on the upper one.
Json PlayBoard(Deal& deal, const Json::List& open, const Start& start, int64_t firstCell) {
    ActingBoard board(deal, open);
    for (const auto& [cell, bets] : start) board.PutCoin(static_cast<int>(firstCell + cell), bets);
    return board.Play();
}

Json::List Append(const Json& some, const Json& others) {
    Json::List all = some.Items();
    all.insert(all.end(), others.Items().begin(), others.Items().end());
    return all;
}

// Two boards play at the same time, each with its own luck. What happens after a respin goes by its kind, the upper
// board first.
void Join(Json& bonus, const Json& other) {
    bonus.Set("win", Whole(bonus["win"]) + Whole(other["win"]));
    const Json::List& others = other["respins"].Items();
    Json::List respins = bonus["respins"].Items();
    // The shorter play gets empty respins, so that both can be joined one by one.
    respins.resize(std::max(respins.size(), others.size()), Json::List());
    for (size_t i = 0; i < others.size(); ++i) respins[i] = Append(respins[i], others[i]);
    bonus.Set("respins", std::move(respins));
    bonus.Set("bonuses", Append(bonus["bonuses"], other["bonuses"]));
    Json::List acts = Append(other["acts"], bonus["acts"]);
    // The sort must be stable: among acts of the same respin and effect, those of the upper board
    // were put first and stay there.
    std::ranges::stable_sort(acts, {},
                             [](const Json& act) { return std::pair(Whole(act["respin"]), Whole(act["effect"])); });
    bonus.Set("acts", std::move(acts));
}

void LightRockets(Deal& deal) {
    const Json::List open = FillPots(deal);
    if (open.empty()) return;
    const bool isDouble = open[DOUBLE] == true;
    const Start start = DrawStart(deal);
    const auto columns = std::ssize(deal.window), rows = std::ssize(deal.window[0]);
    // Twice as high, as this play uses the lower half; the upper half is played below on a board
    // of its own.
    deal.rules.Set("board", Json::List{columns, 2 * rows, rows});
    Json bonus = PlayBoard(deal, open, start, columns * rows);
    if (isDouble) {
        deal.rules.Set("board", Json::List{columns, rows});
        Join(bonus, PlayBoard(deal, open, start, 0));
        bonus.Set("open_rows", 2 * rows);
    }
    bonus.Set("result", Json::Object{{"open_pots", open}, {"boards", isDouble ? 2 : 1}});
    deal.bonuses.push_back(std::move(bonus));
}

const Twist POTS{"firework_pots", LightRockets};

}

}

}
