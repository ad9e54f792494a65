#include "state/metagames/CollectingGameAssets.h"

namespace Korvane {

DESCRIBE_RECORD(CollectingGameAssets::ItemAssets, FIELDS(assets))
DESCRIBE(CollectingGameAssets, Asset, FIELDS(starAssets, itemAssets))
DESCRIBE(CollectingGameCustomData, Component, FIELDS(collectingGameAssets))

}
