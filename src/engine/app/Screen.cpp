#include "engine/app/Screen.h"

#include <utility>

namespace Engine {

void Screen::Turn() {
    using enum ScreenOrientation;
    const bool chooses = orientation == AutoRotation || orientation == Unknown;
    const bool mayStand = chooses ? autorotateToPortrait || autorotateToPortraitUpsideDown
                                  : orientation == Portrait || orientation == PortraitUpsideDown;
    const bool mayLie = chooses ? autorotateToLandscapeLeft || autorotateToLandscapeRight
                                : orientation == LandscapeLeft || orientation == LandscapeRight;
    if (mayStand != mayLie && mayStand != IsPortrait()) std::swap(width, height);
}

Screen& Screen::Current() {
    static Screen screen;
    return screen;
}

}
