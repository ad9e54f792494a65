#pragma once

#include "core/singleton/WeakComponentSingleton.h"
#include "engine/app/Screen.h"
#include "engine/describe/Describe.h"
#include "wire/messages/Forward.h"

namespace Engine {
ENUM_NAMES(ScreenOrientation, Unknown, Portrait, PortraitUpsideDown, LandscapeLeft, LandscapeRight, AutoRotation)
}

namespace Korvane {

// The game lies, and some of its screens stand. A desktop's window turns as a phone would.
class OrientationUtils : public WeakComponentSingleton<OrientationUtils> {
    OBJECT(OrientationUtils)

    ScreenOrientation contentOrientation = ScreenOrientation::LandscapeLeft;  // that the scenes are laid out for

    static bool IsContentPortrait() {
        return Instance() && Instance()->contentOrientation != ScreenOrientation::LandscapeLeft;
    }
    // Lets the screen turn to either side of that, and no further.
    static void Turn(bool toPortrait);
    // "OnChangeOrientation", once the screen has had the time to turn.
    static void Announce(ScreenOrientation orientation);
};

namespace MetaGameUtils {

inline constexpr const char* ON_FINISHED_CHANGE_ORIENTATION = "OnFinishedChangeOrientation";

struct OrientationFadeOptions {
    Ref<SceneObject> caller;    // hears that event once the screen has turned
    bool isAutoFadeOut = true;  // else the screen stays dark until the fade is sent "OnFadeOut"
    bool useFadeIn = true, useFadeOut = true;
    float delay = 0.2f;
};
// Turns the screen behind a fade, which it returns. Null when it is turned that way already.
SceneObject* SetOrientation(ClientModels::Orientation target, const OrientationFadeOptions& options = {});

}

}
