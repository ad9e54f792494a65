/*
 * Supplies the values for the tween's course, for each type of property. SetupTween takes the
 * strategy and times of a point, StartTween fixes both ends, UpdateTween moves the property by a
 * frame, and IsCompleteTween tells when it has arrived. Static strategies go by playback, while
 * springs go by the property's present value and a velocity kept here. Parts that the mask locks
 * are put back from the property at each write. A macro at the end makes one component for each
 * type.
 */
#include <bit>

#include "core/variables/VariableAsset.h"
#include "slot/engines2/tweens/TweenMediator.h"

namespace RedoDoror {

enum class TweenTargetMode { Static, Dynamic };
ENUM_NAMES(TweenTargetMode, Static, Dynamic)

// A point of a tween, and the segment that begins there.
template <class T>
struct TweenSequence {
    using Self = TweenSequence;
    static const Fields& GetFields() {
        static const Fields fields = FIELDS(value, targetMode, reference, dynamicReference, delay, duration, tween);
        return fields;
    }

    T value{};
    TweenTargetMode targetMode = TweenTargetMode::Static;  // a dynamic one is where its component is
    Ref<Component> reference;
    Ref<VariableComponent> dynamicReference;
    float delay = 0;
    float duration = 0;
    Ref<TweenStrategy> tween;

    // A dynamic point needs one of the two, and reference goes first. The variable is looked up at
    // each call, so a point follows when it names another component.
    Component& GetComponent() const { return reference ? *reference : *dynamicReference->value; }
};

// The parts of a value that a tween leaves alone: of a vector by the first names, of a colour by the second.
struct TweenMask {
    RECORD(TweenMask)

    bool x = false, y = false, z = false, w = false;
    bool r = false, g = false, b = false, a = false;

    bool Any() const { return x || y || z || w || r || g || b || a; }

    // Treats the value as a row of floats, so T must consist of one to four of them and nothing
    // else. With y locked, a locked value of (0, 0, 0) and a free one of (1, 2, 3) give (1, 0, 3).
    // A single float heeds only x and r.
    template <class T>
    T Merge(const T& locked, const T& free) const {
        using Parts = std::array<float, sizeof(T) / sizeof(float)>;
        const bool locks[] = {x || r, y || g, z || b, w || a};
        auto parts = std::bit_cast<Parts>(free);
        for (size_t i = 0; i < parts.size(); ++i)
            if (locks[i]) parts[i] = std::bit_cast<Parts>(locked)[i];
        return std::bit_cast<T>(parts);
    }
};
DESCRIBE_RECORD(TweenMask, FIELDS(x, y, z, w, r, g, b, a))

template <class T>
class TweenMediatorOf : public TweenMediator {
    OBJECT_TEMPLATE(TweenMediatorOf, TweenMediator, FIELDS(sequence, constraints, desiredVelocity))

    std::vector<TweenSequence<T>> sequence;
    TweenMask constraints;
    T desiredVelocity = ZERO;

    int StepCount() const override { return static_cast<int>(sequence.size()); }

    // Changes only the property and the velocity. The step, playback and a routine that is under
    // way stay as they are, and onReset is told even when nothing was written.
    void Reset() override {
        velocity = ZERO;
        if (!sequence.empty() && target && propertyInjector && resetMode != TweenResetMode::DoNothing)
            SetValue(GetSequenceValue(resetMode == TweenResetMode::SetTo ? StepCount() - 1 : 0));
        onReset();
    }

protected:
    virtual T Read(Component& component) const = 0;
    virtual void Write(Component& component, T value) const = 0;

    void SetupTween() override {
        const TweenSequence<T>& point = sequence[step];
        // Without a target or a way to reach its property, the segment has no strategy. It then
        // counts as complete at once, while its events are still sent.
        tween = target && propertyInjector ? point.tween : nullptr;
        duration = point.duration;
        delay = point.delay;
    }

    void StartTween() override {
        if (!tween) return;
        from = GetSequenceValue(step);
        to = GetSequenceValue(nextStep);
        // A rewind starts at the later point, so that is the end which Blend replaces with the
        // present value.
        T& start = rewind ? to : from;
        if (interruptMode == TweenInterruptMode::Blend) start = GetValue(*target);
        // A spring isn't put at its start: it carries on from where the property is.
        if (tween->StaticTween()) SetValue(start);
    }

    void UpdateTween() override {
        if (!tween) return;
        // A moving destination is read again each frame, while from stays as StartTween took it.
        if (sequence.at(nextStep).targetMode == TweenTargetMode::Dynamic) to = GetSequenceValue(nextStep);
        const float deltaTime = GetDeltaTime(timeControl);
        // A spring leaves playback and duration alone and ends when it is close enough to its goal
        // and to the desired velocity.
        if (!tween->StaticTween())
            return SetValue(tween->UpdateTween(GetValue(*target), Goal(), velocity, desiredVelocity, deltaTime));
        // The clamp makes the last frame land on the end exactly: with a duration of 0.5, 0.49 +
        // 0.02 becomes 0.5 and the offset 1. A negative duration counts as 0, since the upper
        // bound mustn't lie below the lower.
        playback = std::clamp(playback + deltaTime * static_cast<float>(Direction()), 0.0f, std::max(duration, 0.0f));
        SetValue(tween->UpdateTween(from, to, GetPlayingOffset()));
    }

    bool IsCompleteTween() const override {
        if (!tween) return true;
        if (tween->StaticTween()) return rewind ? playback <= 0 : playback >= duration;
        return tween->IsCompleteTween(GetValue(*target), Goal(), velocity, desiredVelocity);
    }

private:
    static constexpr T ZERO = T{} * 0;  // a new colour is white

    // A spring can't run backwards in time, it would fly apart: it is pulled to the earlier point. What is locked never
    // gets anywhere, so it doesn't count.
    T Goal() const { return constraints.Merge(ZERO, rewind ? from : to); }

    T GetSequenceValue(int index) const {
        const TweenSequence<T>& point = sequence.at(index);
        return point.targetMode == TweenTargetMode::Static ? point.value : GetValue(point.GetComponent());
    }
    T GetValue(Component& component) const { return constraints.Merge(ZERO, Read(component)); }
    void SetValue(const T& value) const {
        // The locked parts are read afresh, so whatever else moves them isn't undone. With x
        // locked, a property at (5, 1, 0) and a value of (0, 2, 0) give (5, 2, 0). With no locks
        // the extra read is spared.
        Write(*target, constraints.Any() ? constraints.Merge(Read(*target), value) : value);
    }

    Ref<TweenStrategy> tween;  // none where there is nothing to move
    // These follow the order of the points, not the direction of play. The velocity carries over
    // from one segment to the next until Reset.
    T from{}, to{};
    T velocity = ZERO;
};

// Kind_ is pasted into the names of the accessors, so PropertyStrategy must have a Get and a Set
// of that name that take Type_.
#define TYPED_TWEEN(Kind_, Type_)                                                                          \
    class Tween##Kind_ : public TweenMediatorOf<Type_> {                                                   \
        OBJECT(Tween##Kind_)                                                                               \
    protected:                                                                                             \
        Type_ Read(Component& of) const override { return propertyInjector->Get##Kind_(of); }              \
        void Write(Component& of, Type_ value) const override { propertyInjector->Set##Kind_(of, value); } \
    };                                                                                                     \
    DESCRIBE(Tween##Kind_, TweenMediatorOf<Type_>)
TYPED_TWEEN(Single, float)
TYPED_TWEEN(Vector2, Vector2)
TYPED_TWEEN(Vector3, Vector3)
TYPED_TWEEN(Vector4, Vector4)
TYPED_TWEEN(Color, Color)

}
