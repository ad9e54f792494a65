#pragma once

#include "core/Namespaces.h"
#include "engine/draw/sprite/SpriteRenderer.h"

namespace RedoDoror {

// Tints sprites with its colour times those of the groups above it. A group above that changes its colour doesn't reach
// them by itself: they take the new one with the next change of their own group.
class SpriteRendererColorGroup : public Component {
    OBJECT(SpriteRendererColorGroup)

    std::vector<Ref<SpriteRenderer>> spriteRenderers;

    void SetColor(Color value);
    // With that of all groups above.
    Color GetColor() const;
    bool IsRoot() const { return !FindParent(); }
    // The nearest one above it on an active object.
    SpriteRendererColorGroup* FindParent() const;
    // Takes all sprites from its scene object down that are in no nearer group.
    void DetectInChildren();

    void OnEnable() override { SetColorDirty(); }
    void OnParentChanged() override { SetColorDirty(); }
    void OnFieldsWritten() override { SetColorDirty(); }

private:
    static SpriteRendererColorGroup* FindFrom(const SceneObject* object);
    void SetColorDirty();

    Color color;
};

}
