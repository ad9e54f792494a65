/*
 * Works out the tint of nested colour groups and writes it into their sprites. A group climbs the
 * parents to the nearest group on an active object, and GetColor multiplies on from there up to
 * the root. SetColorDirty then stores that product in the group's own list, which DetectInChildren
 * fills without colouring anything.
 */
#include "spare/ui/SpriteRendererColorGroup.h"

#include "engine/object/SceneObject.h"

namespace RedoDoror {

// The search starts at the object itself, so a group that looks for the one above it has to pass
// its parent. Passing its own object would make GetColor call itself without end.
SpriteRendererColorGroup* SpriteRendererColorGroup::FindFrom(const SceneObject* object) {
    for (; object; object = object->GetParent())
        if (auto* const found = object->Get<SpriteRendererColorGroup>(); found && object->IsActiveInScene())
            return found;
    return nullptr;
}

SpriteRendererColorGroup* SpriteRendererColorGroup::FindParent() const { return FindFrom(sceneObject->GetParent()); }

void SpriteRendererColorGroup::SetColor(Color value) {
    // An equal colour ends here, so it can't be used to fetch a change made further up.
    if (value == color) return;
    color = value;
    SetColorDirty();
}

Color SpriteRendererColorGroup::GetColor() const {
    const SpriteRendererColorGroup* const parent = FindParent();
    return parent ? color * parent->GetColor() : color;
}

void SpriteRendererColorGroup::SetColorDirty() {
    const Color all = GetColor();
    for (const auto& sprite : spriteRenderers)
        if (sprite) sprite->color = all;
}

void SpriteRendererColorGroup::DetectInChildren() {
    spriteRenderers.clear();
    // A sprite below a nearer active group finds that one first and is left to it. While this
    // group's own object is inactive FindFrom passes it over, and the list ends up empty.
    for (SpriteRenderer* const sprite : sceneObject->GetAllBelow<SpriteRenderer>(true))
        if (FindFrom(sprite->sceneObject) == this) spriteRenderers.emplace_back(sprite);
}

DESCRIBE(SpriteRendererColorGroup, Component, FIELDS(color, spriteRenderers), OPERATIONS(SetColor, DetectInChildren))

}
