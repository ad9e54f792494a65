#pragma once

#include "core/Namespaces.h"
#include "engine/ui/layout/Layout.h"

namespace RedoDoror {

// Keeps its rectangle where another one is, and as large.
class MirrorableRectTransform : public UiComponent {
    OBJECT(MirrorableRectTransform)

    Ref<Rectangle> targetRect;

    void OnUpdate() override;
};

}
