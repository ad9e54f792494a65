#pragma once

#include "core/Namespaces.h"
#include "engine/object/Component.h"

namespace RedoDoror {

// Lets the colour and the fill of the image beside it follow theirs like springs.
class ImageFx : public Component {
    OBJECT(ImageFx)

    bool useColor = false;
    Color color;
    float colorFrequency = 1;
    float colorDamping = 1;
    bool useFillAmount = false;
    float fillAmount = 0;
    float fillAmountFrequency = 1;
    float fillAmountDamping = 1;

    void OnUpdate() override;

private:
    Color colorVelocity{0, 0, 0, 0};
    float fillAmountVelocity = 0;
};

}
