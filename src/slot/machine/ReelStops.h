#pragma once

#include "slot/machine/ReelWindow.h"

namespace ZaruDovido::Slot {

// Stops the reels that spin one after the other, with suspense where it is due; all at once when the player presses.
// The cells of a board that are expected come last.
Routine StopInTurn(Ref<ReelWindow> window);

}
