/*
 * Announces stopped reels and wraps groups of equal neighbouring symbols while the reels are still
 * landing. Each "PrepareStoppedSymbol" event starts a new scan of the whole deck. The scan gathers
 * groups by flood fill and wraps those that are large enough.
 */
#include "core/events/ChannelBehaviour.h"
#include "machines/jelly/JBKSymbols.h"
#include "slot/engine/records/ContentCustomData.h"
#include "slot/engine/sound/GSManager.h"
#include "slot/engine/symbols/movement/SymbolMovement.h"
#include "slot/engine/tasks/events/SlotMachineEventForwarder.h"

namespace ZaruDovido::Slot::JBK {  // jelly

namespace {

// Also tells of each reel that has come to rest.
class JBKSlotMachineEventForwarder : public SlotMachineEventForwarder {
    OBJECT(JBKSlotMachineEventForwarder)

    void OnStoppedReel(int reelIndex) {
        MessageDispatcher::Dispatch("OnSlotDetailEvent", {"StoppedReel", machine().slotIndex, reelIndex});
    }
};
DESCRIBE(JBKSlotMachineEventForwarder, SlotMachineEventForwarder, OPERATIONS(OnStoppedReel))

// Wraps each match as soon as enough of its symbols have landed.
class JBKWrapCandy : public SlotChannelBehaviour {
    OBJECT(JBKWrapCandy)

    Ref<BaseSlotMachine> slotMachine;

    JBKWrapCandy()
        : SlotChannelBehaviour("OnSlotDetailEvent", {{"PrepareStoppedSymbol", [this](const EventData&) { Scan(); }}}) {}

private:
    void Scan() {
        const SlotData& slot = *ContentCustomData::GetSlotData(slotIndex);
        // Cells lie column after column: with 5 rows, column 2 and row 3 are at 13. Each scan
        // starts with a clear list, so a group can grow as more symbols land.
        check.assign(slot.column * slot.row, false);
        for (int column = 0; column < slot.column; ++column)
            for (int row = 0; row < slot.row; ++row) {
                const int symbol = slot.deck->GetSymbol(column, row)->symbol;
                group.clear();
                if (IsMatchSymbol(symbol)) CheckSymbol(slot, {column, row}, symbol);
                if (group.size() >= MATCH_COUNT) WrapGroup();
            }
    }

    void CheckSymbol(const SlotData& slot, Cell cell, int symbol) {
        const auto [column, row] = cell;
        // The bounds are tested first, as the lookup in check would otherwise go outside of it.
        if (column < 0 || column >= slot.column || row < 0 || row >= slot.row || check[column * slot.row + row]) return;
        const Ref<BaseSymbol> shown = slotMachine->GetSymbol(column, row);
        const bool hasLanded = !shown->movement()->IsSpinning() && !shown->movement()->IsStopping();
        // The deck already knows the result, so the symbol on screen must have landed and be the
        // same one to count.
        if (!hasLanded || shown->symbolIndex() != symbol) return;
        // Marked before the neighbours are visited, or two cells would call each other without
        // end.
        check[column * slot.row + row] = true;
        group.push_back(shown);
        for (const Cell next : {Cell{column, row + 1}, {column, row - 1}, {column + 1, row}, {column - 1, row}})
            CheckSymbol(slot, next, symbol);
    }

    void WrapGroup() const {
        const auto isWrapped = [](const auto& symbol) {
            return Ref(symbol->sceneObject->template GetBelow<JBKMatchBehaviour>())->IsWrapped();
        };
        // A group is found again by later scans, so the sound plays only if some symbol in it is
        // not wrapped yet.
        if (!std::ranges::all_of(group, isWrapped)) GSManager::Play("Bonus Bag");
        for (const auto& symbol : group) symbol->Play("Wrap");
    }

    std::vector<bool> check;  // whether a group has the cell
    std::vector<Ref<BaseSymbol>> group;
};
DESCRIBE(JBKWrapCandy, SlotChannelBehaviour, FIELDS(slotMachine))

}

}
