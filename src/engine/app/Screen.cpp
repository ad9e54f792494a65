/*
 * Decides from the orientation settings whether the screen should stand or lie, and swaps its
 * width and height when that wish changes.
 */
#include "engine/app/Screen.h"

#include <utility>

namespace Engine {

Screen::Side Screen::GetWantedSide() const {
    using enum ScreenOrientation;
    const bool chooses = orientation == AutoRotation || orientation == Unknown;
    const bool mayStand = chooses ? autorotateToPortrait || autorotateToPortraitUpsideDown
                                  : orientation == Portrait || orientation == PortraitUpsideDown;
    const bool mayLie = chooses ? autorotateToLandscapeLeft || autorotateToLandscapeRight
                                : orientation == LandscapeLeft || orientation == LandscapeRight;
    return mayStand == mayLie ? Side::Either : mayStand ? Side::Standing : Side::Lying;
}

void Screen::Turn() {
    const Side wanted = GetWantedSide();
    // The wish is remembered even if the shape already fits, so each change acts once and a shape
    // chosen later by the player stays. Either leaves the memory untouched.
    if (wanted == Side::Either || std::exchange(turnedTo, wanted) == wanted) return;
    if ((wanted == Side::Standing) != IsPortrait()) std::swap(width, height);
}

Screen& Screen::Current() {
    static Screen screen;
    return screen;
}

}
