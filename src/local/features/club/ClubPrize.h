#pragma once

#include "local/features/club/Clubs.h"

// What the end of an event or a week brings the player in the news of his club. If only the date was wrong, that goes
// on: the news is taken back, and what he has had of it by then is left out at the real end.
namespace Korvane::Local {

class ClubPrize {
public:
    // The record goes with the event's.
    ClubPrize(Call& call, const std::string& record) : call(call), kept(call.player.Document(record)) {}

    // What he hasn't had yet of so much.
    int64_t GetRest(int64_t amount) const { return std::max<int64_t>(amount - Whole(kept["paid"]), 0); }
    void Post(const ClubRecord& club, ClubFeedType type, AnyMessage content, int64_t amount) const;
    void TakeBack() const;
    // For the next event.
    void Forget() const { kept = {}; }

private:
    Call& call;
    Json& kept;
};

}
