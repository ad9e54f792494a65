#include "engine/motion/animator/Animator.h"
#include "slot/engine/reels/BaseReel.h"
#include "slot/engine/reels/movement/ActionReelMovement.h"
#include "slot/engine/symbols/BaseSymbol.h"

// What follows the movement of a reel.
namespace RedoDoror {

// Tells an animator how fast the reel is, so that it blurs what it shows: 1 at the given speed.
class MotionBlur : public Component {
    OBJECT(MotionBlur)

    Ref<Animator> animator;
    std::string parameter;
    float maximumVelocityMagnitude = 1;

    // An animator forgets its parameters while it is hidden, as that of a symbol in its pool.
    void OnEnable() override { shown = -1; }
    void OnUpdate() override {
        if (const float blur = GetBlur(); blur != shown) Show(blur);
    }
    void Apply() { Show(GetBlur()); }

protected:
    virtual BaseReel& GetReel() const = 0;

private:
    float GetBlur() const { return std::abs(GetReel().movement->GetVelocity() / maximumVelocityMagnitude); }
    void Show(float blur) {
        shown = blur;
        animator->SetFloat(parameter, blur);
    }

    float shown = -1;
};

class ReelMotionBlur : public MotionBlur {
    OBJECT(ReelMotionBlur)

    Ref<BaseReel> reel;

protected:
    BaseReel& GetReel() const override { return *reel; }
};

class SymbolMotionBlur : public MotionBlur {
    OBJECT(SymbolMotionBlur)

    Ref<BaseSymbol> symbol;

protected:
    BaseReel& GetReel() const override { return *symbol->reel; }
};

// Lets the frame of a reel go along on the last part of its way, where it brakes and bounces. Content binds it to the
// reel's movement.
class ReelStopSpringEffect : public Component {
    OBJECT(ReelStopSpringEffect)

    Ref<Rectangle> rectTransform;

    void OnBeginSpring(Ref<BaseReel> reel) {
        if (spring.IsRunning()) OnStopSpring(reel);
        target = rectTransform->GetAnchoredPosition();
        spring = Follow(reel);
    }
    void OnStopSpring(Ref<BaseReel>) {
        spring.Stop();
        rectTransform->SetAnchoredPosition(target);
    }
    void OnDisable() override {
        if (spring.IsRunning()) OnStopSpring(nullptr);
    }

private:
    Routine Follow(Ref<BaseReel> reel) {
        auto& movement = dynamic_cast<ActionReelMovement&>(*reel->movement);
        for (;;) {
            // Between two steps the symbols are drawn on their way.
            const float drawn = reel->symbolsTransform->GetAnchoredPosition().y;
            rectTransform->SetAnchoredPosition({target.x, target.y - movement.displacement.y + drawn});
            co_await NextFrame();
        }
    }

    Vector2 target;
    SoleRoutine spring;
};

DESCRIBE(MotionBlur, Component, FIELDS(animator, parameter, maximumVelocityMagnitude), OPERATIONS(Apply))
DESCRIBE(ReelMotionBlur, MotionBlur, FIELDS(reel))
DESCRIBE(SymbolMotionBlur, MotionBlur, FIELDS(symbol))
DESCRIBE(ReelStopSpringEffect, Component, FIELDS(rectTransform), OPERATIONS(OnBeginSpring, OnStopSpring))

}
