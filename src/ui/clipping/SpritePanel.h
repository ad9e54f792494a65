#pragma once

#include "core/Namespaces.h"
#include "engine/draw/Material.h"
#include "engine/object/Component.h"

namespace RedoDoror {

class ReplaceableSpriteImage;

enum class Clipping { None, TextureMask, SoftClip, Distortion };
ENUM_NAMES(Clipping, None, TextureMask, SoftClip, Distortion)

// Gives sprites one material of their own, and in each frame the panel's window, colour and effects to that. The
// windows of the panels above it count too, up to the first one that has none.
class BaseSpritePanel : public Component {
    OBJECT(BaseSpritePanel)

    Clipping clipping = Clipping::None;
    Vector4 clipRange{0, 0, 300, 200};  // the window's middle, seen from the panel, and its size
    Vector4 clipArgs;                   // of the distortion
    Vector2 clipSoftness;               // how wide the window's edges fade
    Ref<Texture> clipTexture;
    float cutoff = -1;
    float cutoffSoftness = 1;
    Color color;
    Vector4 scale{1, 1, 1, 1};  // of the distortion

    // The copies that the sprites use. None without a material.
    Material* GetDynamicMaterial() const { return dynamicMaterial.get(); }
    void SetMaterial(Ref<Material> value);

    void OnCreate() override { RebuildMaterial(); }
    void OnLateUpdate() override;

protected:
    BaseSpritePanel() = default;

private:
    void RebuildMaterial();
    // Writes its window, as that of a panel which is so many panels below it.
    void UpdateDrawCall(Material& target, size_t depth) const;

    Ref<Material> material;
    std::unique_ptr<Material> dynamicMaterial;
};

// For each SpriteImage from its scene object down.
class SpritePanel : public BaseSpritePanel {
    OBJECT(SpritePanel)
};

// For a list of images, as long as it is enabled. Then they go back to the SpritePanel above them.
class ReplaceableSpritePanel : public BaseSpritePanel {
    OBJECT(ReplaceableSpritePanel)

    std::vector<Ref<ReplaceableSpriteImage>> spriteImages;

    void OnEnable() override;
    void OnDisable() override;
};

// Tints all panels below it.
class SpriteGroup : public Component {
    OBJECT(SpriteGroup)

    Color color;
};

}
