#include "core/Namespaces.h"
#include "engine/app/Screen.h"
#include "engine/object/SceneObject.h"

namespace RedoDoror {

// Halves the resolution of a screen that is much larger than the game needs, once.
class ScreenScaler : public Component {
    OBJECT(ScreenScaler)

    Vector2 referenceResolution;

    void OnFirstFrame() override {
        const int mostWidth = static_cast<int>(2 * referenceResolution.x);
        const int mostHeight = static_cast<int>(2 * referenceResolution.y);
        Screen& screen = Screen::Current();
        while (screen.width > mostWidth && screen.height > mostHeight) {
            screen.width /= 2;
            screen.height /= 2;
        }
        Destroy(*this);
    }
};

DESCRIBE(ScreenScaler, Component, FIELDS(referenceResolution))

}
