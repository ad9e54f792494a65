#pragma once

#include "core/Namespaces.h"
#include "engine/draw/Texture.h"
#include "engine/ui/layout/Rectangle.h"

namespace RedoDoror {

enum class ClippingType {
    Rect,     // what is within the rectangle shows
    Texture,  // what is under the solid parts of a texture that fills it
};
ENUM_NAMES(ClippingType, Rect, Texture)

// The window of a ClippingNode.
class ClippingMask : public Component {
    OBJECT(ClippingMask)

    Ref<Rectangle> rectTransform;
    ClippingType clippingType = ClippingType::Rect;
    Vector2 clipSoftness{1000, 1000};  // how sharp its edges are: at 1 it fades from its middle on
    Ref<Texture> clipTexture;
    float cutoff = 0;          // how solid the texture is where nothing shows yet
    float cutoffSoftness = 1;  // how much more solid it is where all shows

    bool IsReady() const { return IsActive() && rectTransform; }
    bool IsTextureMask() const { return clippingType == ClippingType::Texture; }
    // Without its place: leads to a square from -1 to 1.
    Matrix GetClipMatrix() const;
    Vector2 GetCenter() const;
};

}
