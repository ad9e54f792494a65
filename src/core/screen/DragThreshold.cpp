#include "core/Namespaces.h"
#include "engine/app/Screen.h"
#include "engine/ui/pointer/InputRouter.h"

namespace RedoDoror {

// On a dense screen a finger covers more pixels before it means a drag.
class DragThreshold : public Component {
    OBJECT(DragThreshold)

    void OnFirstFrame() override {
        constexpr float PLAIN_DOTS_PER_INCH = 160;
        int& pixels = InputRouter::dragThreshold;
        pixels = std::max(
            pixels, static_cast<int>(Screen::Current().dotsPerInch * static_cast<float>(pixels) / PLAIN_DOTS_PER_INCH));
    }
};
DESCRIBE(DragThreshold, Component)

}
