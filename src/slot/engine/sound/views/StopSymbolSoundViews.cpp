#include <optional>

#include "core/events/ChannelBehaviour.h"
#include "engine/object/World.h"
#include "slot/engine/records/SymbolMask.h"
#include "slot/engine/sound/GSManager.h"
#include "slot/engine/symbols/BaseSymbol.h"

namespace RedoDoror {

// Plays a sound for symbols that are about to come to rest.
class SymbolSoundView : public SlotChannelBehaviour {
    OBJECT(SymbolSoundView)

    static constexpr std::string_view ON_SLOT_DETAIL_EVENT = "OnSlotDetailEvent";

    std::vector<std::string> symbolStopSounds;  // the last one counts for all further numbers too
    float silence = 0;  // seconds after one in which no other is heard: those of a press are one

protected:
    explicit SymbolSoundView(const char* eventName)
        : SlotChannelBehaviour(ON_SLOT_DETAIL_EVENT,
                               {{eventName, [this](const EventData& eventData) { OnSlotDetailEvent(eventData); }}}) {}
    // The number of its sound, or none.
    virtual std::optional<int> FindSound(const BaseSymbol& symbol) = 0;

private:
    void OnSlotDetailEvent(const EventData& eventData) {
        const auto sound = FindSound(*eventData.value.To<Ref<BaseSymbol>>());
        const double now = World::Current().clock.time;
        if (!sound || now < heardAt + silence) return;
        heardAt = now;
        GSManager::Play(symbolStopSounds.at(std::min(*sound, static_cast<int>(symbolStopSounds.size()) - 1)));
    }

    double heardAt = -INFINITY;
};
DESCRIBE(SymbolSoundView, SlotChannelBehaviour, FIELDS(symbolStopSounds, silence))

class CascadeStopSymbolSoundView : public SymbolSoundView {
    OBJECT(CascadeStopSymbolSoundView)

    CascadeStopSymbolSoundView() : SymbolSoundView("PrepareStoppedSymbol") {}

protected:
    std::optional<int> FindSound(const BaseSymbol& symbol) override { return symbol.column; }
};
DESCRIBE(CascadeStopSymbolSoundView, SymbolSoundView)

// For those symbols that the player waits for, by their reel.
class StopSymbolAtReelSoundView : public SymbolSoundView {
    OBJECT(StopSymbolAtReelSoundView)

    SymbolAttribute mask{};

    StopSymbolAtReelSoundView() : SymbolSoundView("PrepareStoppedSpecialSymbol") {}

protected:
    virtual int Count(const BaseSymbol& symbol) { return symbol.column; }
    std::optional<int> FindSound(const BaseSymbol& symbol) override {
        if (!SymbolMask::HasAttribute(*symbol.symbolInfo, mask)) return std::nullopt;
        return Count(symbol);
    }
};
DESCRIBE(StopSymbolAtReelSoundView, SymbolSoundView, FIELDS(mask))

// The more of them a spin has brought, the further the sounds go.
class StopSymbolSoundView : public StopSymbolAtReelSoundView {
    OBJECT(StopSymbolSoundView)

    static constexpr std::string_view ON_SLOT_EVENT = "OnSlotEvent";
    static constexpr const char* ON_SPIN_SLOT_MACHINE_EVENT = "SpinSlotMachine";

    int symbolCount = 0;

    StopSymbolSoundView() {
        ListenToSlot(ON_SLOT_EVENT, {{ON_SPIN_SLOT_MACHINE_EVENT, [this](const EventData&) { OnSpinSlotMachine(); }}});
    }

    virtual void OnSpinSlotMachine() { symbolCount = 0; }

protected:
    int Count(const BaseSymbol&) override { return symbolCount++; }
};
DESCRIBE(StopSymbolSoundView, StopSymbolAtReelSoundView, OPERATIONS(OnSpinSlotMachine))

// The same by the reels that have brought some.
class StopSymbolPerReelSoundView : public StopSymbolSoundView {
    OBJECT(StopSymbolPerReelSoundView)

    int symbolAppearReelCount = 0;  // -1 before the first of a spin
    int prevReelIndex = 0;

    void OnSpinSlotMachine() override {
        symbolAppearReelCount = -1;
        prevReelIndex = 0;
    }

protected:
    int Count(const BaseSymbol& symbol) override {
        if (symbolAppearReelCount < 0 || symbol.column != prevReelIndex) ++symbolAppearReelCount;
        prevReelIndex = symbol.column;
        return symbolAppearReelCount;
    }
};
DESCRIBE(StopSymbolPerReelSoundView, StopSymbolSoundView)

}
