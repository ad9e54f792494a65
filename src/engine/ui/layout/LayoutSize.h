#pragma once

#include "engine/ui/layout/Layout.h"

namespace Engine {

// Says what the layout gives the rectangle, over what its graphics want. After a change by code comes OnFieldsWritten.
class LayoutSize : public UiComponent {
    OBJECT(LayoutSize)

    bool ignored = false;  // the group above passes it over
    Vector2 min{-1, -1};
    Vector2 preferred{-1, -1};
    Vector2 flexible{-1, -1};
    int priority = 1;

    Lengths GetLengths(Axis axis) const override {
        return {Along(min, axis), Along(preferred, axis), Along(flexible, axis)};
    }
    int GetLayoutPriority() const override { return priority; }

    void OnEnable() override { Layout::Mark(*sceneObject); }
    void OnDisable() override { Layout::Mark(*sceneObject); }
    void OnFieldsWritten() override { Layout::Mark(*sceneObject); }
};

}
