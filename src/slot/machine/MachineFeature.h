#pragma once

#include "core/events/ChannelBehaviour.h"
#include "engine/time/Routine.h"

namespace ZaruDovido::Slot {

class MachineFlow;

// What a machine has of its own. The flow awaits the hooks of all that stand at or below it, in their order; those of
// a spin for free spins too. What one throws ends the turn early, with the server's credit. It can also listen to what
// the machine tells its parts.
class MachineFeature : public SlotChannelBehaviour {
    OBJECT(MachineFeature)

    int bonusId = 0;    // of the results that it plays
    std::string music;  // meanwhile; else that of the machine goes on

    // The reels are there, and the bet is chosen.
    virtual Routine OnEnter() { co_return; }
    virtual Routine BeforeSpin() { co_return; }
    // "./spin/response" has come. Strips can still be edited: the edits last until the next spin.
    virtual Routine OnResult() { co_return; }
    // The deck is filled, the reels still spin.
    virtual Routine BeforeStop() { co_return; }
    // Before the wins are counted; when they are in "./spin/winList"; after they are shown.
    virtual Routine AfterStop() { co_return; }
    virtual Routine BeforeWins() { co_return; }
    virtual Routine AfterWins() { co_return; }
    // Before the other bonuses of the spin: the reels still show what has won it.
    virtual bool ComesFirst() const { return false; }
    // "./bonus" is open on its result. The flow claims it afterwards, if it needs that and hasn't been, and closes it.
    virtual Routine PlayBonus() { co_return; }
    // Back to the base game, at once: after each turn, however that has ended.
    virtual void OnTurnEnd() {}

protected:
    MachineFlow& flow() const;
};

// One that shows something of the bet that is set.
class BetFeature : public MachineFeature {
    OBJECT(BetFeature)

protected:
    BetFeature();

    // Also for the first bet, which is chosen before the reels are there.
    virtual void OnBetChanged() = 0;
};

}
