#include "core/events/ChannelBehaviour.h"
#include "core/pools/PooledObject.h"
#include "slot/machine/MachineEvents.h"

namespace ZaruDovido::Slot {

namespace {

// On what flies for one bet: a change calls it back.
class BetFlight : public ChannelBehaviour {
    OBJECT(BetFlight)

    BetFlight()
        : ChannelBehaviour(
              MachineEvents::SendCreditEvent.name,
              {{"UpdatedTotalBetCredit", [this](const EventData&) { Ref(Get<PooledObject>())->ReturnToPool(); }}}) {}
};
DESCRIBE(BetFlight, ChannelBehaviour)

}

}
