/*
 * Enabling draws a new row of sprites by weight, and the position then picks one from it. The
 * target changes only when the position is set, not when the row is drawn.
 */
#include "spare/ui/RandomSprite.h"

#include "core/random/RandomUtils.h"

namespace RedoDoror {

void RandomSprite::CreateRandomSprites() {
    std::vector<int> weights;
    for (const SpriteWeight& each : spriteWeights) weights.push_back(each.weight);
    // Two positive weights are needed, or the redraw below would never end.
    const List<int> sums = RandomUtils::GetAccumulatedWeightList(weights);
    // A single one can only follow itself.
    const bool varied = std::ranges::count_if(weights, [](int weight) { return weight > 0; }) > 1;
    randomSprites.clear();
    // No index is -1, so the first draw always stands.
    for (int i = 0, last = -1; i < randomCount && !weights.empty(); ++i) {
        int drawn = RandomUtils::WeightRandom(sums);
        while (varied && drawn == last) drawn = RandomUtils::WeightRandom(sums);
        randomSprites.push_back(spriteWeights[drawn].sprite);
        last = drawn;
    }
}

void RandomSprite::SetNormalizedPosition(float value) {
    normalizedPosition = Clamp01(value);
    if (!target || randomSprites.empty()) return;
    // Rounds down: in a row of five, 0.5 gives index 2 and 0.99 still gives 3.
    target->sprite =
        randomSprites[static_cast<size_t>(normalizedPosition * static_cast<float>(randomSprites.size() - 1))];
}

DESCRIBE_RECORD(RandomSprite::SpriteWeight, FIELDS(sprite, weight))
DESCRIBE(RandomSprite, Component, FIELDS(target, spriteWeights, randomCount, normalizedPosition),
         OPERATIONS(SetNormalizedPosition))

}
