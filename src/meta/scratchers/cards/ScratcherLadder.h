#pragma once

#include <set>

#include "meta/scratchers/cards/CardPlan.h"
#include "meta/scratchers/cards/ScratcherCell.h"

namespace Korvane {

// The lanes of a ladder card and the ways of its players, below its cells.
class ScratcherLadder : public View {
    OBJECT(ScratcherLadder)

    // The cells of players and boxes are hidden until they take part.
    void Draw(const CardPlan& plan, Color color, std::vector<Ref<ScratcherCell>> cells);
    // All players at once. What they haven't walked over opens when the last one has arrived.
    Routine Walk();

private:
    static constexpr float V_MOVING_TIME_MAX = 0.8f, H_MOVING_TIME_MAX = 2, DELAY_AFTER_MOVEMENT = 0.2f;

    Element DrawLine(Vector2 from, Vector2 to, float width, Color color,
                     const char* asset = "Scratcher Ladder Line") const;
    // Lets a player or a box grow out of nothing.
    Routine Appear(int cell, float shrinkage, float seconds);
    Routine WalkDown(size_t index);
    float GetTime(const LadderPlan::Piece& piece) const;
    Routine OpenBox(LadderPlan::Piece piece);

    const CardPlan* plan = nullptr;  // of the popup above it
    std::vector<Ref<ScratcherCell>> cells;
    std::set<int> openBoxes;  // by their cells
};

}
