/*
 * Decides which cameras draw a renderer, and remembers the window and host above it whenever it is
 * enabled or its parent changes.
 */
#include "engine/draw/Renderer.h"

#include "engine/draw/Camera.h"
#include "engine/object/SceneObject.h"

namespace Engine {

bool Renderer::IsDrawnBy(const Camera* camera) const {
    // Layer 5 is drawn when bit 5 of the mask is set.
    return camera && !isHosted && camera->cullingMask >> sceneObject->layer & 1;
}

void Renderer::OnEnable() {
    Join(*sceneObject);
    // Named with its class, so that an override in a subclass isn't called here.
    Renderer::OnParentChanged();
}

void Renderer::OnDisable() { Leave(); }
void Renderer::OnParentChanged() {
    window = sceneObject->GetAbove<DrawWindow>();
    const auto* const host = sceneObject->GetAbove<RendererHost>();
    isHosted = host && host->ShowsRenderers();
}

DESCRIBE(Renderer, Component, FIELDS(material, sortingLayer, sortingOrder),
         OPERATIONS(SetSortingLayer, SetSortingOrder))

}
