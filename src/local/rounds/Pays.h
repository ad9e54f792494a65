#pragma once

#include <vector>

#include "engine/base/Json.h"

// What the reels of a machine show, and what that pays.
namespace Korvane::Local::Rounds {

using Engine::Json;

struct Shown {
    int symbol = -1;  // none above a reel that is shorter than the others
    int64_t multiplier = 1;
};
using Window = std::vector<std::vector<Shown>>;  // by reel and row

// A strip is a text with a digit for each symbol: 0 to 9, then a to z.
inline int SymbolOf(char digit) { return digit <= '9' ? digit - '0' : digit - 'a' + 10; }
// Shorter reels end at the same row as the tallest, and that at the last row of the grid.
Window Show(const Json::List& strips, const Json::List& heights, const Json::List& stops, int64_t gridRows = 0);
int64_t Count(const Window& window, int64_t symbol);
// Of any of these symbols, from the left up to the first reel that has none.
int64_t CountFromLeft(const Window& window, const Json::List& symbols);

// A machine's "lines" are texts with a row for each reel, or how many of the usual ones for five reels of three rows.
// Without any it pays by ways.
Json::List LinesOf(const Json& machine);
// Those, and after them the "line_sets" of its other windows.
Json::List LineSetsOf(const Json& machine);
// By symbol: the pays for one of a kind, two and so on. The machine's "pays" leave out the zeros in front.
Json::List PayTableOf(const Json& machine);
// The run from the left, or the wilds that lead it where they pay more.
int64_t PayLine(const Json& machine, const Window& window, std::string_view rows, int64_t wildFactor = 1);
// The cells, by reel and row, with which ways pay.
std::vector<std::vector<bool>> FindWaysThatPay(const Json& machine, const Window& window);
// In bets of a line. The game, which is the machine or its free spins, may name a "line_set" and a "wild_factor".
int64_t Pay(const Json& machine, const Window& window, const Json& game = {});

}
