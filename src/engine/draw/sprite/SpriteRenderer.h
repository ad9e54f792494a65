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
    Vector2 size;            // in units of the world, for the modes that stretch; the picture's own when zero
    bool isSmeared = false;  // as what rushes up or down
    MaskInteraction maskInteraction = MaskInteraction::None;

    void Draw(const View& view) override;
    // What it covers, seen from its scene object.
    Rect GetLocalArea() const;

    void SetSprite(const Ref<Picture>& picture) { sprite = picture; }
    void SetColor(Color value) { color = value; }
};

// A part of a picture where it is stretched or repeated: its place, and what it shows of the texture.
struct PicturePart {
    Rect place;
    Rect uv;  // from 0 to 1, y from the top
};
// How a picture fills a rectangle. Unit is the size of one of its pixels. The parts are good until the next call.
std::span<const PicturePart> Divide(const Picture& picture, const Rect& area, SpriteDrawMode mode, float unit);

}
