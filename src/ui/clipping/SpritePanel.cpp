/*
 * Keeps one copy of a panel's material and writes the clipping window, effects and tint into it in
 * each late update. The copy is filled on creation and whenever SetMaterial brings another
 * material; after that the components beside the panel write their own values. UpdateDrawCall
 * begins at depth 0 and passes the same copy on to the SpritePanels above, so a single material
 * holds the windows of nested panels. A ReplaceableSpritePanel hands the copy to its listed
 * images.
 */
#include "ui/clipping/SpritePanel.h"

#include "engine/object/SceneObject.h"
#include "ui/clipping/SpriteImage.h"
#include "ui/clipping/SpriteMaterialProperty.h"

namespace RedoDoror {

void BaseSpritePanel::SetMaterial(Ref<Material> value) {
    // The same material again isn't copied anew, even if its values have changed since.
    if (material == value) return;
    material = std::move(value);
    RebuildMaterial();
}

void BaseSpritePanel::RebuildMaterial() {
    if (!material) return;
    // The same one again, as sprites use it.
    if (dynamicMaterial) dynamicMaterial->CopyFrom(*material);
    else dynamicMaterial = material->Copy();
    // After the copying, which would otherwise overwrite what they write.
    for (SpriteMaterialProperty* const property : sceneObject->GetAll<SpriteMaterialProperty>()) property->Apply();
}

void BaseSpritePanel::OnLateUpdate() {
    static const int COLOR = MaterialValues::IdOf("_Color");
    if (!dynamicMaterial) return;
    UpdateDrawCall(*dynamicMaterial, 0);
    const SpriteGroup* const group = sceneObject->GetAbove<SpriteGroup>();
    dynamicMaterial->SetColor(COLOR, group ? color * group->color : color);
}

void BaseSpritePanel::UpdateDrawCall(Material& target, size_t depth) const {
    // One id for each depth. Only the length of RANGES is checked below, so the other lists must
    // not be shorter.
    static const auto PIVOTS = MaterialValues::IdsOf("_ClipPivot", true),
                      RANGES = MaterialValues::IdsOf("_ClipRange", true),
                      ROTATIONS = MaterialValues::IdsOf("_ClipRotation", true),
                      ARGUMENTS = MaterialValues::IdsOf("_ClipArgs", true),
                      TEXTURES = MaterialValues::IdsOf("_ClipTex", true),
                      CUTOFFS = MaterialValues::IdsOf("_Cutoff", true),
                      SHARPNESSES = MaterialValues::IdsOf("_CutoffSharpness", true),
                      SCALES = MaterialValues::IdsOf("_Scale", true);
    if (clipping == Clipping::None || depth == RANGES.size()) return;

    // The lengths of its axes are the world units in one unit of the panel.
    const Matrix world = sceneObject->WorldMatrix();
    const Vector2 unit{Length(world.x), Length(world.y)};
    // Half of the window in the world. A closed one shows nothing.
    const Vector2 half{std::max(unit.x * clipRange.z / 2, 1e-6f), std::max(unit.y * clipRange.w / 2, 1e-6f)};
    if (clipping == Clipping::TextureMask) {
        target.SetTexture(TEXTURES[depth], clipTexture);
        target.SetFloat(CUTOFFS[depth], cutoff);
        target.SetFloat(SHARPNESSES[depth], cutoffSoftness > 0 ? 1 / cutoffSoftness : 1);
    } else if (clipping == Clipping::SoftClip) {
        // Half a width of 150 with a softness of 10 gives 15. A softness of 0 can't be divided by
        // and gets a fixed, steep 1000.
        const auto sharpness = [](float length, float softness) { return softness > 0 ? length / softness : 1000; };
        target.SetVector(ARGUMENTS[depth], {sharpness(half.x, clipSoftness.x), sharpness(half.y, clipSoftness.y)});
    } else {
        target.SetKeyword("_ENABLE_VERTEX_SCALING", scale.x > 1 || scale.y > 1);
        target.SetVector(SCALES[depth], scale);
        target.SetVector(ARGUMENTS[depth], {1 / clipArgs.x, clipArgs.y, clipArgs.z * 0.05f, clipArgs.w});
    }
    target.SetVector(PIVOTS[depth], {world.origin.x, world.origin.y, world.origin.z});
    // Undoes the rotation alone. Lengths stay in world units, which is why the range is scaled by
    // unit.
    target.SetMatrix(ROTATIONS[depth], Matrix::Placed({}, sceneObject->WorldRotation().Inverse(), {1, 1, 1}));
    // For an offset from the pivot along the panel's axes, offset * zw + xy is -1 to 1 inside the
    // window. With unit 1, middle 50 and width 300, half is 150, and an offset of 200 gives 200 /
    // 150 - 50 / 150 = 1, the edge.
    target.SetVector(RANGES[depth],
                     {-clipRange.x * unit.x / half.x, -clipRange.y * unit.y / half.y, 1 / half.x, 1 / half.y});

    // Starts at the parent, as this panel's own window is already written.
    const SceneObject* const parent = sceneObject->GetParent();
    if (const SpritePanel* const above = parent ? parent->GetAbove<SpritePanel>() : nullptr)
        above->UpdateDrawCall(target, depth + 1);
}

void ReplaceableSpritePanel::OnEnable() {
    if (!GetDynamicMaterial()) return;
    for (const auto& image : spriteImages)
        if (image) image->ReplaceMaterial(GetDynamicMaterial());
}

void ReplaceableSpritePanel::OnDisable() {
    for (const auto& image : spriteImages)
        if (image) image->UpdateMaterial();
}

DESCRIBE(BaseSpritePanel, Component,
         FIELDS(clipping, clipRange, clipArgs, clipSoftness, clipTexture, cutoff, cutoffSoftness, material, color,
                scale),
         OPERATIONS(SetMaterial))
DESCRIBE(SpritePanel, BaseSpritePanel)
DESCRIBE(ReplaceableSpritePanel, BaseSpritePanel, FIELDS(spriteImages))
DESCRIBE(SpriteGroup, Component, FIELDS(color))

namespace {

// Lets events set the window of the panel beside it.
class ClipRange : public Component {
    OBJECT(ClipRange)

    void UpdateClipRange(Vector4 range) {
        if (auto* const panel = Get<SpritePanel>()) panel->clipRange = range;
    }
};
DESCRIBE(ClipRange, Component, OPERATIONS(UpdateClipRange))

}

}
