#pragma once

#include "graph/Blackboard.h"
#include "slot/engine/records/Cell.h"
#include "slot/machine/show/Meter.h"

namespace ZaruDovido::Slot::FSF {  // fishing

// Only what stands in it counts.
struct Frame {
    int column, row;  // from its lowest row upwards
    int width, height;

    // As the server tells it. Throws std::out_of_range for one that leaves the reels.
    explicit Frame(const Ref<Blackboard>& told);

    bool Covers(Cell cell) const;
    // Reel by reel, from the top.
    std::vector<Cell> GetCells() const;
};

// What a fish multiplies the stake by in the room's game; 0 for what is none.
int64_t GetMultiplierOf(int symbol);

// Shows a frame on whatever it lies on: the reels, or a small picture of them.
class FSFWinFrame : public Component {
    OBJECT(FSFWinFrame)

    Ref<Animator> animator;
    Ref<Meter> multiplier;  // may be missing

    // It shows its multiplier where that is more than 1.
    Routine Move(Frame to, int64_t times = 1);
    // Puts it where another one is, of the same size.
    void LieOver(const FSFWinFrame& other) const;
    // While the reels under it have yet to stop.
    void SetWaiting(bool isWaiting) const { animator->SetBool("Awaits", isWaiting); }

private:
    void Lay(Vector2 min, Vector2 max) const;
};

}
