/*
 * Turns the screen between lying and standing while a fade hides it. SetOrientation stores the
 * target in the state and makes the fade, which darkens on its first frame, turns the screen to
 * what the state says, waits a little and announces the change on "OnMetaUIEvent".
 * OrientationChangeListener passes that on to the content bound to it. The state has to be set
 * before the fade turns the screen.
 */
#include "app/screen/Orientation.h"

#include "app/objects/MetaObjectUtils.h"
#include "core/events/ChannelBehaviour.h"
#include "engine/ui/canvas/CanvasGroup.h"
#include "events/AsyncActionUtils.h"
#include "events/EventSender.h"
#include "events/Trigger.h"
#include "state/Screens.h"

namespace Korvane {

void OrientationUtils::Turn(bool toPortrait) {
    // Needs a living instance, whereas IsContentPortrait also answers without one.
    Instance()->contentOrientation = toPortrait ? ScreenOrientation::Portrait : ScreenOrientation::LandscapeLeft;
    Screen& screen = Screen::Current();
    screen.autorotateToPortrait = screen.autorotateToPortraitUpsideDown = toPortrait;
    screen.autorotateToLandscapeLeft = screen.autorotateToLandscapeRight = !toPortrait;
    // Automatic turning keeps to the sides allowed above: for portrait, the two upright ones.
    screen.orientation = ScreenOrientation::AutoRotation;
}

void OrientationUtils::Announce(ScreenOrientation orientation) {
    MessageDispatcher::Dispatch("OnMetaUIEvent", {"OnChangeOrientation", 0, orientation});
}

DESCRIBE(OrientationUtils, Component)

namespace {

class OrientationChangeListener : public ChannelBehaviour {
    OBJECT(OrientationChangeListener)

    SceneEvent<ScreenOrientation> changeOrientation;

    OrientationChangeListener()
        : ChannelBehaviour("OnMetaUIEvent", {{"OnChangeOrientation", Raise(changeOrientation)}}) {}
};
DESCRIBE(OrientationChangeListener, ChannelBehaviour, FIELDS(changeOrientation))

// Darkens the screen while it turns to what the state says, and then ends itself.
class OrientationFade : public Component {
    OBJECT(OrientationFade)

    MetaGameUtils::OrientationFadeOptions options;
    float seconds = 0.25f;

    void OnFirstFrame() override { Run(); }

private:
    Routine Run() {
        // Set up before the fade and not at the wait, so that an early "OnFadeOut" already finds a
        // listener.
        EventTrigger released(this, "OnFadeOut");
        co_await Fade(options.useFadeIn, 0, 1);
        // Read once the screen is dark, so a target that has changed during the fade counts.
        OrientationUtils::Turn(BlackboardQueryUtils::GetOrientation() == ClientModels::Orientation::PORTRAIT);
        co_await Seconds(options.delay);
        OrientationUtils::Announce(ScreenOrientation::AutoRotation);
        EventSender::SendEvent(options.caller, {MetaGameUtils::ON_FINISHED_CHANGE_ORIENTATION});
        if (!options.isAutoFadeOut) co_await WaitUntilTrigger(&released);
        co_await Fade(options.useFadeOut, 1, 0);
        Destroy(*sceneObject);
    }
    Routine Fade(bool slowly, float from, float to) {
        const auto show = [=, group = Ref(Get<CanvasGroup>())](float part) { group->alpha = Lerp(from, to, part); };
        if (slowly) co_await AsyncActionUtils::ProgressiveActionCoroutine(seconds, {}, show, {});
        // Also ends the slow way, so that the last value is exact. Without it this is the only
        // step: from 0 to 1, the alpha jumps to 1.
        show(1);
    }
};
DESCRIBE(OrientationFade, Component, FIELDS(seconds))

}

SceneObject* MetaGameUtils::SetOrientation(ClientModels::Orientation target, const OrientationFadeOptions& options) {
    // No fade is made then, so the caller won't hear ON_FINISHED_CHANGE_ORIENTATION either.
    if (target == BlackboardQueryUtils::GetOrientation()) return nullptr;
    BlackboardQueryUtils::SetOrientation(target);
    SceneObject* const fade =
        MetaObjectUtils::MakePrefab(MetaStringDefine::LOBBY_BUNDLE_NAME(), "Change Orientation Fade In Out", nullptr,
                                    "Popup Manager", "Fade In Out");
    // In time, as the fade doesn't use its options before its first frame.
    if (fade) Ref(fade->Get<OrientationFade>())->options = options;
    return fade;
}

}
