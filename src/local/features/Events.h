#pragma once

#include "local/Feature.h"
#include "wire/messages/Common.h"

// The timed events. Each file of the catalogue may have "events", which run for ever or begin anew every so many hours:
//
//     "events": [{"hours": 24, "info": {"id": 7, "type": "EXP_MULTIPLY", "constraints": {...}}}]
//
// Those of "promotions.json" take turns. All ids are below 1000; each round of one has an id of its own.
namespace Korvane::Local {

// Throws std::runtime_error for an event that lacks what its type needs, or has the id of another one.
void CheckEvents(const Catalogue& catalogue);

MessageList<EventInfo> GetRunningEvents(Call& call);
// The first that runs of a type.
std::optional<EventInfo> FindEvent(Call& call, EventInfoType type);
// What that multiplies by; 100 without one.
int64_t GetEventNumerator(Call& call, EventInfoType type);

// A player who buys, wins or collects gets what his screen shows, and that has an event for a moment longer than it
// runs. These have those that ended less than a minute ago too.
MessageList<EventInfo> GetShownEvents(Call& call);
// The one that a request names. None for 0; refuses what is no longer shown.
std::optional<EventInfo> FindShownEvent(Call& call, EventInfoType type, int id);
int64_t GetShownNumerator(Call& call, EventInfoType type, int id);

// One for the player alone, from now until its end.
void StartEvent(Call& call, EventInfo event);
// The first of those that runs and fits, to be changed. Null without one.
EventInfo* FindOwnEvent(Call& call, const std::function<bool(const EventInfo&)>& fits);

}
