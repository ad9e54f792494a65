#include "local/features/Seasons.h"

#include <fmt/core.h>

#include "wire/messages/Common.h"

namespace Korvane::Local {

bool Seasons::Settle(const std::optional<EventInfo>& event) const {
    const bool goesOn = event && event->id == running;
    if (!goesOn) CloseEnded(event);
    if (!event) return false;
    const bool isNew = !goesOn && TurnTo(*event);
    running = event->id;
    End() = event->endTimestamp;
    if (std::exchange(IsClosed(), false) && !isNew && reopen) reopen();
    return isNew;
}

bool Seasons::TurnTo(const EventInfo& event) const {
    constexpr int PLACES = 4;
    int64_t& oldest = call.player.Count(name + "/aside", PLACES - 1);
    int64_t found = oldest;
    bool isNew = true;
    const auto nameOf = [this](int64_t place) { return fmt::format("{}/aside/{}", name, place); };
    const auto turn = [&](int64_t place) {
        const std::string aside = nameOf(place);
        std::swap(running, call.player.Number(aside + "/event"));
        std::swap(End(), call.player.Number(aside + "/end"));
        std::swap(IsClosed(), call.player.Number(aside + "/closed"));
        exchange(aside + "/");
    };
    for (int64_t place = 0; place < PLACES; ++place) {
        const int64_t id = call.player.Number(nameOf(place) + "/event");
        if (id == event.id) found = place, isNew = false;
        if (id == 0 || id == event.id) continue;
        turn(place);
        CloseEnded(event);
        turn(place);
    }
    turn(found);
    if (isNew) {
        if (running != 0 && !IsClosed()) close();  // it gives its place away
        oldest = (oldest + 1) % PLACES;
    }
    return isNew;
}

// An older save doesn't say when the season ends. As the ids of events grow with the time, a later one tells that it is
// over.
bool Seasons::IsOver(const std::optional<EventInfo>& event) const {
    return End() > 0 ? End() <= call.now : event && event->id > running;
}

void Seasons::CloseEnded(const std::optional<EventInfo>& event) const {
    if (running != 0 && IsOver(event) && !std::exchange(IsClosed(), true)) close();
}

}
