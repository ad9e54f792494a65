#pragma once

#include "core/Namespaces.h"
#include "engine/ui/UiComponent.h"

namespace Korvane {

// Gives it the place and size of the target, wherever the two stand.
void LayOver(Rectangle& rectangle, const Rectangle& target);

// Cuts the shape of the graphic beside it out of the veil below it, over a target.
class TutorialUnmask : public UiComponent {
    OBJECT(TutorialUnmask)

    Ref<Rectangle> m_FitTarget;
    bool m_FitOnLateUpdate = false;
    bool m_ShowUnmaskGraphic = false;

    void OnEnable() override;
    void OnLateUpdate() override {
        if (m_FitOnLateUpdate) FitTo(m_FitTarget);
    }

    void FitTo(Ref<Rectangle> target);
};

}
