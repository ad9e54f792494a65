/*
 * Makes drawings that look random but can be repeated exactly, to compare painters with one
 * another. A drawing is a list of seeds and one picture; Draw turns each seed into a shape with a
 * generator of its own. So the same drawing gives the same calls to every painter of the same size
 * until Change replaces a seed or Play alters the picture.
 */
#pragma once

#include <random>

#include "engine/draw/Filters.h"
#include "engine/draw/Quads.h"
#include "engine/draw/Texture.h"

namespace Test {

using namespace Engine;

// Shapes of every kind over one another: turned and upright, plain and textured, tinted, clipped, masked, filtered and
// blended in every way.
class RandomDrawing {
public:
    RandomDrawing(int count, unsigned seed) : random(seed) {
        for (int i = 0; i < count; ++i) seeds.push_back(random());
        // Gradients and stripes show shifts in both directions, and the columns from 50 on have an
        // alpha of 0.4 to test blending.
        for (int i = 0; i < 64 * 48; ++i)
            picture.EditPixels()[i] = ToPixel({static_cast<float>(i % 64) / 64, static_cast<float>(i % 7) / 7,
                                               i / 64 % 16 < 8 ? 1.0f : 0.0f, i % 64 < 50 ? 1.0f : 0.4f});
    }

    // Replaces one of the shapes.
    void Change() { seeds[random() % seeds.size()] = random(); }

    // Moves the picture on some of them, as a video does.
    void Play() {
        const std::span<Pixel> pixels = picture.EditPixels();
        // The first five pixels wrap around to the end, so no colour is lost however often this is
        // called.
        std::ranges::rotate(pixels, pixels.begin() + 5);
    }

    void Draw(Painter& painter) const {
        for (const unsigned seed : seeds) DrawShape(painter, seed);
    }

private:
    void DrawShape(Painter& painter, unsigned seed) const {
        std::mt19937 dice(seed);
        const auto between = [&](float low, float high) {
            // Goes in 4096 steps from low, which can occur, to just below high.
            return low + (high - low) * static_cast<float>(dice() % 4096) / 4096;
        };
        const Vector2 size = painter.GetSize();
        // Reaches a tenth of the size beyond each edge, so that some shapes are cut by the frame.
        const auto place = [&] { return Vector2{between(-0.1f, 1.1f) * size.x, between(-0.1f, 1.1f) * size.y}; };
        const auto color = [&] { return Color{between(0, 1), between(0, 1), between(0, 1), between(0.2f, 1)}; };
        const auto shape = [&](Blend blend) {
            const Vector2 at = place();
            const float angle = dice() % 2 ? between(0, 6) : 0, width = between(3, 60), height = between(3, 60);
            const Vector2 x{std::cos(angle) * width, std::sin(angle) * width};
            // At right angles to x, so the shape stays a rectangle when turned. Half of them have
            // an angle of 0 and remain upright.
            const Vector2 y{-std::sin(angle) * height, std::cos(angle) * height};
            const Color one = color();
            // One in three gets another colour at the corner opposite to its start.
            const std::array<Color, 4> colors{one, one, dice() % 3 ? one : color(), one};
            const Texture* const textures[] = {nullptr, &picture, &GetNoise()};
            Quads(painter, blend).Add(textures[dice() % 3], {at, at + x, at + x + y, at + y}, {0, 0, 1, 1}, colors);
        };
        const bool isClipped = dice() % 4 == 0, isMasked = dice() % 4 == 0, isFiltered = dice() % 4 == 0;
        if (isClipped) {
            const Vector2 at = place();
            painter.PushClip({at.x, at.y, between(0, 90), between(0, 90)});
        }
        if (isMasked) {
            painter.BeginMask();
            // These shapes already obey the clip, but not the filter, which is set after them.
            for (int i = 0; i < 3; ++i) shape(Blend::Normal);
            painter.UseMask(dice() % 2);
        }
        if (isFiltered) painter.SetFilter(Shifted(between(0, 360), between(-1, 1), between(-1, 1)));
        shape(static_cast<Blend>(dice() % 3));
        // Whatever was set is undone in reverse order, so that the next seed starts from a plain
        // painter.
        if (isFiltered) painter.SetFilter({});
        if (isMasked) painter.EndMask();
        if (isClipped) painter.PopClip();
    }

    std::mt19937 random;
    std::vector<unsigned> seeds;
    Texture picture{64, 48};
};

}
