/*
 * Edits the symbols on the reels and on the overlay, and the number of rows that the reels show.
 * The symbol tasks build on each other in three stages: write the record, pass it to the symbol
 * with Change, then call Apply. Variants replace either the way the symbol is found or the edit
 * itself, and inherit the rest. Tasks on reel symbols expect to find one, whereas those on the
 * overlay test for it first. The remaining tasks insert or remove rows, clear the overlay or set
 * options of the machine.
 */
#include <fmt/format.h>

#include "core/graph/OperationUtils.h"
#include "engine/base/Log.h"
#include "graph/tasks/InstantTask.h"
#include "slot/engine/records/ContentCustomData.h"
#include "slot/engine/records/SlotUtils.h"
#include "slot/engine/reels/layout/ReelLayoutGroup.h"
#include "slot/engine/reels/machine/BaseSlotMachineOverlay.h"
#include "slot/engine/tasks/CellTask.h"

// Tasks that change the symbols on a machine's reels without spinning them.
namespace RedoDoror::Tasks::Actions::Contents {

namespace {

std::string InfoOf(std::string_view what, const Parameter<Cell>& cell, const Parameter<int>& symbolIndex,
                   BitwiseOperationMethod method, SymbolAttribute attribute) {
    return fmt::format("{}({}, {}, ({}){}))", what, cell.Text(), symbolIndex.Text(),
                       TypeOf<BitwiseOperationMethod>().Text(&method), TypeOf<SymbolAttribute>().Text(&attribute));
}

// Puts a new SubSymbolInfo into the record in place of the old one. It calls neither Change nor
// Apply, so a task that wants either has to follow.
void SetSubSymbol(BaseSymbol& symbol, int subSymbolIndex) {
    symbol.symbolInfo->subSymbol = Shared(SubSymbolInfo{subSymbolIndex});
}

// Changes the record only: nobody hears of it.
class SetSlotSymbol : public CellTask {
    OBJECT(SetSlotSymbol)

    Parameter<int> symbolIndex;
    // How attribute is combined with the mask that the symbol already has.
    BitwiseOperationMethod Operation = BitwiseOperationMethod::Set;
    SymbolAttribute attribute{};

    std::string info() const override { return InfoOf("Set Slot Symbol", cell, symbolIndex, Operation, attribute); }

protected:
    // The step that derived tasks extend. They call the base version first, so the record is
    // complete before anything else happens to the symbol.
    virtual void Edit(BaseSymbol& symbol) {
        symbol.symbolInfo->symbol = symbolIndex;
        // The old mask is an input here, so running the task twice need not give the same result
        // as once for every Operation.
        symbol.symbolInfo->mask = OperationUtils::Operate(symbol.symbolInfo->mask, attribute, Operation);
    }
    // SymbolOf has to find a symbol, because its result is dereferenced at once.
    void Run(BaseSlotMachine& machine) override { Edit(*SymbolOf(machine)); }
};
DESCRIBE(SetSlotSymbol, CellTask, FIELDS(symbolIndex, Operation, attribute))

class ChangeSlotSymbol : public SetSlotSymbol {
    OBJECT(ChangeSlotSymbol)

    std::string info() const override { return InfoOf("Change Slot Symbol", cell, symbolIndex, Operation, attribute); }

protected:
    void Edit(BaseSymbol& symbol) override {
        SetSlotSymbol::Edit(symbol);
        // The symbol gets its own record back, which already holds the new index and mask. Calling
        // this before the base edit would pass on the old values.
        symbol.Change(symbol.symbolInfo);
    }
};
DESCRIBE(ChangeSlotSymbol, SetSlotSymbol)

class InitializeSlotSymbol : public ChangeSlotSymbol {
    OBJECT(InitializeSlotSymbol)

    std::string info() const override {
        return InfoOf("Initialize Slot Symbol", cell, symbolIndex, Operation, attribute);
    }

protected:
    void Edit(BaseSymbol& symbol) override {
        ChangeSlotSymbol::Edit(symbol);
        // Apply comes last, after the record has been written and passed to Change.
        symbol.Apply();
    }
};
DESCRIBE(InitializeSlotSymbol, ChangeSlotSymbol)

class SetSlotSpotSymbol : public SetSlotSymbol {
    OBJECT(SetSlotSpotSymbol)

    Parameter<int> column, row;

    std::string info() const override {
        return InfoOf("Set Slot Spot Symbol", cell, symbolIndex, Operation, attribute);
    }

protected:
    // Only the address differs from the base task: the cell is translated with the column
    // parameter, while finding and editing the symbol stay as inherited.
    Cell GetAddress() const override { return GetSpotAddress(cell, column); }
};
DESCRIBE(SetSlotSpotSymbol, SetSlotSymbol, FIELDS(column, row))

// A new overlay symbol gets the attribute as it is.
class SetSlotOverlaySymbol : public SetSlotSymbol {
    OBJECT(SetSlotOverlaySymbol)

    std::string info() const override {
        return InfoOf("Set Slot OverlaySymbol", cell, symbolIndex, Operation, attribute);
    }

protected:
    void Run(BaseSlotMachine& machine) override {
        // An overlay symbol that is already there goes through the same Edit as a reel symbol, so
        // here Operation and the old mask count.
        if (const auto symbol = OverlaySymbolOf(machine)) return Edit(*symbol);
        const Cell at = cell;
        // Without an old mask there is nothing to combine, so Operation plays no part on this
        // path.
        machine.overlay->AddSymbol(at.column, at.row, {.symbol = symbolIndex, .mask = attribute});
    }
};
DESCRIBE(SetSlotOverlaySymbol, SetSlotSymbol)

class SetSlotSubSymbol : public CellTask {
    OBJECT(SetSlotSubSymbol)

    Parameter<int> subSymbolIndex;

    std::string info() const override {
        return fmt::format("Set Sub Symbol of Slot Symbol({}, {})", cell.Text(), subSymbolIndex.Text());
    }

protected:
    void Run(BaseSlotMachine& machine) override { SetSubSymbol(*SymbolOf(machine), subSymbolIndex); }
};
DESCRIBE(SetSlotSubSymbol, CellTask, FIELDS(subSymbolIndex))

class SetSlotOverlaySubSymbol : public CellTask {
    OBJECT(SetSlotOverlaySubSymbol)

    Parameter<int> subSymbolIndex;

    std::string info() const override {
        return fmt::format("Set Sub Symbol of Slot OverlaySymbol({}, {})", cell.Text(), subSymbolIndex.Text());
    }

protected:
    void Run(BaseSlotMachine& machine) override {
        // Unlike SetSlotOverlaySymbol, this adds no symbol where the overlay has none. It logs the
        // cell and fails the task.
        if (const auto symbol = OverlaySymbolOf(machine)) return SetSubSymbol(*symbol, subSymbolIndex);
        const Cell at = cell;
        Log::Error("[SlotMachine] Cannot found the slot overlay symbol at ({}, {})", at.column, at.row);
        Fail();
    }
};
DESCRIBE(SetSlotOverlaySubSymbol, CellTask, FIELDS(subSymbolIndex))

class ApplySymbol : public InstantOn<BaseSymbol> {
    OBJECT(ApplySymbol)

    std::string info() const override { return "Apply"; }

protected:
    // Works on the symbol that is the task's agent, so no cell or machine is needed.
    void Perform() override { agent->Apply(); }
};
DESCRIBE(ApplySymbol, InstantTask)

class ApplySlotSymbol : public CellTask {
    OBJECT(ApplySlotSymbol)

    std::string info() const override { return fmt::format("Apply Slot Symbol({})", cell.Text()); }

protected:
    void Run(BaseSlotMachine& machine) override { SymbolOf(machine)->Apply(); }
};
DESCRIBE(ApplySlotSymbol, CellTask)

class ApplySlotSpotSymbol : public ApplySlotSymbol {
    OBJECT(ApplySlotSpotSymbol)

    Parameter<int> column, row;

protected:
    // Translates the cell as SetSlotSpotSymbol does, so both tasks reach the same symbol when
    // given the same cell and column.
    Cell GetAddress() const override { return GetSpotAddress(cell, column); }
};
DESCRIBE(ApplySlotSpotSymbol, ApplySlotSymbol, FIELDS(column, row))

class ApplySlotOverlaySymbol : public CellTask {
    OBJECT(ApplySlotOverlaySymbol)

    std::string info() const override { return fmt::format("Apply Slot OverlaySymbol({})", cell.Text()); }

protected:
    void Run(BaseSlotMachine& machine) override {
        // An empty overlay cell is no error here: the task then does nothing, so it can run
        // without a test beforehand.
        if (const auto symbol = OverlaySymbolOf(machine)) symbol->Apply();
    }
};
DESCRIBE(ApplySlotOverlaySymbol, CellTask)

class InsertSymbolToSlotMachine : public CellTask {
    OBJECT(InsertSymbolToSlotMachine)

    Parameter<int> symbolCount, symbolIndex;
    BitwiseOperationMethod Operation = BitwiseOperationMethod::Set;
    SymbolAttribute extraAttribute{};

    std::string info() const override {
        return InfoOf("Insert SlotMachine Symbol", cell, symbolIndex, Operation, extraAttribute);
    }

protected:
    void Run(BaseSlotMachine& machine) override {
        const auto slot = ContentCustomData::GetSlotData(machine.slotIndex);
        // The new record starts from the symbolMask of the slot, and extraAttribute is then worked
        // into that mask. Doing it in this order lets Operation see the mask of the slot.
        const auto symbol = SlotUtils::CreateSymbolInfo(symbolIndex, slot->symbolMask);
        symbol->mask = OperationUtils::Operate(symbol->mask, extraAttribute, Operation);
        const Cell at = cell;
        // One record serves for the whole insertion, whatever symbolCount is.
        machine.GetReel(at.column).Insert(at.row, symbolCount, *symbol);
    }
};
DESCRIBE(InsertSymbolToSlotMachine, CellTask, FIELDS(symbolCount, symbolIndex, Operation, extraAttribute))

// The rows that this takes from the top of a reel come back when it spins again.
class RemoveSlotSymbol : public InstantOn<BaseSlotMachine> {
    OBJECT(RemoveSlotSymbol)

    Parameter<List<Cell>> cells;

protected:
    void Perform() override {
        for (const auto [column, row] : cells.Get()) {
            BaseReel& reel = agent->GetReel(column);
            // Goes up by one for each cell in the list, whichever row it names: two cells of one
            // column raise beginRow by 2. A cell listed twice counts twice and removes twice.
            ++reel.beginRow;
            reel.RemoveSymbols(row, 1);
        }
    }
};
DESCRIBE(RemoveSlotSymbol, InstantTask, FIELDS(cells))

class ClearSlotSymbol : public InstantOn<BaseSlotMachine> {
    OBJECT(ClearSlotSymbol)

protected:
    void Perform() override {
        for (const auto& reel : agent->reels) {
            // Both values are read before beginRow changes, since the removal needs the old first
            // row. With beginRow 1 and 3 rows, beginRow becomes 4 and RemoveSymbols gets (1, 3).
            const int rows = reel->RowCount(), first = reel->beginRow;
            reel->beginRow += rows;
            reel->RemoveSymbols(first, rows);
        }
    }
};
DESCRIBE(ClearSlotSymbol, InstantTask)

class RemoveSlotOverlaySymbol : public InstantTask {
    OBJECT(RemoveSlotOverlaySymbol)

    Parameter<Cell> cell;

protected:
    void Perform() override {
        const Cell at = cell;
        // Uses the content's machine, as this task does not derive from SlotMachineTask and so
        // gets none passed in.
        GetContentMachine().overlay->RemoveSymbol(at.column, at.row);
    }
};
DESCRIBE(RemoveSlotOverlaySymbol, InstantTask, FIELDS(cell))

class ClearSlotOverlay : public SlotMachineTask {
    OBJECT(ClearSlotOverlay)

protected:
    void Run(BaseSlotMachine& machine) override { machine.overlay->Clear(); }
};
DESCRIBE(ClearSlotOverlay, SlotMachineTask)

// Gives each reel its number of visible rows.
class ExpandSlotMachine : public SlotMachineTask {
    OBJECT(ExpandSlotMachine)

    Parameter<List<int>> visibleCounts;

protected:
    void Run(BaseSlotMachine& machine) override {
        for (size_t i = 0; i < machine.reels.size(); ++i) {
            // A reel with 3 rows that should have 5 gives 2 and expands by 2; one that should have
            // 2 gives -1 and contracts by 1. At 0 the reel is left alone. The list needs an entry
            // for each reel.
            const int missing = visibleCounts.Get().at(i) - machine.reels[i]->RowCount();
            if (missing > 0) machine.reels[i]->ExpandTop(missing);
            else if (missing < 0) machine.reels[i]->ContractTop(-missing);
        }
    }
};
DESCRIBE(ExpandSlotMachine, SlotMachineTask, FIELDS(visibleCounts))

class IgnoreOverlay : public SlotMachineTask {
    OBJECT(IgnoreOverlay)

    BoolSetModes setTo = BoolSetModes::True;

    std::string info() const override { return "Ignore Overlay"; }

protected:
    void Run(BaseSlotMachine& machine) override {
        // The present value goes in along with the mode, so the result can depend on both.
        machine.ignoreOverlay = OperationUtils::Operate(machine.ignoreOverlay, setTo);
    }
};
DESCRIBE(IgnoreOverlay, SlotMachineTask, FIELDS(setTo))

class SetReelGroupOffsetList : public SlotMachineTask {
    OBJECT(SetReelGroupOffsetList)

    Parameter<List<MultiReelLayoutGroup::ReelGroupOffset>> reelGroupOffsetList;

protected:
    void Run(BaseSlotMachine& machine) override {
        // The machine must be laid out by a MultiReelLayoutGroup, because the result of the cast
        // is used without a test.
        MultiReelLayoutGroup& group = *Ref(machine.layoutGroup->Cast<MultiReelLayoutGroup>());
        group.reelGroupOffsetList = reelGroupOffsetList;
        // Writing the field is a plain assignment, so the group has to be marked as changed
        // afterwards.
        group.SetDirty();
    }
};
DESCRIBE(SetReelGroupOffsetList, SlotMachineTask, FIELDS(reelGroupOffsetList))

}

}
