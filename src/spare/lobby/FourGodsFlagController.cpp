/*
 * Moves two sliders frame by frame as routines, and raises an event when each arrives. The
 * marker's way is worked out as one unfolded distance, which Swing folds back into 0 to 1, so that
 * turning at the ends needs no code of its own. markerDirection carries over from one move to the
 * next.
 */
#include <cmath>

#include "core/Namespaces.h"
#include "engine/motion/curve/Curve.h"
#include "engine/object/World.h"
#include "engine/ui/control/Slider.h"

namespace Korvane {

namespace {

// A gauge that fills to a chance, and a marker that swings along another one until it stops on a value.
class FourGodsFlagController : public Component {
    OBJECT(FourGodsFlagController)

    Ref<Slider> flagSlider, markerSlider;
    Curve flagCurve = Curve::Constant(0.5f), markerCurve = Curve::Constant(0.5f);
    float flagDuration = 0, markerDuration = 0, markerIntroDuration = 0;
    float markerInitialDirection = 1;
    int markerAdditionalMoveCount = 1;  // whole sweeps of a move
    SceneEvent<> onProbabilatyUpdated, onMarkerStopped;

    Routine UpdateProbability(float probability) {
        for (float time = 0; time < flagDuration; time += World::Current().clock.delta) {
            flagSlider->SetValue(probability * flagCurve(time / flagDuration));
            co_await NextFrame();
        }
        // Sets the exact end, which the last frame of the loop needn't reach. With a duration of 0
        // the loop, and its division, is skipped and the gauge jumps here.
        flagSlider->SetValue(probability);
        onProbabilatyUpdated();
    }

    // To the end that it faces, over its sweeps, and back to the target.
    Routine MoveMarker(float target) {
        // Zero means that no move has ended yet. The direction is also a factor of the way below,
        // so it has to be 1 or -1.
        if (markerDirection == 0) markerDirection = markerInitialDirection;
        const bool isUp = markerDirection > 0, isOdd = markerAdditionalMoveCount % 2 != 0;
        const float value = markerSlider->GetValue();
        // From 0.3 up to a target of 0.6 with one sweep: 0.7 to the top, 1 down, 0.6 up, 2.3 in
        // all. Swing(0.3 + 2.3) is 0.6 again. With two sweeps the last part comes from the top and
        // is 0.4.
        const float way =
            (isUp ? 1 - value : value) + markerAdditionalMoveCount + (isUp != isOdd ? 1 - target : target);
        co_await Move(markerDirection * way, markerDuration, isOdd ? markerDirection : -markerDirection);
    }
    Routine IntroMarkerMovement(float target) {
        // Goes straight to the target and leaves the marker facing up, whatever
        // markerInitialDirection says.
        co_await Move(target - markerSlider->GetValue(), markerIntroDuration, 1);
    }

private:
    // From 0 to 1 and back, again and again.
    static float Swing(float x) { return 1 - std::abs(x - 2 * std::floor(x / 2) - 1); }

    Routine Move(float way, float duration, float nextDirection) {
        const float start = markerSlider->GetValue();
        for (float time = 0; time < duration; time += World::Current().clock.delta) {
            markerSlider->SetValue(Swing(start + way * markerCurve(time / duration)));
            co_await NextFrame();
        }
        markerSlider->SetValue(Swing(start + way));
        // Set before the event, so that a listener that starts the next move finds the new
        // direction.
        markerDirection = nextDirection;
        onMarkerStopped();
    }

    float markerDirection = 0;
};
DESCRIBE(FourGodsFlagController, Component,
         FIELDS(flagSlider, markerSlider, flagCurve, markerCurve, flagDuration, markerDuration, markerIntroDuration,
                markerInitialDirection, markerAdditionalMoveCount, onProbabilatyUpdated, onMarkerStopped),
         OPERATIONS(UpdateProbability, MoveMarker, IntroMarkerMovement))

}

}
