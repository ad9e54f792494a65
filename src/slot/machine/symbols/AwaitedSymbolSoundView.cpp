#include "slot/engine/sound/views/StopSymbolSoundViews.h"
#include "slot/engine/symbols/BaseSymbol.h"
#include "slot/machine/symbols/SymbolTable.h"

namespace ZaruDovido::Slot {

namespace {

// Leaves out the kinds of which no number wins a feature: they have sounds of their own.
class AwaitedSymbolSoundView : public StopSymbolPerReelSoundView {
    OBJECT(AwaitedSymbolSoundView)

protected:
    std::optional<int> FindSound(const BaseSymbol& symbol) override {
        if (SymbolTable::Current().Of(symbol.symbolIndex()).awaited == 0) return std::nullopt;
        return StopSymbolPerReelSoundView::FindSound(symbol);
    }
};
DESCRIBE(AwaitedSymbolSoundView, StopSymbolPerReelSoundView)

}

}
