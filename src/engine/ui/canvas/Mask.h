#pragma once

#include "engine/ui/UiComponent.h"

namespace Engine {

enum class MaskShape { Rectangle, Graphic };
ENUM_NAMES(MaskShape, Rectangle, Graphic)

// Shows what is below its scene object only within its rectangle, or only where the graphic beside it is.
class Mask : public UiComponent {
    OBJECT(Mask)

    MaskShape shape = MaskShape::Rectangle;
    bool showsGraphic = true;  // or uses it as a shape only
    float inset = 0;           // how much narrower than its rectangle the one is through which it shows
    bool outside = false;      // the other way round: shows what is below only where the graphic isn't
};

}
