#pragma once

#include "core/Namespaces.h"
#include "engine/ui/UiComponent.h"

namespace Korvane {

// Cuts the shape of the graphic beside it out of the veil below it, over a target.
class TutorialUnmask : public UiComponent {
    OBJECT(TutorialUnmask)

    Ref<Rectangle> m_FitTarget;
    bool m_FitOnLateUpdate = false;
    bool m_ShowUnmaskGraphic = false;
    bool m_OnlyForChildren = true;          // no other hole is drawn: what stands beside it keeps its veil
    std::vector<Ref<Rectangle>> alongside;  // lie over the target too: what takes its press, or points at it

    void OnEnable() override;
    void OnLateUpdate() override {
        if (m_FitOnLateUpdate) FitTo(m_FitTarget);
    }

    void FitTo(Ref<Rectangle> target);
};

}
