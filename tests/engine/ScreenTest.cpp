/*
 * Turning a screen swaps its sides only when their current shape contradicts the allowed
 * orientations, so 480 by 720 set by hand outlasts a wish for portrait and becomes 720 by 480 once
 * landscape is wanted.
 */
#include "engine/app/Screen.h"

#include <gtest/gtest.h>

using namespace Engine;

TEST(Screen, TurnsWhenTheGameWantsItAndStaysAsThePlayerMakesIt) {
    Screen screen;
    const auto turned = [&] {
        screen.Turn();
        return std::pair(screen.width, screen.height);
    };
    const auto want = [&](bool toStand) {
        screen.autorotateToPortrait = toStand;
        screen.autorotateToLandscapeLeft = screen.autorotateToLandscapeRight = !toStand;
    };
    screen.width = 480, screen.height = 720;  // by hand
    EXPECT_EQ(turned(), std::pair(480, 720));
    want(true);
    EXPECT_EQ(turned(), std::pair(480, 720));
    want(false);
    EXPECT_EQ(turned(), std::pair(720, 480));
    want(true);
    EXPECT_EQ(turned(), std::pair(480, 720));
}
