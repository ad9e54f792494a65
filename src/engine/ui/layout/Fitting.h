#pragma once

#include "engine/ui/layout/Layout.h"

namespace Engine {

enum class FitTo { Nothing, Min, Preferred };
ENUM_NAMES(FitTo, Nothing, Min, Preferred)

// Gives the rectangle the size that its content wants.
class FitToContent : public UiComponent {
    OBJECT(FitToContent)

    FitTo width = FitTo::Nothing;
    FitTo height = FitTo::Nothing;

    void Fit(Axis axis) override;
    void OnEnable() override { Layout::Mark(*sceneObject); }
    void OnFieldsWritten() override { Layout::Mark(*sceneObject); }
};

enum class AspectFrom { Width, Height, Inside, Around };
ENUM_NAMES(AspectFrom, Width, Height, Inside, Around)

// Keeps the rectangle's width that many times its height: from its own width or height, or as large as it fits inside
// or around the one above.
class KeepAspect : public UiComponent {
    OBJECT(KeepAspect)

    AspectFrom from = AspectFrom::Inside;
    float aspect = 1;

    void OnEnable() override { Update(); }
    void OnFieldsWritten() override { Update(); }
    void OnResize() override { Update(); }

private:
    void Update();
};

}
