#pragma once

#include <utility>
#include <vector>

#include "engine/base/List.h"
#include "engine/base/Math.h"

namespace Korvane {

using namespace Engine;

// The players of a ladder card go down its lanes, and cross each bar that they meet. Where a lane has one on either
// side, they take the left one.
struct LadderPlan {
    // A part of a way: a lane between two levels, or a bar, which is named for the lane on its left.
    struct Piece {
        bool isBar;
        int x, y;
        int end;  // the lane on which it leaves the player
    };
    struct Player {
        int cell, prizeCell;
        std::vector<Piece> way;
    };
    struct Box {
        int cell;
        bool isBar;
        int x, y;
    };

    // Throws for one without lanes or levels.
    LadderPlan(std::vector<List<bool>> bars, int lanes, Rect room);

    std::vector<Piece> FindWay(int lane) const;
    // From the middle of the card. The lanes go on for half a level below the last bars.
    Vector2 GetPoint(float lane, float level) const;
    Vector2 GetPlace(const Box& box) const;
    std::pair<Vector2, Vector2> GetEnds(const Piece& piece) const;

    const std::vector<List<bool>> bars;  // by level
    const int lanes, levels;
    const Rect room;
    std::vector<Player> players;
    std::vector<Box> boxes;
};

}
