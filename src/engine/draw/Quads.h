#pragma once

#include <array>
#include <vector>

#include "engine/draw/Painter.h"

namespace Engine {

// Gathers rectangles, turned and bent as they may be, and hands those of one texture to the painter together.
class Quads {
public:
    explicit Quads(Painter& painter, Blend blend = Blend::Normal);
    ~Quads();
    Quads(const Quads&) = delete;
    Quads& operator=(const Quads&) = delete;

    using Corners = std::array<Vector2, 4>;  // upper left, upper right, lower right, lower left

    void Add(const Texture* texture, const Corners& at, const Rect& uv, Color color) {
        Add(texture, at, uv, {color, color, color, color});
    }
    void Add(const Texture* texture, const Corners& at, const Rect& uv, const std::array<Color, 4>& colors);
    // A rectangle of a space with y upwards, from which the matrix leads to the painter's pixels.
    void Add(const Texture* texture, const Matrix& toPixels, const Rect& place, const Rect& uv, Color color) {
        Add(texture, toPixels, place, uv, {color, color, color, color});
    }
    void Add(const Texture* texture, const Matrix& toPixels, const Rect& place, const Rect& uv,
             const std::array<Color, 4>& colors);

private:
    void Flush();

    Painter& painter;
    Blend blend;
    const Texture* texture = nullptr;
};

}
