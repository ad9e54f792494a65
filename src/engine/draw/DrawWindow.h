#pragma once

#include "engine/object/Component.h"

namespace Engine {

struct View;

// Sprites, lines and texts of the world that stand below it show only within its rectangle, whatever their order.
class DrawWindow : public Component {
    OBJECT(DrawWindow)

    Rect GetPixels(const View& view) const;
};

}
