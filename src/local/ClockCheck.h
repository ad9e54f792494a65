#pragma once

#include <cstdint>

namespace Korvane::Local {

class Store;

// Whether the machine's clock can be right, and what becomes of a start of the game at which it wasn't.
//
// One with an empty battery begins with an old date, by which all that the player has had already would be due once
// more. He has played later than that, so the time goes on from there until the clock is ahead of it again.
//
// A leap ahead may be true: then he was away, and finds all that has ended meanwhile. If the next start is before it
// again, it was wrong, and all is as he had left it; unless he has played by that date, as what he has won is his.
// Once the days go on from there it was true. So is a clock that stays behind for a day.
class ClockCheck {
public:
    explicit ClockCheck(Store& store);

    // What the time goes on from, as the program starts. 0 for a clock that may be right.
    int64_t FindBeginning(int64_t now);
    // What time it is at a request, before its changes are saved.
    void Note(int64_t now, bool hasPlayed);

private:
    void Save() const;

    Store& store;
    int64_t last = 0;     // when he was here last
    int64_t before = 0;   // and before the leap to there; 0 without one
    int64_t doubted = 0;  // the first date that wasn't believed; 0 for a clock that was
};

}
