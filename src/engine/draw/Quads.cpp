/*
 * Collects rectangles as two triangles each and draws them in one call for as long as the texture
 * stays the same. A change of texture or the destructor flushes, which keeps the drawing order.
 * The lists are shared by all Quads, so one must be finished before another gathers.
 */
#include "engine/draw/Quads.h"

namespace Engine {

namespace {

// Kept from one use to the next, so that a frame allocates nothing.
std::vector<Corner> quadCorners;
std::vector<int> quadTriangles;

}

Quads::Quads(Painter& painter, Blend blend) : painter(painter), blend(blend) {}
Quads::~Quads() { Flush(); }

void Quads::Add(const Texture* wanted, const Corners& at, const Rect& uv, const std::array<Color, 4>& colors) {
    if (wanted != texture) Flush();
    texture = wanted;
    const int first = static_cast<int>(quadCorners.size());
    quadCorners.insert(quadCorners.end(), {{at[0], {uv.x, uv.y}, colors[0]},
                                           {at[1], {uv.Right(), uv.y}, colors[1]},
                                           {at[2], {uv.Right(), uv.Top()}, colors[2]},
                                           {at[3], {uv.x, uv.Top()}, colors[3]}});
    // Indices count from the first corner of this rectangle: after two others they are 8, 9, 10
    // and 8, 10, 11.
    quadTriangles.insert(quadTriangles.end(), {first, first + 1, first + 2, first, first + 2, first + 3});
}

void Quads::Add(const Texture* wanted, const Matrix& toPixels, const Rect& place, const Rect& uv,
                const std::array<Color, 4>& colors) {
    const auto at = [&](float x, float y) { return Vector2(toPixels.Point({x, y})); };
    // The place has y upwards, so Top() is its upper edge, while the uv has y downwards and starts
    // at the upper edge.
    Add(wanted,
        {at(place.x, place.Top()), at(place.Right(), place.Top()), at(place.Right(), place.y), at(place.x, place.y)},
        uv, colors);
}

void Quads::Flush() {
    if (!quadTriangles.empty()) painter.Draw(texture, quadCorners, quadTriangles, blend);
    quadCorners.clear();
    quadTriangles.clear();
}

}
