/*
 * Turns the main camera's blur on and off, with one count shared by all users, so that just the
 * first to be enabled and the last to be disabled switch it.
 */
#include "views/effects/BlurManager.h"

#include "engine/base/Log.h"
#include "engine/draw/Camera.h"
#include "engine/object/SceneObject.h"

namespace Korvane {

MobileBlur* BlurManager::Blur() {
    const Camera* const camera = Camera::Main();
    return camera ? camera->Get<MobileBlur>() : nullptr;
}

void BlurManager::SetBlur(bool isActive) {
    if (MobileBlur* const blur = Blur()) blur->SetEnabled(isActive);
    else Fault("missing component", "the main camera has no blur");
}

DESCRIBE(MobileBlur, Component, FIELDS(blurAmount, sortingOrder))

// Blurs what is behind a popup for as long as any that has one shows.
class BlurBehind : public Component {
    OBJECT(BlurBehind)

    void OnEnable() override {
        if (count++ == 0) BlurManager::SetBlur(true);
    }
    void OnDisable() override {
        // The main camera or its blur may be gone by now, which SetBlur would report as a fault.
        if (--count == 0 && BlurManager::Blur()) BlurManager::SetBlur(false);
    }

private:
    inline static int count = 0;
};
DESCRIBE(BlurBehind, Component)

}
