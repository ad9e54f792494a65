#pragma once

#include "engine/draw/sprite/SpriteRenderer.h"
#include "ui/clipping/SpritePanel.h"

namespace RedoDoror {

// Draws the sprite beside it with the material of the panel above.
class SpriteImage : public Component {
    OBJECT(SpriteImage)

    virtual void UpdateMaterial();

    void OnEnable() override { UpdateMaterial(); }
    void OnParentChanged() override { UpdateMaterial(); }
};

// With values of its own for the panel's distortion.
class SpriteImageMPB : public SpriteImage {
    OBJECT(SpriteImageMPB)

    void SetArgs(Vector4 value);

    void UpdateMaterial() override;
    void OnFieldsWritten() override { UpdateMPB(); }

private:
    void UpdateMPB() const;

    Vector4 args;
};

// Can be taken over by a ReplaceableSpritePanel.
class ReplaceableSpriteImage : public SpriteImage {
    OBJECT(ReplaceableSpriteImage)

    virtual void ReplaceMaterial(Material* material);
    // From the nearest panel that is enabled and has one.
    void UpdateMaterial() override;
};

}
