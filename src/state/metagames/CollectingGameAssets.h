#pragma once

#include "blackboard/stored/SharedDataAsset.h"
#include "engine/content/Asset.h"
#include "engine/draw/Picture.h"

namespace Korvane {

// The pictures of a collecting game.
class CollectingGameAssets : public Asset {
    OBJECT(CollectingGameAssets)

    struct ItemAssets {
        RECORD(ItemAssets)

        std::vector<Ref<Picture>> assets;  // of its four pieces
    };

    std::vector<Ref<Picture>> starAssets;  // by the rarity of a piece, from 1
    std::vector<ItemAssets> itemAssets;    // by scratcher
};

// The pictures of its chests, from bronze to diamond.
class CollectingGameChestAssets : public Asset {
    OBJECT(CollectingGameChestAssets)

    std::vector<Ref<Picture>> assets;
};

class CollectingGameChestData : public SharedDataAsset<CollectingGameChestData> {
    OBJECT(CollectingGameChestData)

    Ref<CollectingGameChestAssets> chestAssets;
};

class CollectingGameCustomData : public SharedDataAsset<CollectingGameCustomData> {
    OBJECT(CollectingGameCustomData)

    Ref<CollectingGameAssets> collectingGameAssets;
};

}
