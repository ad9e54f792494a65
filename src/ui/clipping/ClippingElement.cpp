/*
 * Picks the material that a clipped renderer draws with, from the nearest active ClippingNode.
 */
#include "ui/clipping/ClippingElement.h"

namespace RedoDoror {

void ClippingElement::UpdateMaterial() {
    Renderer* const renderer = GetRenderer();
    if (!IsActive() || !renderer || !material) return;
    ClippingNode* const node = ClippingNode::Of(sceneObject);
    // With no node above, the renderer goes back to the plain material, uncut and untinted.
    renderer->material = node ? &node->GetSharedMaterial(*material, clippingInteraction) : material.Get();
}

DESCRIBE(ClippingElement, Component, FIELDS(material, clippingInteraction))
DESCRIBE(ClippingSprite, ClippingElement, FIELDS(spriteRenderer))
DESCRIBE(ClippingParticle, ClippingElement, FIELDS(particleSystemRenderer))

}
