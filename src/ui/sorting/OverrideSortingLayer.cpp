/*
 * Gives what is drawn on this object the layer of the nearest canvas above its parent, and that
 * canvas's order plus a relative one. UpdateSortingLayer does the work and asks the virtual
 * GetTarget what to change: a Renderer by default, a Canvas in the canvas variant. The other
 * variants add no behaviour.
 */
#include "ui/sorting/OverrideSortingLayer.h"

#include "engine/draw/Renderer.h"
#include "engine/object/SceneObject.h"
#include "engine/ui/canvas/Canvas.h"

namespace RedoDoror {

DESCRIBE(OverrideSortingLayer, Component)

namespace {

class OverrideRelativeSortingLayer : public OverrideSortingLayer {
    OBJECT(OverrideRelativeSortingLayer)

    int relativeSortingOrder = 0;

    void UpdateSortingLayer() override {
        // The search begins at the parent so that a canvas on this object is not taken as its own
        // reference. Otherwise the canvas variant could add its relative order again at each call.
        const SceneObject* const parent = sceneObject->GetParent();
        const Canvas* const canvas = parent ? parent->GetAbove<Canvas>() : nullptr;
        Drawn* const target = GetTarget();
        if (!canvas || !target) return;
        target->sortingLayer = canvas->sortingLayer;
        // Computed from the canvas, not from the old value, so repeated calls agree: 100 and 5
        // give 105 each time.
        target->sortingOrder = canvas->sortingOrder + relativeSortingOrder;
    }

protected:
    virtual Drawn* GetTarget() const { return Get<Renderer>(); }
};
DESCRIBE(OverrideRelativeSortingLayer, OverrideSortingLayer, FIELDS(relativeSortingOrder))

class OverrideRelativeCanvasSortingLayer : public OverrideRelativeSortingLayer {
    OBJECT(OverrideRelativeCanvasSortingLayer)

protected:
    Drawn* GetTarget() const override { return Get<Canvas>(); }
};
DESCRIBE(OverrideRelativeCanvasSortingLayer, OverrideRelativeSortingLayer)

class OverrideRelativeMeshRendererSortingLayer : public OverrideRelativeSortingLayer {
    OBJECT(OverrideRelativeMeshRendererSortingLayer)
};
DESCRIBE(OverrideRelativeMeshRendererSortingLayer, OverrideRelativeSortingLayer)

class OverrideRelativeParticleSortingLayer : public OverrideRelativeSortingLayer {
    OBJECT(OverrideRelativeParticleSortingLayer)
};
DESCRIBE(OverrideRelativeParticleSortingLayer, OverrideRelativeSortingLayer)

class OverrideRelativeSkeletalSortingLayer : public OverrideRelativeMeshRendererSortingLayer {
    OBJECT(OverrideRelativeSkeletalSortingLayer)
};
DESCRIBE(OverrideRelativeSkeletalSortingLayer, OverrideRelativeMeshRendererSortingLayer)

}

}
