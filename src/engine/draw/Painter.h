#pragma once

#include <span>

#include "engine/base/Math.h"

namespace Engine {

class Texture;

// A corner of what is drawn: its place on the screen in pixels with y growing downwards, its place in the texture from
// 0 to 1, with (0, 0) at the upper left, and the colour that the texture is multiplied with.
struct Corner {
    Vector2 at;
    Vector2 uv;
    Color color;
};

enum class Blend { Normal, Additive, Multiply };

// Makes other colours of those of a texture: each from red, green, blue and 1, and how solid they are from what they
// were.
struct Filter {
    Vector4 red{1, 0, 0, 0}, green{0, 1, 0, 0}, blue{0, 0, 1, 0};
    float solidGain = 1, solidOffset = 0;

    bool operator==(const Filter&) const = default;
};

// Where a frame is drawn. Cameras and canvases call it in drawing order, far things first.
class Painter {
public:
    virtual ~Painter() = default;

    virtual Vector2 GetSize() const = 0;  // in pixels
    // Triangles of one texture, or of plain colour where there is none.
    virtual void Draw(const Texture* texture, std::span<const Corner> corners, std::span<const int> triangles,
                      Blend blend = Blend::Normal) = 0;
    // Nothing is drawn outside of the rectangle until the matching PopClip. Rectangles within one another intersect.
    virtual void PushClip(const Rect& pixels) = 0;
    virtual void PopClip() = 0;
    // Where anything is drawn at all.
    virtual Rect GetClip() const { return {0, 0, GetSize().x, GetSize().y}; }

    // What is drawn from BeginMask to UseMask doesn't show. What is drawn from there to EndMask shows only where that
    // is, and as strongly: or, outside of it, where it isn't. Masks within one another multiply.
    virtual void BeginMask() {}
    virtual void UseMask(bool /*outside*/ = false) {}
    virtual void EndMask() {}

    // Counts for what is drawn from now on.
    virtual void SetFilter(const Filter& /*filter*/) {}
    // Spreads each point of all that is drawn so far by about that many pixels. Not within a mask.
    virtual void Blur(float /*radius*/) {}
};

}
