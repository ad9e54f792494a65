/*
 * Writes symbol number, attributes or multiplier straight into existing SymbolInfo objects.
 * SetSymbol and SetSymbolIndex share OverwriteTask, which works out the cell and does the writing;
 * they differ in whether the SymbolInfo comes from the machine's visible symbol or from the deck.
 * The other two tasks change a single value and leave the symbol number alone. A write to one of
 * the two places is not carried over to the other here.
 */
#include <fmt/format.h>

#include "core/graph/OperationUtils.h"
#include "graph/tasks/InstantTask.h"
#include "slot/engine/records/ContentCustomData.h"
#include "slot/engine/tasks/CellTask.h"
#include "slot/tasks/SlotTask.h"
#include "slot/tasks/symbols/Position.h"

// Tasks that write what a symbol is over what it was, on a machine or in the deck. Nobody hears of it.
namespace Korvane::Tasks::Actions::Contents {

namespace {

class OverwriteTask : public InstantTask {
    OBJECT(OverwriteTask)

    Parameter<int> column, row;
    Parameter<int> index;  // of the cell; none for that of the column and row
    Parameter<int> symbolIndex;
    SymbolAttribute attribute{};

protected:
    OverwriteTask() = default;

    // The slot supplies its column count, which is needed to turn a running index into a column
    // and row.
    Cell GetCell(const SlotData& slot) const { return GetPosition(column, row, index, slot.column); }
    void Overwrite(SymbolInfo& symbol) const {
        symbol.symbol = symbolIndex;
        // The flags are replaced, not joined: an attribute left at its zero default clears those
        // the symbol had.
        symbol.mask = attribute;
    }
};
DESCRIBE(OverwriteTask, InstantTask, FIELDS(column, row, index, symbolIndex, attribute))

class SetSymbol : public OverwriteTask {
    OBJECT(SetSymbol)

    std::string info() const override {
        return fmt::format("[Legacy]SetSymbol({0},{1} or SetSymbol({2}))", column.Text(), row.Text(), index.Text());
    }

protected:
    void Perform() override {
        const BaseSlotMachine& machine = RedoDoror::Tasks::Actions::Contents::GetContentMachine();
        // The slot data is looked up by the machine's own slotIndex, so that the column count fits
        // the machine that is written to.
        const Cell cell = GetCell(*ContentCustomData::GetSlotData(machine.slotIndex));
        Overwrite(*machine.GetSymbol(cell.column, cell.row)->symbolInfo);
    }
};
DESCRIBE(SetSymbol, OverwriteTask)

// In the deck, below whatever covers it.
class SetSymbolIndex : public OverwriteTask {
    OBJECT(SetSymbolIndex)

    Parameter<int> slotIndex;

    std::string info() const override {
        return fmt::format("[Legacy]SetSymbolIndex({0},{1} or SetSymbolIndex({2}))", column.Text(), row.Text(),
                           index.Text());
    }

protected:
    void Perform() override {
        const auto slot = ContentCustomData::GetSlotData(slotIndex);
        const Cell cell = GetCell(*slot);
        Overwrite(*slot->deck->GetOriginalSymbol(cell.column, cell.row));
    }
};
DESCRIBE(SetSymbolIndex, OverwriteTask, FIELDS(slotIndex))

class SetSymbolMask : public SlotTask {
    OBJECT(SetSymbolMask)

    Parameter<int> column, row;
    SymbolAttribute mask{};

    std::string info() const override {
        return fmt::format("[Legacy]Set Symbol({0},{1}) mask", column.Text(), row.Text());
    }

protected:
    // Assigns the flags as a whole, so those missing from mask are lost.
    void Update() override { slot->deck->GetSymbol(column, row)->mask = mask; }
};
DESCRIBE(SetSymbolMask, SlotTask, FIELDS(column, row, mask))

class SetSymbolMultiplierByCell : public InstantOn<BaseSlotMachine> {
    OBJECT(SetSymbolMultiplierByCell)

    Parameter<Cell> cell;
    Parameter<int> multiplier;
    OperationMethod Operation = OperationMethod::Set;

    std::string info() const override {
        return fmt::format("Set Symbol Multiplier({0}, {1}, {2})", cell.Text(), multiplier.Text(),
                           TypeOf<OperationMethod>().Text(&Operation));
    }

protected:
    void Perform() override {
        const Cell at = cell;
        // A reference into the symbol's own info, so the assignment below changes the symbol
        // itself. The present value is the first operand and multiplier the second.
        int& value = agent->GetSymbol(at.column, at.row)->symbolInfo->multiplier;
        value = OperationUtils::Operate(value, multiplier.Get(), Operation);
    }
};
DESCRIBE(SetSymbolMultiplierByCell, InstantTask, FIELDS(cell, multiplier, Operation))

}

}
