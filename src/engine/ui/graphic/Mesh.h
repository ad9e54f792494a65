#pragma once

#include <vector>

#include "engine/draw/Painter.h"

namespace Engine {

// What a graphic draws, built anew for each frame in room that is used again.
class Mesh {
public:
    // Places from here on are in the space that the matrix leads out of.
    void Start(const Matrix& toPixels, Color color);
    // The part of the texture has its y from the top, see Corner.
    void AddQuad(const Rect& place, const Rect& uv);
    int AddCorner(Vector2 place, Vector2 uv);
    void AddTriangle(int a, int b, int c) { triangles.insert(triangles.end(), {a, b, c}); }
    void Draw(Painter& painter, const Texture* texture, Blend blend) const;

private:
    Matrix toPixels;
    Color color;
    std::vector<Corner> corners;
    std::vector<int> triangles;
};

}
