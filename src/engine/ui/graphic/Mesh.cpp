/*
 * Collects corners and triangles and hands them to the painter in one call. Start comes first, as
 * AddCorner applies its matrix and colour at once.
 */
#include "engine/ui/graphic/Mesh.h"

namespace Engine {

void Mesh::Start(const Matrix& matrix, Color shade) {
    toPixels = matrix;
    color = shade;
    corners.clear();
    triangles.clear();
}

int Mesh::AddCorner(Vector2 place, Vector2 uv) {
    corners.push_back({toPixels.Point(place), uv, color});
    return static_cast<int>(corners.size()) - 1;
}

// Corners go clockwise from the upper left, and both triangles share the diagonal from there. The
// texture's y grows downwards, so the upper edge takes uv.y.
void Mesh::AddQuad(const Rect& place, const Rect& uv) {
    if (place.width <= 0 || place.height <= 0) return;
    const int first = AddCorner({place.x, place.Top()}, {uv.x, uv.y});
    AddCorner({place.Right(), place.Top()}, {uv.Right(), uv.y});
    AddCorner({place.Right(), place.y}, {uv.Right(), uv.Top()});
    AddCorner({place.x, place.y}, {uv.x, uv.Top()});
    AddTriangle(first, first + 1, first + 2);
    AddTriangle(first, first + 2, first + 3);
}

void Mesh::Draw(Painter& painter, const Texture* texture, Blend blend) const {
    if (!triangles.empty() && color.a > 0) painter.Draw(texture, corners, triangles, blend);
}

}
