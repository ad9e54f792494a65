#pragma once

#include "core/Namespaces.h"
#include "engine/draw/sprite/SpriteRenderer.h"

namespace RedoDoror {

// Shows one of a random row of sprites, in which none follows itself. An animation moves along that row.
class RandomSprite : public Component {
    OBJECT(RandomSprite)

    struct SpriteWeight {
        RECORD(SpriteWeight)

        Ref<Picture> sprite;
        int weight = 0;
    };

    Ref<SpriteRenderer> target;
    std::vector<SpriteWeight> spriteWeights;
    int randomCount = 0;  // how long the row is

    float GetNormalizedPosition() const { return normalizedPosition; }
    // From 0 to 1, where only 1 shows the last one.
    void SetNormalizedPosition(float value);

    void OnEnable() override { CreateRandomSprites(); }
    void OnFieldsWritten() override { SetNormalizedPosition(normalizedPosition); }

private:
    void CreateRandomSprites();

    float normalizedPosition = 0;
    std::vector<Ref<Picture>> randomSprites;
};

}
