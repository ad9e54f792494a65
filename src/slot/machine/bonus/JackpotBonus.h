#pragma once

#include "graph/Blackboard.h"
#include "slot/engine/records/SymbolAttribute.h"
#include "slot/machine/MachineFeature.h"
#include "slot/machine/show/MachinePopups.h"

namespace ZaruDovido::Slot {

// Pays the results that have a "jackpotIndex": its board blinks, a popup counts it up, and it is claimed.
class JackpotBonus : public MachineFeature {
    OBJECT(JackpotBonus)

    Ref<MachinePopup> popup;
    std::vector<Color> colors;  // of their names, from the smallest; it has no other jackpots
    SymbolAttribute trigger{};  // of the symbols that win it, if any do

    Routine PlayBonus() override;

    // The next result that isn't played, which is from now on. Throws std::runtime_error where none is left.
    Ref<Blackboard> TakeNext() const;
    // Inside the bonus that is open.
    Routine Pay(Ref<Blackboard> result);
    // Only the show, for who books it himself. Throws std::out_of_range for a jackpot that the machine lacks.
    Routine Present(int jackpotIndex, int64_t credit);

private:
    Routine BlinkBoard(int jackpotIndex);
    Routine ShowPopup(int jackpotIndex, int64_t credit);
};

}
