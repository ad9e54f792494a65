/*
 * Describes to the engine the fields of the collecting game's picture assets and of the components
 * that refer to them.
 */
#include "state/metagames/CollectingGameAssets.h"

namespace Korvane {

DESCRIBE_RECORD(CollectingGameAssets::ItemAssets, FIELDS(assets))
DESCRIBE(CollectingGameAssets, Asset, FIELDS(starAssets, itemAssets))
DESCRIBE(CollectingGameChestAssets, Asset, FIELDS(assets))
DESCRIBE(CollectingGameChestData, Component, FIELDS(chestAssets))
DESCRIBE(CollectingGameCustomData, Component, FIELDS(collectingGameAssets))

}
