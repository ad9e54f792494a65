/*
 * Writes extra values into the dynamic material of the panel on the same object. Apply checks that
 * there is one and leaves the writing to the subclass, which sets a named number or the rows of a
 * colour ramp. As the material belongs to the panel, the values reach whatever draws with it.
 */
#include "ui/clipping/SpriteMaterialProperty.h"

#include "engine/object/SceneObject.h"

namespace RedoDoror {

void SpriteMaterialProperty::Apply() const {
    const auto* const panel = Get<SpritePanel>();
    if (IsActive() && panel && panel->GetDynamicMaterial()) Write(*panel->GetDynamicMaterial());
}

DESCRIBE(SpriteMaterialProperty, Component)

namespace {

class SpriteMaterialFloatProperty : public SpriteMaterialProperty {
    OBJECT(SpriteMaterialFloatProperty)

    std::string propertyName;
    float propertyValue = 0;

protected:
    void Write(Material& material) const override {
        // Looked up on each write, as the name is a field and can change; the fixed names below
        // are looked up once.
        material.SetFloat(MaterialValues::IdOf(propertyName), propertyValue);
    }
};
DESCRIBE(SpriteMaterialFloatProperty, SpriteMaterialProperty, FIELDS(propertyName, propertyValue))

// Blends from one row of a texture of colours to another.
class SpriteRampBlender : public SpriteMaterialProperty {
    OBJECT(SpriteRampBlender)

    std::vector<float> vOffsets;  // where the rows are
    float vRange = 0;
    float blendFactor = 0;
    int from = 0;
    int to = 0;

protected:
    void Write(Material& material) const override {
        static const int RAMP_V1 = MaterialValues::IdOf("_RampV1"), RAMP_V2 = MaterialValues::IdOf("_RampV2"),
                         RAMP_BLEND_FACTOR = MaterialValues::IdOf("_BlendFactor");
        // Both rows shift with the blend, and the target row reaches its exact offset at 1. With
        // offsets 0.1 and 0.6, a range of 0.2 and a blend of 0.25, the rows are 0.15 and 0.75. An
        // index outside vOffsets throws.
        material.SetFloat(RAMP_V1, vOffsets.at(from) + vRange * blendFactor);
        material.SetFloat(RAMP_V2, vOffsets.at(to) + vRange * (1 - blendFactor));
        material.SetFloat(RAMP_BLEND_FACTOR, blendFactor);
    }
};
DESCRIBE(SpriteRampBlender, SpriteMaterialProperty, FIELDS(vOffsets, vRange, blendFactor, from, to))

}

}
