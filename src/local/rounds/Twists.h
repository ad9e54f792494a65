#pragma once

#include "local/rounds/Pays.h"
#include "local/rounds/Rounds.h"

// Rules by which what has landed in earlier spins bends a later one. docs/content.md lists them.
namespace Korvane::Local::Rounds {

// A spin whose reels have stopped, before its wins are counted.
struct Deal {
    Table table;
    int64_t bet;
    Json* series;  // what the free spins that it belongs to remember; none in the base game
    const Json::List &strips, &stops;
    Window& window;
    Json& answer;
    Json::List bonuses = {};  // that it wins by a twist, each a feature and its round in one
};

// The twists are rules by their names.
void Twist(const Json& twists, Deal& deal);
// The frames that are kept for each bet.
void TellFrames(Table table, Json& answer);

}
