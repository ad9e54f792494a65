#pragma once

#include "core/Namespaces.h"
#include "engine/object/SceneEvent.h"
#include "engine/time/Routine.h"
#include "graph/tasks/ActionTask.h"

namespace RedoDoror {
class BaseReel;
class MetaSlotMachine;
}

namespace Korvane {

// Turns the small machine beside it, for whoever knows where it is to stop.
class MiniSlot : public Component {
    OBJECT(MiniSlot)

    Owned<ActionTask> makeStrips, build, setResult;  // the last two read "stops"
    float stopInterval = 0.4f, suspense = 1.5f;      // before each reel stops
    SceneEvent<> onSpin;

    // The strips of the machines that are built next, one list for each slot.
    static void PublishReelSets(const List<List<List<int>>>& reelSets);

    // Once, while it is active. The stops are places on the strips, from 0: what the first row shows.
    Routine Build(List<int> stops);
    void Spin();
    Routine StopAt(List<int> stops);
    // All its reels stop at once, as soon as it knows where.
    void Hurry() { isHurried = true; }
    // These are for a reel that stops. The machine that may be open below isn't told: it would take it for its own.
    void PlayReelStop(int reel) const;
    void LightUpAwaited(int reel) const;
    // Where the reels have stopped, or are about to.
    int GetSymbol(int column, int row) const;
    Vector3 GetReelPosition(int column) const;
    void LightUp(int column, int row) const;
    // Plays the symbols of one kind in a row as a win. Returns how many there are.
    int ShowWin(int symbol, int row) const;

private:
    Routine AwaitTurnOf(Ref<BaseReel> reel);
    void SetStops(const List<int>& stops) const;
    MetaSlotMachine& machine() const;

    bool isHurried = false;
};

}
