/*
 * Finds the ways down a ladder and where its parts lie on the card. Entry i in a level's bars
 * stands for the bar between lanes i and i + 1. FindWay follows them from the top and returns
 * pieces; GetEnds and GetPlace turn pieces and boxes into points, both by way of GetPoint.
 */
#include "meta/scratchers/cards/LadderPlan.h"

#include <stdexcept>

namespace Korvane {

// Reads the size from this->bars, since the parameter has been moved from by then. That needs bars
// to stay declared before levels.
LadderPlan::LadderPlan(std::vector<List<bool>> bars, int lanes, Rect room)
    : bars(std::move(bars)), lanes(lanes), levels(static_cast<int>(this->bars.size())), room(room) {
    if (lanes < 2 || levels < 1) throw std::out_of_range("a ladder without lanes or levels");
}

// From lane 1, with one level whose only bar is bar 0, the way is lane 1, bar 0 with end 0, and
// lane 0 at y 1. This last piece is always added, and its end is the lane of the prize.
std::vector<LadderPlan::Piece> LadderPlan::FindWay(int lane) const {
    std::vector<Piece> way;
    for (int level = 0; level < levels; ++level) {
        way.push_back({false, lane, level, lane});
        if (lane > 0 && bars[level].at(lane - 1)) {
            way.push_back({true, lane - 1, level, lane - 1});
            --lane;
        } else if (lane < lanes - 1 && bars[level].at(lane)) {
            way.push_back({true, lane, level, lane + 1});
            ++lane;
        }
    }
    way.push_back({false, lane, levels, lane});
    return way;
}

// A lane's point is in the middle of its column. The extra half level is the tail: 4 levels in a
// height of 450 are 100 each, with 50 left below.
Vector2 LadderPlan::GetPoint(float lane, float level) const {
    return {room.x + room.width * (lane + 0.5f) / static_cast<float>(lanes),
            room.Top() - room.height * level / (static_cast<float>(levels) + 0.5f)};
}

Vector2 LadderPlan::GetPlace(const Box& box) const {
    const auto x = static_cast<float>(box.x), y = static_cast<float>(box.y);
    return box.isBar ? GetPoint(x + 0.5f, y + 1) : GetPoint(x, y + 0.5f);
}

std::pair<Vector2, Vector2> LadderPlan::GetEnds(const Piece& piece) const {
    const auto x = static_cast<float>(piece.x), y = static_cast<float>(piece.y), end = static_cast<float>(piece.end);
    // Starts at the lane that isn't the end: bar 2 joins lanes 2 and 3, so an end of 3 gives 4 + 1
    // - 3 = 2, and an end of 2 gives 3.
    if (piece.isBar) return {GetPoint(2 * x + 1 - end, y + 1), GetPoint(end, y + 1)};
    return {GetPoint(x, y), GetPoint(x, piece.y == levels ? y + 0.5f : y + 1)};
}

}
