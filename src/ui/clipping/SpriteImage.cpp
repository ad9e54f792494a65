/*
 * Gives sprites the dynamic material of a panel above them. SpriteImage takes the panel that
 * GetAbove finds, while ReplaceableSpriteImage searches on until a panel is enabled and has a
 * material. SpriteImageMPB also sets values on its own renderer, so sprites can differ while they
 * share a material.
 */
#include "ui/clipping/SpriteImage.h"

#include "engine/object/SceneObject.h"

namespace RedoDoror {

void SpriteImage::UpdateMaterial() {
    const SpritePanel* const panel = sceneObject->GetAbove<SpritePanel>();
    auto* const renderer = Get<SpriteRenderer>();
    // If the panel or its material is missing, the renderer keeps what it has.
    if (panel && panel->GetDynamicMaterial() && renderer) renderer->material = panel->GetDynamicMaterial();
}

void SpriteImageMPB::SetArgs(Vector4 value) {
    args = value;
    UpdateMPB();
}

void SpriteImageMPB::UpdateMaterial() {
    SpriteImage::UpdateMaterial();
    UpdateMPB();
}

void SpriteImageMPB::UpdateMPB() const {
    static const int UVS = MaterialValues::IdOf("_UVs"), CENTER_OFFSET = MaterialValues::IdOf("_CenterOffset");
    const SpritePanel* const panel = sceneObject->GetAbove<SpritePanel>();
    auto* const renderer = Get<SpriteRenderer>();
    // Other kinds of clipping get no values from here.
    if (!panel || panel->clipping != Clipping::Distortion || !renderer || !renderer->sprite) return;
    // Materials count from the bottom.
    const Rect uv = renderer->sprite->GetUV();
    // Flips the vertical range and swaps its ends, so the lower value stays first: a range from
    // 0.5 to 0.75 becomes 0.25 to 0.5.
    renderer->values.SetVector(UVS, {uv.x, 1 - uv.Top(), uv.Right(), 1 - uv.y});
    renderer->values.SetFloat(CENTER_OFFSET, args.x);
}

void ReplaceableSpriteImage::ReplaceMaterial(Material* material) {
    if (auto* const renderer = Get<SpriteRenderer>()) renderer->material = material;
}

void ReplaceableSpriteImage::UpdateMaterial() {
    // Checks all panels of one object before going up to its parent.
    for (const SceneObject* at = sceneObject; at; at = at->GetParent())
        for (const SpritePanel* const panel : at->GetAll<SpritePanel>())
            if (panel->IsEnabled() && panel->GetDynamicMaterial()) return ReplaceMaterial(panel->GetDynamicMaterial());
}

DESCRIBE(SpriteImage, Component)
DESCRIBE(SpriteImageMPB, SpriteImage, FIELDS(args), OPERATIONS(SetArgs))
DESCRIBE(ReplaceableSpriteImage, SpriteImage)

}
