#pragma once

#include "local/Feature.h"

// What a player has in a season that begins anew with each event of a type, such as his level and the pass that he has
// bought. A season is over once its end has passed, not when another one shows up, as a wrong date does that too: the
// last few are put aside, and one that runs again goes on as he left it. Weeks are seasons too.
namespace Korvane::Local {

struct Seasons {
    // Closes what is over, and turns to the season of the event that runs, if there is one. Returns whether that is new
    // to him: then the feature begins with nothing.
    bool Settle(const std::optional<EventInfo>& event) const;

    Call& call;
    const std::string name;  // of the records; "/end" behind it is that of the season
    int64_t& running;        // the id of the event whose season stands in these
    // Exchanges them with those whose names begin so.
    const std::function<void(const std::string& aside)> exchange;
    // Sends what is left of one that is over. If the clock was wrong then, it comes again, with what has come since.
    const std::function<void()> close;
    // For that one, as it goes on: takes back what only its end brings.
    const std::function<void()> reopen = nullptr;

private:
    bool TurnTo(const EventInfo& event) const;
    bool IsOver(const std::optional<EventInfo>& event) const;
    void CloseEnded(const std::optional<EventInfo>& event) const;
    int64_t& End() const { return call.player.Number(name + "/end"); }
    int64_t& IsClosed() const { return call.player.Number(name + "/closed"); }
};

}
