#pragma once

#include "core/Namespaces.h"
#include "engine/draw/Drawn.h"
#include "engine/object/Component.h"

namespace Korvane {

// While it is enabled, blurs what the cameras show and the canvases that are sorted before it: the popups stay sharp.
class MobileBlur : public Component, public Drawn {
    OBJECT(MobileBlur)

    float blurAmount = 12;  // how far a point spreads, on a screen that is 720 high

    void OnEnable() override { Join(*sceneObject); }
    void OnDisable() override { Leave(); }
    bool IsDrawnBy(const Camera* camera) const override { return !camera; }
    void Draw(const Engine::View& view) override { view.painter.Blur(blurAmount * view.painter.GetSize().y / 720); }
};

namespace BlurManager {

// That of the main camera, if there is one.
MobileBlur* Blur();
void SetBlur(bool isActive);

}

}
