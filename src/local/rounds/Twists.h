#pragma once

#include "local/rounds/Deal.h"

// Twists by which what has landed in earlier spins bends a later one. docs/content.md lists them.
namespace Korvane::Local::Rounds {

// Each symbol that lands goes into the pot of its kind, which it may open. The rule "pots" names them, and "all_pots"
// one that goes into all. What a pot has got so far is kept for the bet. One with "places" counts only those that fill
// one, by the chance "fills", and opens at the latest with the last place. Returns for each whether it opens; nothing
// where none does.
Json::List FillPots(Deal& deal);

}
