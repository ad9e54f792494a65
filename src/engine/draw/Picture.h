#pragma once

#include "engine/draw/Painting.h"

namespace Engine {

// A part of a texture as images and sprites show it.
//
// Its file is a PNG, JPEG or SVG, shown whole, or a JSON object of type "Engine.Picture": its fields, and in place of a
// texture a drawing with some of its words replaced, an emoji, or an emoji within a drawing, which shows it as the
// image "emoji.png".
//
//     {"drawing": "Frame", "replace": {"gold": "#c0c0ff"}}
//     {"emoji": "🍒"}
//     {"drawing": "Medal", "emoji": "🍒"}
class Picture : public Asset {
    OBJECT(Picture)

    Picture() = default;
    // All of a texture that is owned elsewhere.
    explicit Picture(Texture& texture);

    Ref<Texture> texture;
    Rect area;                  // in the texture's pixels from its upper left; all of it when empty
    Vector2 pivot{0.5f, 0.5f};  // the point that stands at its scene object, from the lower left to (1, 1)
    Vector4 border;             // left, bottom, right and top: what keeps its size when the picture is stretched
    float pixelsPerUnit = 100;  // how many of its pixels make a unit of the world

    void Decode(std::string_view data) override;
    void Load(std::string_view data, Content& content) override;

    Vector2 GetSize() const;  // in pixels; a drawing's in its units
    // What it covers when one of its pixels has that size, seen from its pivot.
    Rect GetPlace(float pixelSize = 1) const;
    // The area as corners need it: from 0 to 1, y from the top.
    Rect GetUV() const;

private:
    void Draw(const Json& json, Content& content);

    std::shared_ptr<Painting> painting;  // none where the texture is owned elsewhere
};

}
