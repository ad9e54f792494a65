/*
 * Turns a time from 0 to 1 into progress along a chosen easing curve. The gentle start is written
 * out for each curve, and the gentle end is its mirror image, except for the elastic one. The
 * third form joins both at half time. Which curve and which form it is are worked out from the
 * order of the enum, so its members must stay in threes behind Linear.
 */
#include <cmath>
#include <numbers>

#include "slot/engines2/tweens/TweenStrategy.h"

namespace RedoDoror {

// Behind the first, each curve three times: gentle at its start, at its end, and at both.
enum class Ease {
    Linear,
    InSine,
    OutSine,
    InOutSine,
    InQuad,
    OutQuad,
    InOutQuad,
    InCubic,
    OutCubic,
    InOutCubic,
    InQuart,
    OutQuart,
    InOutQuart,
    InQuint,
    OutQuint,
    InOutQuint,
    InExpo,
    OutExpo,
    InOutExpo,
    InCirc,
    OutCirc,
    InOutCirc,
    InElastic,
    OutElastic,
    InOutElastic,
    InBack,
    OutBack,
    InOutBack,
    InBounce,
    OutBounce,
    InOutBounce
};
ENUM_NAMES(Ease, Linear, InSine, OutSine, InOutSine, InQuad, OutQuad, InOutQuad, InCubic, OutCubic, InOutCubic, InQuart,
           OutQuart, InOutQuart, InQuint, OutQuint, InOutQuint, InExpo, OutExpo, InOutExpo, InCirc, OutCirc, InOutCirc,
           InElastic, OutElastic, InOutElastic, InBack, OutBack, InOutBack, InBounce, OutBounce, InOutBounce)

class TweenEase : public TweenStrategy {
    OBJECT(TweenEase)

    Ease easeType = Ease::Linear;
    float overshootOrAmplitude = 1, period = 0.3f;  // of the elastic ones, and those that go back

    float Evaluate(float time) const override {
        // Linear has no three forms, so it must leave before GetWay, where it would give -1. A
        // number beyond the enum is treated as linear too.
        if (easeType <= Ease::Linear || easeType > Ease::InOutBounce) return time;
        switch (GetWay()) {
        case Way::In: return EaseIn(time);
        case Way::Out: return EaseOut(time);
        // Each half runs a whole curve at double speed and half size. InOutQuad gives 0.5 * 0.5 /
        // 2 = 0.125 at 0.25, and (1 + 0.75) / 2 = 0.875 at 0.75.
        default: return time < 0.5f ? EaseIn(2 * time) / 2 : (1 + EaseOut(2 * time - 1)) / 2;
        }
    }

private:
    static constexpr float PI = std::numbers::pi_v<float>;

    enum class Way { In, Out, InOut };
    // OutCubic is 8, so (8 - 1) % 3 = 1 makes it Out, and GetCurve takes that 1 off again to reach
    // InCubic.
    Way GetWay() const { return Way((static_cast<int>(easeType) - 1) % 3); }
    // The first of its three.
    Ease GetCurve() const { return Ease(static_cast<int>(easeType) - static_cast<int>(GetWay())); }

    float EaseOut(float t) const {
        // With an amplitude above 1 the swing differs before and after the time 0, so mirroring
        // EaseIn would give another curve. The ends are returned as they are because the swing
        // hasn't quite died away there.
        if (GetCurve() == Ease::InElastic) return t == 0 || t == 1 ? t : 1 + Swing(t);
        return 1 - EaseIn(1 - t);
    }

    float EaseIn(float t) const {
        switch (GetCurve()) {
        case Ease::InSine: return 1 - std::cos(t * PI / 2);
        case Ease::InQuad: return t * t;
        case Ease::InCubic: return t * t * t;
        case Ease::InQuart: return t * t * t * t;
        case Ease::InQuint: return t * t * t * t * t;
        // The power is still about 0.001 at 0, so the start is set apart to be exact.
        case Ease::InExpo: return t == 0 ? 0 : std::exp2(10 * (t - 1));
        case Ease::InCirc: return 1 - std::sqrt(1 - t * t);
        case Ease::InElastic: return t == 0 || t == 1 ? t : -Swing(t - 1);
        case Ease::InBack: {
            // With an overshoot of 1 it dips to about -0.037 at a third of the time. The larger
            // factor makes up for Evaluate halving the curve.
            const float overshoot = overshootOrAmplitude * (GetWay() == Way::InOut ? 1.525f : 1);
            return t * t * ((overshoot + 1) * t - overshoot);
        }
        // Only the bounce is left here. Its formula is that of the gentle end, so the start is the
        // mirrored one.
        default: return 1 - Bounce(1 - t);
        }
    }

    // Is -1 at the time 0, and dies away to both sides of it.
    float Swing(float time) const {
        const float usualPeriod = GetWay() == Way::InOut ? 0.45f : 0.3f;
        // Below 1, the arcsine of 1 / amplitude would have no value.
        const float amplitude = std::max(overshootOrAmplitude, 1.0f);
        const float angle = time * 2 * PI / (period != 0 ? period : usualPeriod) - std::asin(1 / amplitude);
        return amplitude * std::exp2(-10 * std::abs(time)) * std::sin(angle);
    }

    // Four parabolas that each peak away from 1 and meet at it. The first gets there at x = 1, and
    // the last ends at 0.125 * 0.125 + 0.984375 = 1.
    static float Bounce(float t) {
        const float x = t * 2.75f;
        const auto arc = [x](float middle, float lowest) { return (x - middle) * (x - middle) + lowest; };
        return x < 1 ? arc(0, 0) : x < 2 ? arc(1.5f, 0.75f) : x < 2.5f ? arc(2.25f, 0.9375f) : arc(2.625f, 0.984375f);
    }
};

DESCRIBE(TweenEase, TweenStrategy, FIELDS(easeType, overshootOrAmplitude, period))

}
