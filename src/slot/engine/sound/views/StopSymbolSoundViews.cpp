/*
 * Plays sounds for symbols about to stop, with a number from FindSound that picks the entry of the
 * list. The base class handles the message, the pause between sounds and the playing. The
 * subclasses differ in the number: the column, a running count of matching symbols, or a count of
 * the reels that brought some. Both counts start anew with the message of a spin.
 */
#include "slot/engine/sound/views/StopSymbolSoundViews.h"

#include "engine/object/World.h"
#include "slot/engine/records/SymbolMask.h"
#include "slot/engine/sound/GSManager.h"
#include "slot/engine/symbols/BaseSymbol.h"

namespace RedoDoror {

SymbolSoundView::SymbolSoundView(const char* eventName)
    : SlotChannelBehaviour(ON_SLOT_DETAIL_EVENT,
                           {{eventName, [this](const EventData& eventData) { OnSlotDetailEvent(eventData); }}}) {}

void SymbolSoundView::OnSlotDetailEvent(const EventData& eventData) {
    // Asked before the pause is checked, so a symbol still counts when the pause swallows its
    // sound.
    const auto sound = FindSound(*eventData.value.To<Ref<BaseSymbol>>());
    const double now = World::Current().clock.time;
    if (!sound || now < heardAt + silence) return;
    heardAt = now;
    GSManager::Play(symbolStopSounds.at(std::min(*sound, static_cast<int>(symbolStopSounds.size()) - 1)));
}

int StopSymbolAtReelSoundView::Count(const BaseSymbol& symbol) { return symbol.column; }

// Count may change state in a subclass, so it runs once for a symbol that matches the mask and not
// at all for others.
std::optional<int> StopSymbolAtReelSoundView::FindSound(const BaseSymbol& symbol) {
    if (!SymbolMask::HasAttribute(*symbol.symbolInfo, mask)) return std::nullopt;
    return Count(symbol);
}

StopSymbolSoundView::StopSymbolSoundView() {
    // The call is made when the message comes, not during construction, so an override in a
    // subclass runs.
    ListenToSlot(ON_SLOT_EVENT, {{ON_SPIN_SLOT_MACHINE_EVENT, [this](const EventData&) { OnSpinSlotMachine(); }}});
}

void StopSymbolPerReelSoundView::OnSpinSlotMachine() {
    // From -1 the first reel of the spin raises the count to 0, the number of the first sound.
    symbolAppearReelCount = -1;
    prevReelIndex = 0;
}

// Further symbols on the reel counted last keep its number. With inARow, reels 0, 1 and 3 give 0,
// 1 and 0: reel 3 is not the expected 2, so it gets the first sound and leaves the state as it
// was. Without inARow it gives 2.
int StopSymbolPerReelSoundView::Count(const BaseSymbol& symbol) {
    const bool isNextReel = symbolAppearReelCount < 0 || symbol.column != prevReelIndex;
    if (inARow && isNextReel && symbol.column != symbolAppearReelCount + 1) return 0;
    if (isNextReel) ++symbolAppearReelCount;
    prevReelIndex = symbol.column;
    return symbolAppearReelCount;
}

// Of all symbols that fall. Of a spin that the player cuts short the rest lands at once, and in silence.
class CascadeStopSymbolSoundView : public SymbolSoundView {
    OBJECT(CascadeStopSymbolSoundView)

    CascadeStopSymbolSoundView() : SymbolSoundView("PrepareStoppedSymbol") {
        Listen("OnContentUIDetailEvent", {{"SkipSpin", [this](const EventData&) { isSkipped = true; }}});
        // What falls into gaps later is heard again.
        ListenToSlot(StopSymbolSoundView::ON_SLOT_EVENT,
                     {{"StoppedSlotMachine", [this](const EventData&) { isSkipped = false; }}});
    }

protected:
    std::optional<int> FindSound(const BaseSymbol& symbol) override {
        return isSkipped ? std::nullopt : std::optional(symbol.column);
    }

private:
    bool isSkipped = false;
};

DESCRIBE(SymbolSoundView, SlotChannelBehaviour, FIELDS(symbolStopSounds, silence))
DESCRIBE(StopSymbolAtReelSoundView, SymbolSoundView, FIELDS(mask))
DESCRIBE(StopSymbolSoundView, StopSymbolAtReelSoundView, OPERATIONS(OnSpinSlotMachine))
DESCRIBE(StopSymbolPerReelSoundView, StopSymbolSoundView, FIELDS(inARow))
DESCRIBE(CascadeStopSymbolSoundView, SymbolSoundView)

}
