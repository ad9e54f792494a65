#pragma once

#include "engine/draw/DrawWindow.h"
#include "engine/draw/Drawn.h"
#include "engine/draw/Material.h"
#include "engine/object/Component.h"

namespace Engine {

// Shows something where its scene object is, to the cameras that heed the object's layer.
class Renderer : public Component, public Drawn {
    OBJECT(Renderer)

    Ref<Material> material;  // may be shared with others; none draws plainly
    MaterialValues values;   // go before those of the material

    bool IsDrawnBy(const Camera* camera) const override;
    void OnEnable() override;
    void OnDisable() override;
    void OnParentChanged() override;
    const DrawWindow* GetWindow() const override { return window; }

    void SetSortingLayer(const std::string& name) { sortingLayer = SortingLayer::Named(name); }
    void SetSortingOrder(int order) { sortingOrder = order; }

protected:
    Renderer() = default;

private:
    Ref<DrawWindow> window;
    bool isHosted = false;
};

}
