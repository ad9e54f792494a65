/*
 * Sets the strip places of a machine's reels, for the stop of a spin as well as for a start. The
 * update tasks hand a given list of places to the machine or straight to its reels. Another task
 * moves reels that already have an index, and the last draws random places and only saves them as
 * a list. The two that look at the strips themselves pass shifted places through CalcIndex of the
 * strip.
 */
#include "graph/tasks/InstantTask.h"
#include "slot/engine/records/ContentCustomData.h"
#include "slot/engine/records/SlotUtils.h"
#include "slot/engine/reels/GrandwaysReel.h"
#include "slot/engine/reels/strips/ReelStrips.h"
#include "slot/engine/tasks/SlotMachineTask.h"

// Where the reels stop, and where they start from.
namespace RedoDoror::Tasks::Actions {

namespace {

// The result of a spin: each reel stops with that place of its strip in the first row of the grid.
class UpdateSlotMachineIndices : public SlotMachineTask {
    OBJECT(UpdateSlotMachineIndices)

    Parameter<List<int>> indices;
    Parameter<int> offset;

protected:
    void Run(BaseSlotMachine& machine) override {
        machine.SetStripIndices(indices, machine.GetSlotData()->row + offset);
    }
};
DESCRIBE(UpdateSlotMachineIndices, SlotMachineTask, FIELDS(indices, offset))

class UpdateMetaGameSlotMachineIndices : public UpdateSlotMachineIndices {
    OBJECT(UpdateMetaGameSlotMachineIndices)
};
DESCRIBE(UpdateMetaGameSlotMachineIndices, UpdateSlotMachineIndices)

class UpdateGrandwaysSlotMachineIndices : public SlotMachineTask {
    OBJECT(UpdateGrandwaysSlotMachineIndices)

    Parameter<List<int>> indices, visibleCounts;
    Parameter<int> offset;

protected:
    void Run(BaseSlotMachine& machine) override {
        const List<int> places = indices, rows = visibleCounts;
        for (size_t i = 0; i < machine.reels.size(); ++i) {
            GrandwaysReel& reel = *Ref(machine.reels[i]->Get<GrandwaysReel>());
            // The index is the place just after the visible rows: place 10 with 4 rows and offset
            // 0 gives 14. Both lists need an entry for each reel of the machine.
            reel.nextIndex = places.at(i) + rows.at(i) + offset;
            reel.SetNextRowCount(rows.at(i));
        }
    }
};
DESCRIBE(UpdateGrandwaysSlotMachineIndices, SlotMachineTask, FIELDS(indices, visibleCounts, offset))

// Moves reels on their strips so that a tall symbol at the top goes on where the strip has the rest of one.
class PatchSafeReelStripIndex : public SlotMachineTask {
    OBJECT(PatchSafeReelStripIndex)

protected:
    void Run(BaseSlotMachine& machine) override {
        for (const auto& reel : machine.reels) {
            const SymbolLink& first = *reel->symbols.at(0)->symbolInfo->link;
            // Rows of the symbol that are left after the one held here: rowCount 3 with rowOffset
            // 0 gives 2.
            const int missing = first.rowCount - first.rowOffset - 1;

            const BaseReelStrip& strip = *reel->strip();
            const auto above =
                SlotUtils::GetSymbol(machine.slotIndex, reel->reelIndex, strip, strip.CalcIndex(reel->index - 1));
            const int ready = above->link->rowCount - above->link->rowOffset;
            const int begun = above->link->rowOffset != 0 ? ready : 0;
            // With missing 2, a single symbol before the index gives ready 1 and begun 0, so the
            // reel moves by 2. A symbol there with rowCount 3 and rowOffset 1 gives ready 2, so
            // the reel stays. Missing 0 against begun 2 moves it by -2.
            if (missing != ready && missing != begun) reel->index = strip.CalcIndex(reel->index + missing - begun);
        }
    }
};
DESCRIBE(PatchSafeReelStripIndex, SlotMachineTask)

// Random places to start from, at which symbols that cover several columns are whole.
class ShuffleLinkedReelStrip : public InstantTask {
    OBJECT(ShuffleLinkedReelStrip)

    Parameter<int> column, offset;
    Parameter<List<int>> reelStripIndices = List<int>::Empty();

protected:
    void Perform() override {
        const Ref<ReelStrips> strips = GlobalReelStrips::Instance()->GetReelStrips();
        auto places = List<int>::Empty();
        // A negative value means that no symbol reaches over, so the next column draws a place of
        // its own.
        int carried = -1;  // from the column before
        for (int reel = 0; reel < column; ++reel) {
            const BaseReelStrip& strip = *strips->GetReelStrip(reel);
            int place = carried;
            if (place < 0) {
                place = strip.GetRandomIndex();
                const SymbolLink link = LinkAt(strip, place);
                // For rowCount 3, rowOffset 1 and offset 0 the place moves by 1 + 0 - 3 + 1 = -1.
                // Symbols of a single row stay where they were drawn, whatever the offset.
                if (link.rowCount > 1) place += link.rowOffset + offset - link.rowCount + 1;
                // The shift can lead below zero, and a negative carried would read as no link, so
                // this comes before the place is kept.
                place = strip.CalcIndex(place);
                carried = link.columnCount >= 2 ? place : -1;
            } else {
                const SymbolLink link = LinkAt(strip, place);
                // Linked columns share one place. With columnCount 3, a columnOffset of -1 gives 2
                // < 3 and carries the place on, while -2 gives 3 < 3 and ends the link.
                carried = 1 - link.columnOffset < link.columnCount ? place : -1;
            }
            places.push_back(strip.CalcIndex(place));
        }
        reelStripIndices = places;
    }

private:
    // A place without a symbol gives a default SymbolLink, so callers need no null check.
    static SymbolLink LinkAt(const BaseReelStrip& strip, int place) {
        const auto symbol = strip.GetSymbol(strip.CalcIndex(place));
        return symbol ? *symbol->link : SymbolLink();
    }
};
DESCRIBE(ShuffleLinkedReelStrip, InstantTask, FIELDS(column, offset, reelStripIndices))

}

}
