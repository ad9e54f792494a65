/*
 * Turns the screen for a task graph and tells listeners about it. SetOrientation goes through
 * MetaGameUtils and reports the fade object it gets back. The two routines call OrientationUtils
 * directly: Turn comes first, and Announce follows after a delay.
 */
#include "app/screen/Orientation.h"
#include "state/Screens.h"
#include "tasks/MetaTask.h"

namespace Korvane::MetaTasks {

ACTION(SetOrientation, "Set Orientation {0}", Orientation orientation, Out<Orientation> prevOrientation,
       bool manualFadeOut, Out<Ref<SceneObject>> saveAsFadeInOutObj, Out<bool> saveAsEnableFadeInOut) {
    // Read before the change, or it would give the new orientation.
    prevOrientation = GetOrientation();
    SceneObject* const fade = MetaGameUtils::SetOrientation(orientation, {self.sceneObject, !manualFadeOut});
    // Without a fade the object variable keeps its old value, so a graph should look at the flag
    // first.
    if (fade) saveAsFadeInOutObj = fade;
    saveAsEnableFadeInOut = fade != nullptr;
};

ACTION(SetScreenOrientation, "", ScreenOrientation orientation, bool autorotateToPortrait,
       bool autorotateToPortraitUpsideDown, bool autorotateToLandscapeLeft, bool autorotateToLandscapeRight,
       float sendEventDelay = 0.2)
    ->Routine {
    // True just when both landscape directions are barred; one allowed landscape side is enough
    // for false.
    OrientationUtils::Turn(!autorotateToLandscapeLeft && !autorotateToLandscapeRight);
    Screen& screen = Screen::Current();
    screen.autorotateToPortrait = autorotateToPortrait;
    screen.autorotateToPortraitUpsideDown = autorotateToPortraitUpsideDown;
    screen.autorotateToLandscapeLeft = autorotateToLandscapeLeft;
    screen.autorotateToLandscapeRight = autorotateToLandscapeRight;
    screen.orientation = orientation;
    co_await Seconds(sendEventDelay);
    OrientationUtils::Announce(orientation);
};

ACTION(RecoverOrientation, "", float sendEventDelay = 0.2)->Routine {
    // Taken before Turn(false), so it tells of the state being left. From portrait there are two
    // announcements, one at once and one after the delay; otherwise only the later one.
    const bool stood = OrientationUtils::IsContentPortrait() || Screen::Current().IsPortrait();
    OrientationUtils::Turn(false);
    if (stood) OrientationUtils::Announce(Screen::Current().orientation);
    co_await Seconds(sendEventDelay);
    OrientationUtils::Announce(Screen::Current().orientation);
};

}
