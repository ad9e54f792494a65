#pragma once

#include "slot/engine/reels/machine/BaseSlotMachine.h"

namespace RedoDoror {

// Symbols above those of the reels, which stay where they are while the reels spin.
class BaseSlotMachineOverlay : public Component {
    OBJECT(BaseSlotMachineOverlay)

    Ref<Rectangle> rectTransform;
    Ref<Rectangle> symbolsTransform;  // above the symbols
    Ref<BaseSlotMachine> slotMachine;
    std::vector<Ref<BaseSymbol>> symbols;

    int symbolCount() const { return static_cast<int>(symbols.size()); }
    void Clear();
    // A copy, where the original is.
    void AddSymbol(const BaseSymbol& src);
    virtual BaseSymbol& AddSymbol(int column, int row, const SymbolInfo& newSymbol);
    // Whether there was one.
    bool RemoveSymbol(int column, int row);
};

// Puts them on the cells of the reels, in the order of the columns.
class SlotMachineOverlay : public BaseSlotMachineOverlay {
    OBJECT(SlotMachineOverlay)

    enum class OverlayStyle {
        DefaultOverlay,      // a reel for each column
        SpotOverlay,         // a reel for each cell, row by row
        CombinationOverlay,  // reels of any shape
    };
    OverlayStyle overlayStyle = OverlayStyle::DefaultOverlay;

    using BaseSlotMachineOverlay::AddSymbol;
    BaseSymbol& AddSymbol(int column, int row, const SymbolInfo& newSymbol) override;

private:
    BaseReel& FindReel(int column, int row) const;
};
ENUM_NAMES(SlotMachineOverlay::OverlayStyle, DefaultOverlay, SpotOverlay, CombinationOverlay)

}
