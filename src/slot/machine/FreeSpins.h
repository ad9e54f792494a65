#pragma once

#include "engine/object/SceneEvent.h"
#include "slot/engine/records/SymbolAttribute.h"
#include "slot/machine/MachineFeature.h"
#include "slot/machine/ReelWindow.h"

namespace ZaruDovido::Slot {

// Plays the spins that came with a bonus. "./customData/isFreeSpin" tells that they are under way. Those that are won
// and played between others belong to them: these go on afterwards, and end with one total.
class FreeSpins : public MachineFeature {
    OBJECT(FreeSpins)

    SymbolAttribute trigger = SymbolAttribute::Scatter1;  // of the symbols that have won them
    bool isAnnounced = false;                             // a wheel or a choice has shown those
    Ref<ReelWindow> reels;                                // other ones than those of the base game
    std::string detail = "FREE_SPINS_DETAIL";             // the key of what is special in them; {0} is the multiplier
    SceneEvent<bool> onChanged;                           // whether they are under way

    FreeSpins() { music = "Free_Spins_Music"; }

    Routine OnEnter() override;
    Routine PlayBonus() override;
    void OnTurnEnd() override { SetPlaying(false); }

protected:
    // What comes before the first spin, after one that wins more, and after the last.
    virtual Routine Introduce(int count, int64_t multiplier);
    virtual Routine AnnounceMore(int count, int64_t multiplier);
    virtual Routine Conclude();

    // Says how many there are, after what has won them.
    Routine Announce(int count, std::string details);
    void SetPlaying(bool isPlaying);
};

}
