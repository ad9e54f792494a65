/*
 * Judges during a spin whether enough reels can still bring a special symbol, and plays skipState
 * once they can't. A new spin resets the counts, each counted reel updates them as it is about to
 * stop, and each special symbol that lands is either kept for a later verdict or calmed at once.
 */
#include "slot/machine/symbols/LandingSkip.h"

#include "slot/engine/records/ContentCustomData.h"
#include "slot/engine/reels/machine/BaseSlotMachine.h"

namespace ZaruDovido::Slot {

LandingSkip::LandingSkip(std::string skipState)
    : SlotChannelBehaviour("OnSlotEvent", {{"SpinSlotMachine", [this](const EventData&) { OnSpinSlotMachine(); }}}),
      skipState(std::move(skipState)) {
    ListenToSlot(
        "OnSlotDetailEvent",
        {{"PrepareStoppedReel", [this](const EventData& event) { OnPrepareStoppedReel(event.value.To<int>()); }},
         {"PrepareStoppedSpecialSymbol",
          [this](const EventData& event) { OnLanded(event.value.To<Ref<BaseSymbol>>()); }}});
}

void LandingSkip::OnSpinSlotMachine() {
    landed.clear();
    foundCount = 0;
    isBroken = isOver = false;
}

// Before its symbols play their landing.
void LandingSkip::OnPrepareStoppedReel(int reelIndex) {
    // at() throws past the end, so columns needs an entry for every reel that stops, also for
    // those that don't count.
    if (isOver || !columns.at(reelIndex)) return;
    const bool isFound = HasSpecialSymbol(reelIndex);
    // Reels are counted, not symbols: two on the same reel add one.
    foundCount += isFound;
    isBroken |= isContinuous && !isFound;
    // This holds only while the counted reels come first and stop in order. With five of them and
    // a minimum of 3, after reel 2 two are left: one found goes on, none found is over.
    const auto reelsLeft = std::ranges::count(columns, true) - reelIndex - 1;
    isOver = foundCount < minSymbolCount && (isBroken || foundCount + reelsLeft < minSymbolCount);
    if (!isOver) return;
    for (const auto& symbol : landed) symbol->Play(skipState);
}

// Relies on OnPrepareStoppedReel having run for this reel, so that isOver already includes it.
void LandingSkip::OnLanded(const Ref<BaseSymbol>& symbol) {
    if (!SymbolMask::HasAttribute(*symbol->symbolInfo, mask)) return;
    if (isOver || !columns.at(symbol->column)) symbol->Play(skipState);
    else landed.push_back(symbol);
}

bool LandingSkip::HasSpecialSymbol(int reelIndex) const {
    const SlotData& slot = *ContentCustomData::GetSlotData(slotIndex);
    if (reelIndex >= std::ssize(slot.expectation.expectationSpots)) return false;
    return std::ranges::any_of(slot.expectation.expectationSpots[reelIndex], [&](Cell cell) {
        const auto symbol = Ref(slot.slotMachine->Get<BaseSlotMachine>())->GetPivotSymbol(cell.column, cell.row);
        return SymbolMask::HasAttribute(*symbol->symbolInfo, mask);
    });
}

DESCRIBE(LandingSkip, SlotChannelBehaviour, FIELDS(minSymbolCount, columns, mask, isContinuous))

}
