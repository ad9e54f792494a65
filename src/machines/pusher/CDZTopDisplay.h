#pragma once

#include "core/events/ChannelBehaviour.h"
#include "engine/motion/animator/Animator.h"
#include "slot/machine/show/Flights.h"

namespace ZaruDovido::Slot::CDZ {  // pusher

// A place over each reel, which lights up as a coin stops there.
class CDZTopDisplay : public SlotChannelBehaviour {
    OBJECT(CDZTopDisplay)

    std::vector<Ref<Animator>> places;  // with the flag "IsLit", and "Win"
    Ref<FlightPool> flights;

    CDZTopDisplay();
    // Shows the prize that they have become, and sends it to the table.
    Routine Collect(Ref<Picture> prize, Ref<SceneObject> table);
};

}
