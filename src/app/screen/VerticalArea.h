#pragma once

#include "core/Namespaces.h"
#include "engine/object/Component.h"

namespace Engine {
class Rectangle;
}

namespace Korvane {

// Gives its rectangle the shape of the device that is held upright, with the width that popups are laid out for.
class VerticalRectController : public Component {
    OBJECT(VerticalRectController)

    Ref<Rectangle> pivotRect;  // the room for popups
    Vector2 vertical{640, 1136};
    float minRatio = 1.34f;

    void OnFirstFrame() override { UpdateRect(); }
    void UpdateRect();
    // Whether the room is long enough for popups of that layout.
    bool AvailableVerticalRect() const { return ratio > minRatio; }

private:
    float ratio = 1;
};

// Scales the popups of a device that is held upright: the longer its screen, the nearer to the greatest scale.
class VerticalAreaController : public Component {
    OBJECT(VerticalAreaController)

    Vector3 minScale{1, 1, 1}, maxScale{1, 1, 1};
    float minRatio = 1.33f, maxRatio = 1.77f;

    Vector3 GetVerticalScale() const;
    void UpdateScale();
};

}
