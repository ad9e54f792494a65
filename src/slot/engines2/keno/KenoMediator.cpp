/*
 * Answers questions about the current game from its ticket, with fixed values while kenoInstance
 * is unset. GetSpot checks its index against the span that GetSpots returns, so both have the same
 * limits.
 */
#include "slot/engines2/keno/KenoMediator.h"

#include "slot/engines2/keno/KenoInstance.h"

namespace RedoDoror::Keno {

KenoState KenoMediator::kenoState() const { return kenoInstance ? kenoInstance->GetState() : KenoState::Ready; }
int KenoMediator::minPickCount() const { return kenoInstance ? kenoInstance->ticket->minPickCount : 0; }
int KenoMediator::maxPickCount() const { return kenoInstance ? kenoInstance->ticket->maxPickCount : 0; }
int KenoMediator::pickCount() const { return kenoInstance ? kenoInstance->ticket->pickCount() : 0; }
int KenoMediator::hitCount() const { return kenoInstance ? kenoInstance->ticket->hitCount() : 0; }

std::span<const Ref<SpotInstance>> KenoMediator::GetSpots() const {
    if (!kenoInstance) return {};
    const TicketInstance& ticket = *kenoInstance->ticket;
    // With 8 rows and 10 columns the first 80 spots are given, even if the list holds more; a
    // shorter list is given whole.
    return std::span(ticket.spots).first(std::min<size_t>(ticket.spots.size(), ticket.row * ticket.column));
}

SpotInstance* KenoMediator::GetSpot(int index) const {
    const auto spots = GetSpots();
    return index >= 0 && index < std::ssize(spots) ? spots[index].Get() : nullptr;
}

DESCRIBE(KenoMediator, Asset)

}
