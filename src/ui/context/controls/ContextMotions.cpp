/*
 * Adapts three things to the interfaces of context elements: an image filled by a spring, a wheel
 * turned about z, and an action list to be played. The image takes its number as a goal and nears
 * it update by update, whereas the wheel turns at once and has no copy of its number.
 */
#include "engine/object/World.h"
#include "engine/ui/graphic/Image.h"
#include "graph/runtime/tasks/ActionListPlayer.h"
#include "ui/context/ContextCompositor.h"
#include "ui/context/ContextProperties.h"
#include "ui/spring/PIDUtils.h"

namespace RedoDoror {

namespace {

// An image that fills up to its number like a spring.
class ContextImageSlider : public ContextCompositor, public IContextFloatProperty {
    OBJECT(ContextImageSlider)

    Ref<Image> image;
    float frequency = 0;
    float damping = 0;
    float targetValue = 0;

    // Reads the goal and not the present fill, so a number just set is read back even while the
    // image still moves.
    float GetFloatProperty() const override { return targetValue; }
    void SetFloatProperty(float value) override { targetValue = value; }

    void OnUpdate() override {
        // The displacement is added to the present fill, so a new goal set halfway continues from
        // where the image stands.
        image->fillAmount += PIDUtils::CalcDisplacement(image->fillAmount, targetValue, velocity, 0.0f, frequency,
                                                        damping, World::Current().clock.delta);
    }

private:
    float velocity = 0;
};
DESCRIBE(ContextImageSlider, ContextCompositor, FIELDS(image, frequency, damping, targetValue))

// Its number is how far the wheel is turned, in degrees from 0 to 360. Its flag has no meaning.
class ContextWheel : public ContextCompositor, public IContextBooleanProperty, public IContextFloatProperty {
    OBJECT(ContextWheel)

    Ref<SceneObject> wheel;

    void SetBooleanProperty(bool) override {}
    bool GetBooleanProperty() const override { return true; }
    float GetFloatProperty() const override { return wheel->transform.rotation.Angles().z; }
    void SetFloatProperty(float value) override {
        // All three angles are read and written back, so that the tilt about x and y survives the
        // turn about z.
        Vector3 angles = wheel->transform.rotation.Angles();
        angles.z = value;
        wheel->transform.rotation = Quaternion::Angles(angles);
    }
};
DESCRIBE(ContextWheel, ContextCompositor, FIELDS(wheel))

class ContextActionListPlayer : public ContextCompositor, public IContextPlayer {
    OBJECT(ContextActionListPlayer)

    Ref<ActionListPlayer> actionListPlayer;

    void Play() override {
        if (actionListPlayer) actionListPlayer->Play();
    }
};
DESCRIBE(ContextActionListPlayer, ContextCompositor, FIELDS(actionListPlayer))

}

}
