#pragma once

#include "graph/Blackboard.h"
#include "slot/engine/records/SymbolAttribute.h"
#include "slot/engine/symbols/BaseSymbol.h"
#include "slot/machine/MachineFeature.h"
#include "slot/machine/bonus/JackpotPopup.h"

namespace ZaruDovido::Slot {

// Pays the results that have a "jackpotIndex": its symbols name it, its board blinks, a popup counts it up, and it is
// claimed.
class JackpotBonus : public MachineFeature {
    OBJECT(JackpotBonus)

    Ref<JackpotPopup> popup;
    SymbolAttribute trigger{};  // of the symbols that win it, if any do

    Routine PlayBonus() override;
    bool ComesFirst() const override { return trigger != SymbolAttribute(); }

    // The next result that isn't played, which is from now on. Throws std::runtime_error where none is left.
    Ref<Blackboard> TakeNext() const;
    // Inside the bonus that is open.
    Routine Pay(Ref<Blackboard> result);
    // Shows and reports it, for who books it himself. Throws std::out_of_range for a jackpot that the machine lacks.
    Routine Present(int jackpotIndex, int64_t credit, int64_t later = 0);
    // Lets a symbol win as the jackpot that it has won.
    void Reveal(BaseSymbol& symbol, int jackpotIndex) const;

    void OnEnable() override { current = this; }
    // In which the open machine writes the name of a jackpot, wherever that stands; none for another text.
    static std::optional<Color> FindColor(const std::string& text);

private:
    std::vector<std::string> names;  // of the machine's jackpots, once they are asked for
    static inline Ref<JackpotBonus> current;
};

}
