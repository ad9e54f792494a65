/*
 * Smears a texture with one coloured band and checks how far the colour runs up and down, and that
 * a second Picture of the same texture gets the same result object.
 */
#include "engine/draw/Smear.h"

#include <gtest/gtest.h>

#include "engine/draw/Picture.h"

using namespace Engine;

TEST(SmearTest, ColoursRunAlongTheWay) {
    Texture texture(32, 64);
    for (int y = 28; y < 32; ++y)
        for (int x = 0; x < 32; ++x) texture.EditPixels()[y * 32 + x] = 0xFF0000FF;
    const Texture& smeared = Smear(Picture(texture));
    // A quarter of the size, with 4 rows more at either end. The band of rows 28 to 31 becomes row
    // 7 + 4 = 11, the middle of the nine coloured ones.
    ASSERT_EQ(smeared.GetSize(), Vector2(8, 16 + 8));
    std::string rows;
    for (int y = 0; y < 24; ++y) rows += smeared.GetPixels()[y * 8] != 0 ? '#' : '.';
    EXPECT_EQ(rows, ".......#########........") << "as far up as down";
    EXPECT_EQ(&Smear(Picture(texture)), &smeared);
}
