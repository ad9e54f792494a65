/*
 * Connects a sprite or particle renderer to the clipping nodes. The base class chooses the
 * material and subclasses supply the renderer through GetRenderer. The choice is made anew on
 * enabling, on a new parent and on changed fields; a ClippingNode also asks for it when it is
 * switched on or off.
 */
#pragma once

#include "engine/draw/sprite/SpriteRenderer.h"
#include "engine/motion/particles/Particles.h"
#include "ui/clipping/ClippingNode.h"

namespace RedoDoror {

// Has a renderer cut and tinted by the ClippingNodes above it.
class ClippingElement : public Component {
    OBJECT(ClippingElement)

    Ref<Material> material;
    // Matched bit by bit with each node's category; a node that shares no bit does not cut this
    // element.
    ClippingNodeCategory clippingInteraction = ClippingNodeCategory::Category1;

    void UpdateMaterial();

    void OnEnable() override { UpdateMaterial(); }
    void OnParentChanged() override { UpdateMaterial(); }
    void OnFieldsWritten() override { UpdateMaterial(); }

protected:
    ClippingElement() = default;
    virtual Renderer* GetRenderer() const = 0;
};

class ClippingSprite : public ClippingElement {
    OBJECT(ClippingSprite)

    Ref<SpriteRenderer> spriteRenderer;

protected:
    Renderer* GetRenderer() const override { return spriteRenderer; }
};

class ClippingParticle : public ClippingElement {
    OBJECT(ClippingParticle)

    Ref<Particles> particleSystemRenderer;

protected:
    Renderer* GetRenderer() const override { return particleSystemRenderer; }
};

}
