/*
 * Resets, edits and merges the layer of symbols that lies over a slot's deck, and edits attributes
 * on reel strips. A cell task goes through DeckMaskTask, which finds the layer cell and the deck
 * symbol below it and hands both to the concrete task. The layer must already hold that cell, so
 * it has to be built, for instance by a clearing task, before the first edit. The strip tasks
 * touch neither layer nor deck but write into the strips themselves.
 */
#include <fmt/format.h>

#include "core/graph/OperationUtils.h"
#include "graph/tasks/InstantTask.h"
#include "slot/engine/reels/strips/ReelStrips.h"
#include "slot/tasks/OnMetaSlot.h"
#include "slot/tasks/SlotTask.h"

namespace Korvane::Tasks::Actions::Contents {

namespace {

// The layer above the deck starts with cells that hide nothing.
Shared<SymbolInfo> MakeFreshCell() { return Shared(SymbolInfo()); }

class ClearDeckMask : public SlotTask {
    OBJECT(ClearDeckMask)

protected:
    void Update() override { slot->ClearMask(); }
};
DESCRIBE(ClearDeckMask, SlotTask)

class ClearMetaGameSlotMachineDeckMask : public OnMetaSlot<ClearDeckMask> {
    OBJECT(ClearMetaGameSlotMachineDeckMask)
};
DESCRIBE(ClearMetaGameSlotMachineDeckMask, ClearDeckMask)

// The same where each cell is a reel, numbered row by row.
class ClearSpotDeckMask : public SlotTask {
    OBJECT(ClearSpotDeckMask)

    Parameter<int> column;
    Parameter<int> row;  // kept in content, not needed
    Parameter<int> reelCount;

protected:
    void Update() override {
        const int columns = column;
        List<SymbolList> layer = List<SymbolList>::Empty();
        for (int spot = 0; spot < reelCount; ++spot) {
            // The first row opens the columns: with 3 columns, spots 0 to 2 each add an empty one
            // before their cell goes in, and spot 4 then becomes the second cell of column 1. This
            // relies on spots coming row by row, so that each push_back is the next row down.
            if (spot < columns) layer.push_back(SymbolList::Empty());
            // Each cell needs a SymbolInfo of its own, because later edits write through the
            // pointer.
            layer.at(CellOfSpot(spot, columns).column).push_back(MakeFreshCell());
        }
        slot->deck->mask = layer;
    }
};
DESCRIBE(ClearSpotDeckMask, SlotTask, FIELDS(column, row, reelCount))

// Changes one cell of the layer, or carries its symbol over between the layer and the deck.
class DeckMaskTask : public SlotTask {
    OBJECT(DeckMaskTask)

    Parameter<Cell> cell;

protected:
    // The pointer itself comes by reference, so a task may write into the cell's SymbolInfo or put
    // another in its place.
    virtual void Update(Shared<SymbolInfo>& mask, SymbolInfo& symbol) = 0;
    void Update() override {
        const Cell at = cell;
        Update(slot->deck->mask.at(at.column).at(at.row), *slot->deck->GetOriginalSymbol(at.column, at.row));
    }
};
DESCRIBE(DeckMaskTask, SlotTask, FIELDS(cell))

class SetDeckMask : public DeckMaskTask {
    OBJECT(SetDeckMask)

    Parameter<int> symbolIndex;
    BitwiseOperationMethod Operation{};
    SymbolAttribute attribute{};

    std::string info() const override {
        return fmt::format("Set Deck Mask Symbol({0}, {1}, ({2}){3}))", cell.Text(), symbolIndex.Text(),
                           TypeOf<BitwiseOperationMethod>().Text(&Operation),
                           TypeOf<SymbolAttribute>().Text(&attribute));
    }

protected:
    void Update(Shared<SymbolInfo>& mask, SymbolInfo&) override {
        mask->symbol = symbolIndex;
        // Combines attribute with the flags the cell already has, while the symbol number above is
        // simply replaced.
        mask->mask = OperationUtils::Operate(mask->mask, attribute, Operation);
    }
};
DESCRIBE(SetDeckMask, DeckMaskTask, FIELDS(symbolIndex, Operation, attribute))

class SetDeckMaskSubSymbol : public DeckMaskTask {
    OBJECT(SetDeckMaskSubSymbol)

    Parameter<int> subSymbolIndex;

    std::string info() const override {
        return fmt::format("Set Deck Mask Sub Symbol({0}, {1})", cell.Text(), subSymbolIndex.Text());
    }

protected:
    void Update(Shared<SymbolInfo>& mask, SymbolInfo&) override {
        mask->subSymbol = Shared(SubSymbolInfo{subSymbolIndex});
    }
};
DESCRIBE(SetDeckMaskSubSymbol, DeckMaskTask, FIELDS(subSymbolIndex))

// Makes an overlay the symbol of the deck.
class ProjectionDeckMask : public DeckMaskTask {
    OBJECT(ProjectionDeckMask)

    std::string info() const override { return fmt::format("Projection Deck Mask by ({0})", cell.Text()); }

protected:
    void Update(Shared<SymbolInfo>& mask, SymbolInfo& symbol) override {
        symbol.symbol = mask->symbol;
        // The Overlay bit is cleared on the way down: a cell with Overlay and one more flag leaves
        // the deck symbol with just that other flag. The former flags of the deck symbol are
        // replaced, not merged.
        symbol.mask = SymbolAttribute(int(mask->mask) & ~int(SymbolAttribute::Overlay));
        // Must come last, since the lines above still read the old cell.
        mask = MakeFreshCell();
    }
};
DESCRIBE(ProjectionDeckMask, DeckMaskTask)

// Makes the symbol of the deck an overlay.
class ProjectionSymbolMask : public DeckMaskTask {
    OBJECT(ProjectionSymbolMask)

    std::string info() const override { return fmt::format("Projection Symbol Mask by ({0})", cell.Text()); }

protected:
    void Update(Shared<SymbolInfo>& mask, SymbolInfo& symbol) override {
        // Flags are joined, so those set on the layer earlier survive. Overlay is not added here;
        // it has to be on one of the two already.
        mask->mask = symbol.mask | mask->mask;
        mask->symbol = symbol.symbol;
    }
};
DESCRIBE(ProjectionSymbolMask, DeckMaskTask)

// Changes the attributes of all symbols of a strip, and so of all decks that are filled from it later.
class SetReelStripMask : public InstantTask {
    OBJECT(SetReelStripMask)

    Parameter<int> reelStripsIndex, reelStripIndex;
    BitwiseOperationMethod Operation{};
    SymbolAttribute attribute{};

protected:
    virtual Ref<ReelStrips> GetStrips() const { return GlobalReelStrips::Instance()->GetReelStrips(reelStripsIndex); }

    void Perform() override {
        // Writes into the symbols that the strip holds, so a second run applies the operation to
        // the result of the first.
        for (const auto& symbol : GetStrips()->GetReelStrip(reelStripIndex)->strip)
            symbol->mask = OperationUtils::Operate(symbol->mask, attribute, Operation);
    }
};
DESCRIBE(SetReelStripMask, InstantTask, FIELDS(reelStripsIndex, reelStripIndex, Operation, attribute))

class SetMetaGameReelStripMask : public SetReelStripMask {
    OBJECT(SetMetaGameReelStripMask)

protected:
    Ref<ReelStrips> GetStrips() const override {
        return MetaSlotMachineGlobalReelStrips::Instance()->GetReelStrips(reelStripsIndex);
    }
};
DESCRIBE(SetMetaGameReelStripMask, SetReelStripMask)

}

}
