#pragma once

#include "engine/draw/sprite/SpriteRenderer.h"

namespace Engine {

// Shows or hides the sprites that heed masks where its picture is solid. It counts for those in its own sorting group,
// and outside of any group for all that are in none.
class SpriteMask : public Component {
    OBJECT(SpriteMask)

    Ref<Picture> sprite;
    // With a range it counts only for sprites from behind that order up to the front one, in the same layer.
    bool hasRange = false;
    SortingLayer rangeLayer;
    int frontOrder = 0;
    int backOrder = 0;

    void OnEnable() override;
    void OnDisable() override;

    // Cuts what is drawn while it lives by the masks that the sprite heeds.
    class Use {
    public:
        Use(const View& view, const SpriteRenderer& sprite, const Rect& pixels);
        ~Use();
        Use(const Use&) = delete;
        Use& operator=(const Use&) = delete;

    private:
        Painter* painter = nullptr;
    };

private:
    bool CountsFor(const SpriteRenderer& sprite) const;
};

}
