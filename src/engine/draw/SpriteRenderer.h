#pragma once

#include "engine/draw/Picture.h"
#include "engine/draw/Renderer.h"

namespace Engine {

enum class SpriteDrawMode {
    Simple,
    Sliced,  // the borders keep their size, the rest stretches
    Tiled,   // the borders keep their size, the rest repeats
};
ENUM_NAMES(SpriteDrawMode, Simple, Sliced, Tiled)

enum class MaskInteraction { None, VisibleInsideMask, VisibleOutsideMask };
ENUM_NAMES(MaskInteraction, None, VisibleInsideMask, VisibleOutsideMask)

// Shows a picture in the world, with its pivot at the scene object.
class SpriteRenderer : public Renderer {
    OBJECT(SpriteRenderer)

    Ref<Picture> sprite;
    Color color;
    bool flipX = false;
    bool flipY = false;
    SpriteDrawMode drawMode = SpriteDrawMode::Simple;
    Vector2 size;  // in units of the world, for the modes that stretch; the picture's own when zero
    MaskInteraction maskInteraction = MaskInteraction::None;

    void Draw(const View& view) override;
    // What it covers, seen from its scene object.
    Rect GetLocalArea() const;

    void SetSprite(const Ref<Picture>& picture) { sprite = picture; }
    void SetColor(Color value) { color = value; }
};

// Visits the parts of a picture as it fills a rectangle, each with its own rectangle and that of the texture, from 0 to
// 1 with y from the top. Unit is the size of one of the picture's pixels.
void VisitParts(const Picture& picture, const Rect& area, SpriteDrawMode mode, float unit,
                const std::function<void(const Rect& place, const Rect& uv)>& visit);

}
