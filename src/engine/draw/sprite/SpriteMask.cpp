/*
 * Keeps a list of the enabled masks and, for a sprite that heeds them, paints those that count
 * into the painter's mask before the sprite is drawn. The mask holds as long as the Use object
 * lives, so that object must outlast the drawing.
 */
#include "engine/draw/sprite/SpriteMask.h"

#include "engine/draw/Quads.h"
#include "engine/draw/SortingGroup.h"
#include "engine/object/SceneObject.h"

namespace Engine {

namespace {

// Plain pointers that own nothing: a mask has to be disabled before it goes away.
std::vector<SpriteMask*> masks;

}

void SpriteMask::OnEnable() { masks.push_back(this); }
void SpriteMask::OnDisable() { std::erase(masks, this); }

bool SpriteMask::CountsFor(const SpriteRenderer& other) const {
    if (!sprite || !sprite->texture || SortingGroup::Of(*sceneObject) != SortingGroup::Of(*other.sceneObject))
        return false;
    // The back order itself is left out and the front one is included: from 2 to 5 it counts for
    // 3, 4 and 5.
    return !hasRange ||
           (other.sortingLayer == rangeLayer && other.sortingOrder > backOrder && other.sortingOrder <= frontOrder);
}

SpriteMask::Use::Use(const View& view, const SpriteRenderer& sprite, const Rect& pixels) {
    // The painter stays null here, which tells the destructor that there is nothing to undo.
    if (sprite.maskInteraction == MaskInteraction::None) return;
    painter = &view.painter;
    painter->PushClip(pixels);
    painter->BeginMask();
    {
        Quads quads(*painter);
        for (const SpriteMask* const mask : masks) {
            if (!mask->CountsFor(sprite)) continue;
            const Picture& picture = *mask->sprite;
            quads.Add(picture.texture, view.toPixels * mask->sceneObject->WorldMatrix(),
                      picture.GetPlace(1 / picture.pixelsPerUnit), picture.GetUV(), Color());
        }
    }
    painter->UseMask(sprite.maskInteraction == MaskInteraction::VisibleOutsideMask);
}

SpriteMask::Use::~Use() {
    if (!painter) return;
    painter->EndMask();
    painter->PopClip();
}

DESCRIBE(SpriteMask, Component, FIELDS(sprite, hasRange, rangeLayer, frontOrder, backOrder))

}
