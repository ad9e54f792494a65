/*
 * Setting the number only moves the target; each update then adds one spring step to the image's
 * fill, scaled by the frame's time.
 */
#include "engine/object/World.h"
#include "engine/ui/graphic/Image.h"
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

    // Gives the target, not the fill on screen, which may still be on its way there.
    float GetFloatProperty() const override { return targetValue; }
    void SetFloatProperty(float value) override { targetValue = value; }

    void OnUpdate() override {
        image->fillAmount += PIDUtils::CalcDisplacement(image->fillAmount, targetValue, velocity, 0.0f, frequency,
                                                        damping, World::Current().clock.delta);
    }

private:
    // Lives on between updates, as each spring step needs the speed of the motion so far.
    float velocity = 0;
};
DESCRIBE(ContextImageSlider, ContextCompositor, FIELDS(image, frequency, damping, targetValue))

}

}
