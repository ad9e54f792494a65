#include "local/features/Seasons.h"

#include "wire/messages/Common.h"

namespace Korvane::Local {

// It is over once its end has passed. An older save doesn't say when that is.
bool Seasons::Settle(const std::optional<EventInfo>& event) const {
    int64_t &end = call.player.Number(name + "/end"), &isClosed = call.player.Number(name + "/closed");
    const bool isOver = end > 0 && end <= call.now, isNew = event && (event->id != running || isOver);
    if (running != 0 && (isOver || isNew) && !std::exchange(isClosed, true)) close();
    if (!event) return false;
    running = event->id;
    end = event->endTimestamp;
    isClosed = false;
    return isNew;
}

}
