#pragma once

#include <optional>

#include "core/events/ChannelBehaviour.h"
#include "slot/engine/records/SymbolAttribute.h"

namespace RedoDoror {

class BaseSymbol;

// Plays a sound for symbols that are about to come to rest.
class SymbolSoundView : public SlotChannelBehaviour {
    OBJECT(SymbolSoundView)

    static constexpr std::string_view ON_SLOT_DETAIL_EVENT = "OnSlotDetailEvent";

    std::vector<std::string> symbolStopSounds;  // the last one counts for all further numbers too
    float silence = 0;  // seconds after one in which no other is heard: those of a press are one

protected:
    explicit SymbolSoundView(const char* eventName);
    // The number of its sound, or none.
    virtual std::optional<int> FindSound(const BaseSymbol& symbol) = 0;

private:
    void OnSlotDetailEvent(const EventData& eventData);

    double heardAt = -INFINITY;
};

// For those symbols that the player waits for, by their reel.
class StopSymbolAtReelSoundView : public SymbolSoundView {
    OBJECT(StopSymbolAtReelSoundView)

    SymbolAttribute mask{};

    StopSymbolAtReelSoundView() : SymbolSoundView("PrepareStoppedSpecialSymbol") {}

protected:
    virtual int Count(const BaseSymbol& symbol);
    std::optional<int> FindSound(const BaseSymbol& symbol) override;
};

// The more of them a spin has brought, the further the sounds go.
class StopSymbolSoundView : public StopSymbolAtReelSoundView {
    OBJECT(StopSymbolSoundView)

    static constexpr std::string_view ON_SLOT_EVENT = "OnSlotEvent";
    static constexpr const char* ON_SPIN_SLOT_MACHINE_EVENT = "SpinSlotMachine";

    int symbolCount = 0;

    StopSymbolSoundView();

    virtual void OnSpinSlotMachine() { symbolCount = 0; }

protected:
    int Count(const BaseSymbol&) override { return symbolCount++; }
};

// The same by the reels that have brought some.
class StopSymbolPerReelSoundView : public StopSymbolSoundView {
    OBJECT(StopSymbolPerReelSoundView)

    bool inARow = false;            // only reels that follow the first one without a gap take the sounds further
    int symbolAppearReelCount = 0;  // -1 before the first of a spin
    int prevReelIndex = 0;

    void OnSpinSlotMachine() override;

protected:
    int Count(const BaseSymbol& symbol) override;
};

}
