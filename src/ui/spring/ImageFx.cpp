/*
 * Moves the colour and the fill of an image one spring step per update. Both have their own switch
 * and their own velocity, which CalcDisplacement changes and which must last from one update to
 * the next.
 */
#include "ui/spring/ImageFx.h"

#include "engine/object/World.h"
#include "engine/ui/graphic/Image.h"
#include "ui/spring/PIDUtils.h"

namespace RedoDoror {

void ImageFx::OnUpdate() {
    auto* const image = Get<Image>();
    if (!image) return;
    const float delta = World::Current().clock.delta;
    // The wanted velocity is zero, so the colour settles on its target instead of passing through
    // it at speed.
    if (useColor)
        image->color = image->color + PIDUtils::CalcDisplacement(image->color, color, colorVelocity, {0, 0, 0, 0},
                                                                 colorFrequency, colorDamping, delta);
    if (useFillAmount)
        image->fillAmount += PIDUtils::CalcDisplacement(image->fillAmount, fillAmount, fillAmountVelocity, 0.0f,
                                                        fillAmountFrequency, fillAmountDamping, delta);
}

DESCRIBE(ImageFx, Component,
         FIELDS(useColor, color, colorFrequency, colorDamping, useFillAmount, fillAmount, fillAmountFrequency,
                fillAmountDamping))

}
