#include "slot/machine/symbols/LandingSkip.h"

#include "slot/engine/records/ContentCustomData.h"
#include "slot/engine/reels/machine/BaseSlotMachine.h"

namespace ZaruDovido::Slot {

LandingSkip::LandingSkip(std::string skipState)
    : SlotChannelBehaviour("OnSlotEvent", {{"SpinSlotMachine", [this](const EventData&) { OnSpinSlotMachine(); }}}),
      skipState(std::move(skipState)) {
    ListenToSlot(
        "OnSlotDetailEvent",
        {{"PrepareStoppedReel", [this](const EventData& event) { OnPrepareStoppedReel(event.value.To<int>()); }}});
}

void LandingSkip::OnSpinSlotMachine() {
    landSymbolList.clear();
    prevReelContinuous = true;
}

void LandingSkip::OnPrepareStoppedReel(int reelIndex) {
    if (!columns.at(reelIndex)) return;
    if (const auto special = IsContinuousSequenceBroken() ? nullptr : FindSpecialSymbol(reelIndex))
        return landSymbolList.push_back(special);
    prevReelContinuous = false;
    CheckLandSymbolSkip(reelIndex);
}

Ref<BaseSymbol> LandingSkip::FindSpecialSymbol(int reelIndex) const {
    const SlotData& slot = *ContentCustomData::GetSlotData(slotIndex);
    if (reelIndex >= std::ssize(slot.expectation.expectationSpots)) return nullptr;
    for (const Cell cell : slot.expectation.expectationSpots[reelIndex]) {
        const auto symbol = Ref(slot.slotMachine->Get<BaseSlotMachine>())->GetPivotSymbol(cell.column, cell.row);
        if (SymbolMask::HasAttribute(*symbol->symbolInfo, mask)) return symbol;
    }
    return nullptr;
}

void LandingSkip::CheckLandSymbolSkip(int reelIndex) const {
    const auto missing = minSymbolCount - std::ssize(landSymbolList);
    const auto reelsLeft = std::ranges::count(columns, true) - reelIndex - 1;
    if (missing > 0 && (reelsLeft < missing || IsContinuousSequenceBroken())) SkipLandSymbols();
}

void LandingSkip::SkipLandSymbols() const {
    for (const auto& symbol : landSymbolList) symbol->Play(skipState);
}

DESCRIBE(LandingSkip, SlotChannelBehaviour, FIELDS(minSymbolCount, columns, mask, isContinuous))

}
