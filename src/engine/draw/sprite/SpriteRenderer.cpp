/*
 * Draws a sprite as one or more rectangles of its texture. Draw finds the area in the sprite's own
 * units, leaves early if the view doesn't show it, sets up the masks and hands the parts from
 * Divide to the shading. Divide cuts each axis on its own into borders and middle, then pairs each
 * row with each column.
 */
#include "engine/draw/sprite/SpriteRenderer.h"

#include "engine/draw/Shading.h"
#include "engine/draw/Smear.h"
#include "engine/draw/sprite/SpriteMask.h"
#include "engine/object/SceneObject.h"

namespace Engine {

namespace {

// A stretch of the picture along one axis, in its pixels, and how long it becomes.
struct Stretch {
    float from, to, length;
};

// The start border, the middle once or again and again, and the end border.
void DivideAxis(float size, float start, float end, float wanted, bool repeats, std::vector<Stretch>& parts) {
    const float borders = start + end;
    // Where there is no room for the borders, they shrink.
    const float shrink = borders > wanted && borders > 0 ? wanted / borders : 1;
    parts.clear();
    if (start > 0) parts.push_back({0, start, start * shrink});
    const float middle = size - borders;
    float room = wanted - borders * shrink;
    if (middle > 0 && room > 0) {
        // Whole middles come first and the rest is cut off, not squeezed: a middle of 6 in a room
        // of 16 gives 6, 6 and 4.
        if (repeats)
            for (; room > middle && parts.size() < 1000; room -= middle) parts.push_back({start, size - end, middle});
        parts.push_back({start, repeats ? start + room : size - end, room});
    }
    if (end > 0) parts.push_back({size - end, size, end * shrink});
}

}

std::span<const PicturePart> Divide(const Picture& picture, const Rect& area, SpriteDrawMode mode, float unit) {
    static std::vector<PicturePart> parts;
    static std::vector<Stretch> columns, rows;
    parts.clear();
    const Rect uv = picture.GetUV();
    if (mode == SpriteDrawMode::Simple) {
        parts.push_back({area, uv});
        return parts;
    }
    const Vector2 size = picture.GetSize();
    const Vector4 border = picture.border;
    // The division works in pixels of the picture, so the area is divided by the unit here and the
    // lengths are multiplied by it again below.
    DivideAxis(size.x, border.x, border.z, area.width / unit, mode == SpriteDrawMode::Tiled, columns);
    DivideAxis(size.y, border.y, border.w, area.height / unit, mode == SpriteDrawMode::Tiled, rows);
    float y = area.y;
    for (const Stretch& row : rows) {
        float x = area.x;
        for (const Stretch& column : columns) {
            // Rows go up from the bottom but the texture's y goes down from the top, hence the 1
            // minus: in a height of 10, the row from 0 to 2 shows 0.8 to 1 of the picture.
            parts.push_back(
                {{x, y, column.length * unit, row.length * unit},
                 {uv.x + uv.width * column.from / size.x, uv.y + uv.height * (1 - row.to / size.y),
                  uv.width * (column.to - column.from) / size.x, uv.height * (row.to - row.from) / size.y}});
            x += column.length * unit;
        }
        y += row.length * unit;
    }
    return parts;
}

Rect SpriteRenderer::GetLocalArea() const {
    if (!sprite) return {};
    if (drawMode == SpriteDrawMode::Simple || size == Vector2()) return sprite->GetPlace(1 / sprite->pixelsPerUnit);
    // The pivot is a part of the size: 0.5 of a width of 4 puts the left edge at -2.
    return {-sprite->pivot.x * size.x, -sprite->pivot.y * size.y, size.x, size.y};
}

void SpriteRenderer::Draw(const View& view) {
    if (!sprite || !sprite->texture || color.a <= 0) return;
    Matrix toWorld = sceneObject->WorldMatrix();
    // The pivot is at the origin, so turning an axis round mirrors the sprite about its pivot.
    if (flipX) toWorld.x = toWorld.x * -1;
    if (flipY) toWorld.y = toWorld.y * -1;
    Rect area = GetLocalArea();
    // A quarter of the height is added at both ends: -2 to 2 becomes -3 to 3.
    if (isSmeared) area = {area.x, area.y - area.height / 4, area.width, area.height * 1.5f};
    const Rect covered = view.Cover(toWorld, area);
    if (!view.Shows(covered)) return;

    // Declared before the shading so that it ends after it, while the mask still holds.
    const SpriteMask::Use masks(view, *this, covered);
    Shading shading(view, material, values);
    if (isSmeared) return shading.Add(&Smear(*sprite), toWorld, area, {0, 0, 1, 1}, color);
    for (const auto& [place, uv] : Divide(*sprite, area, drawMode, 1 / sprite->pixelsPerUnit))
        shading.Add(sprite->texture, toWorld, place, uv, color);
}

DESCRIBE(SpriteRenderer, Renderer, FIELDS(sprite, color, flipX, flipY, drawMode, size, maskInteraction),
         OPERATIONS(SetSprite, SetColor))

}
