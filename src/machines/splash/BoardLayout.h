#pragma once

#include <vector>

#include "engine/base/Math.h"

// The board of pegs, as the game shows it and as tools/RecordBalls.cpp lets balls fall over it: in units of the stage.
namespace ZaruDovido::Slot::PLK::BoardLayout {

constexpr int GOALS = 11, PEG_ROWS = 8;
constexpr float GOAL_WIDTH = 64, GOAL_TOP = -172, RELEASE = 186, FIRST_ROW = 142, ROW_HEIGHT = 40;
constexpr float BALL_RADIUS = 13, PEG_RADIUS = 7;

inline float GoalX(int goal) { return GOAL_WIDTH * (goal - GOALS / 2); }

// The last row stands between the goals.
inline std::vector<Engine::Vector2> Pegs() {
    std::vector<Engine::Vector2> pegs;
    for (int row = 0; row < PEG_ROWS; ++row) {
        const bool isBetween = (PEG_ROWS - row) % 2 == 1;
        for (int i = 0; i < GOALS + isBetween; ++i)
            pegs.push_back({GoalX(i) - (isBetween ? GOAL_WIDTH / 2 : 0), FIRST_ROW - row * ROW_HEIGHT});
    }
    return pegs;
}

}
